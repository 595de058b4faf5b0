/*
 * Draws the section that invites the visitor into the web app, as plain markup without state or
 * effects. Its movement comes from outside: the scroll scenes find `.closing`, the picture in
 * `.closing-image` and `.closing-wordmark` by class, so renaming one of these stops its motion.
 */
import { HAND_WRITTEN } from './hand-written'
import { EditorialPicture } from './pictures'
import { BrandMark, English, Glyph } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

export const Closing = () => (
  <section className="closing" id="start" aria-labelledby="start-title">
    <div className="closing-image">
      <EditorialPicture name="evening" alt="黄昏时的校园与水面" />
    </div>
    <p className="closing-top">
      <span>天快黑了</span>
      <English>SEE YOU BY THE LAKE</English>
    </p>
    <div className="closing-copy">
      <p>今天还剩一点时间。</p>
      <h2 id="start-title">
        别急着回去，
        <br />
        <span className="accent">{HAND_WRITTEN.closing}</span>
      </h2>
      <a className="closing-cta" href={`${PROMO_WEB_APP_ORIGIN}/`}>
        打开澜汀舍
        <Glyph shape="out" />
      </a>
      <small>
        手机和电脑，
        <wbr />
        在浏览器里直接打开
      </small>
    </div>
    <p className="closing-wordmark" aria-hidden="true">
      澜汀舍
      <BrandMark />
    </p>
  </section>
)
