/*
 * Draws the chapter about life after class as plain markup, without state or effects. The motion
 * code finds its parts by class name and by `data-reveal`, and sets them moving as the page is
 * scrolled.
 */
import { HAND_WRITTEN } from './hand-written'
import { EditorialPicture, ManifestImage } from './pictures'
import { BrandMark, ChapterLine, English, TextLink } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

/**
 * `.life-intro` starts the writing of its `.accent` line, and `.campus-editorial` sets the range
 * for both photos. `.activity-peek` lies inside that block but has a scene of its own, with itself
 * as trigger. The accent words come from `HAND_WRITTEN` because the face holds only the characters
 * listed there; text typed in here could lack glyphs.
 */
export const LifeChapter = () => (
  <section className="life-section" id="life" aria-labelledby="life-title">
    <ChapterLine title="01 / 下课以后" motto="LIFE AFTER CLASS" />
    <div className="life-intro">
      <h2 id="life-title" data-reveal>
        课上完了，
        <br />
        <span className="accent">{HAND_WRITTEN.life}</span>
      </h2>
      <div className="life-note" data-reveal>
        <p>
          湖心亭有人在调琴，
          <br />
          草坪等着天黑放电影。
          <br />
          想去哪里，今天就能去。
        </p>
        <TextLink href={`${PROMO_WEB_APP_ORIGIN}/activities?section=activities`}>发现校园活动</TextLink>
      </div>
    </div>
    <div className="campus-editorial">
      <figure className="photo-wide">
        <EditorialPicture name="lake" alt="湖畔建筑与远山" />
        <figcaption>
          <span>琴声从湖心亭传过来</span>
          <span>KOLU / LAKE</span>
        </figcaption>
      </figure>
      <figure className="photo-tall">
        <EditorialPicture name="flowers" alt="花木掩映的校园空间" />
        <figcaption>
          <span>穿过拱门，花正开着</span>
          <span>KOLU / BLOOM</span>
        </figcaption>
      </figure>
      <aside>
        <BrandMark />
        <p>
          不必把一天排满，
          <br />
          留一点空，
          <br />
          给忽然想去的地方。
        </p>
      </aside>
      <figure className="activity-peek">
        <figcaption>今晚有什么？</figcaption>
        <div className="screen">
          <ManifestImage
            src="/promo/discover.png"
            sizes="(max-width: 700px) 190px, 260px"
            width={376}
            height={762}
            alt="澜汀舍的活动页面"
          />
        </div>
        <English>DISCOVER ↗</English>
      </figure>
    </div>
  </section>
)
