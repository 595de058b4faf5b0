/*
 * Renders the chapter about doing things together: a photograph and two product screens along a
 * drawn line, then two links into the web app. It is static markup; the images choose their own
 * files from the manifests, and `Screen` gives both product screens the same shape.
 */
import { HAND_WRITTEN } from './hand-written'
import { EditorialPicture, ManifestImage } from './pictures'
import { ChapterLine, TextLink } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

/**
 * Returns a fragment so that the `figcaption` becomes a direct child of the caller's `figure`.
 * `name` selects the file, so `forum` shows `/promo/forum.png`. Width and height give the browser
 * the proportions before the lazy image arrives, which lets it reserve the space.
 */
const Screen = ({ name, alt, caption }: { name: string; alt: string; caption: string }) => (
  <>
    <div className="screen">
      <ManifestImage
        src={`/promo/${name}.png`}
        sizes="(max-width:700px) 185px, 280px"
        width={376}
        height={762}
        alt={alt}
      />
    </div>
    <figcaption>{caption}</figcaption>
  </>
)

/**
 * The id is the target of the header's `#together` link. In the drawing,
 * `preserveAspectRatio="none"` stretches the 1000 by 520 box to whatever size the element has.
 * `pathLength="1"` makes dash lengths count as shares of the line, so 0.5 is half of it. The
 * circles sit on the two ends of the path, at 60,330 and 968,96, and have to move along with them.
 */
export const TogetherChapter = () => (
  <section className="connection-section" id="together" aria-labelledby="together-title">
    <div className="connection-stage">
      <ChapterLine title="02 / 一起出发" motto="BETTER TOGETHER" />
      <div className="connection-heading">
        <p>有些事，一个人也能做。</p>
        <h2 id="together-title">
          有人一起，
          <br />
          <span className="accent">{HAND_WRITTEN.together}</span>
        </h2>
      </div>
      <div className="connection-art-wrap">
        <div className="connection-art" role="group" aria-label="校园社区与搭子真实页面展示">
          <span className="connection-word" aria-hidden="true" lang="en">
            together
          </span>
          <svg
            className="connection-thread"
            viewBox="0 0 1000 520"
            preserveAspectRatio="none"
            aria-hidden="true"
          >
            <path d="M60 330C150 420 350 170 452 200S640 430 760 330 880 70 968 96" pathLength="1" />
            <circle cx="60" cy="330" r="6" />
            <circle cx="968" cy="96" r="6" />
          </svg>
          <figure className="connection-people">
            <EditorialPicture
              name="people"
              alt="湖边草地上聊天的同学"
              sizes="(max-width:700px) 230px, 360px"
            />
            <figcaption>后来，常在湖边见面</figcaption>
          </figure>
          <figure className="community-screen">
            <Screen name="forum" alt="澜汀舍的校园社区" caption="说说今天" />
          </figure>
          <figure className="partners-screen">
            <Screen name="partners" alt="澜汀舍的找搭子页面" caption="约个人" />
          </figure>
        </div>
      </div>
      <div className="connection-foot">
        <p>
          把看见的分享出来，把想做的说出来。
          <br />
          也许正有人在等这句话。
        </p>
        <p>
          <TextLink href={`${PROMO_WEB_APP_ORIGIN}/activities`}>逛逛校园社区</TextLink>
          <TextLink href={`${PROMO_WEB_APP_ORIGIN}/partners`}>找个搭子</TextLink>
        </p>
      </div>
    </div>
  </section>
)
