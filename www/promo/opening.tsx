/*
 * Renders the first screen of the page as fixed markup, with no props and no state. The
 * photograph, the English lines and the arrows come from sibling modules, and the two handwritten
 * phrases are read from a shared table. Both links lead to the `#life` anchor further down.
 */
import { HAND_WRITTEN } from './hand-written'
import { EditorialPicture } from './pictures'
import { English, Glyph } from './pieces'

/**
 * The class `opening` is also a hook: the page finds it with `querySelector('.opening')` and
 * observes it to set `past-opening`, so renaming it here alone breaks that. `priority` has the
 * picture loaded eagerly, at high fetch priority.
 */
export const Opening = () => (
  <section className="opening" aria-labelledby="opening-title">
    <div className="opening-frame">
      <div className="opening-image">
        <EditorialPicture name="path" alt="蓝天与树荫下的校园步道，尽头是钟楼" priority />
        <i className="opening-shade" />
      </div>
      <div className="opening-copy">
        <p className="opening-meta">
          <span>KOLU 校园生活</span>
          <English>THE DAY IS STILL YOUNG</English>
        </p>
        <h1 id="opening-title">
          <span className="opening-line">校园，</span>
          <span className="opening-line">
            <em>{HAND_WRITTEN.opening}</em>于上课<i>。</i>
          </span>
        </h1>
      </div>
      <a className="opening-round" href="#life" aria-label="下课以后，继续探索">
        <span>下课以后</span>
        <Glyph shape="out" />
        <English>THERE'S MORE</English>
      </a>
      <div className="opening-bottom">
        <p>
          湖边的风，社团的灯，
          <br />
          还有没认识的朋友。
        </p>
        <a href="#life">
          往下，走进你的校园
          <Glyph shape="down" />
        </a>
        <small className="small-en" lang="en">
          QUELMARIS
          <br />
          CAMPUS, BY THE WATER
        </small>
      </div>
      <div className="opening-after" aria-hidden="true">
        <p>下课铃响过以后</p>
        <strong>
          剩下的时间，
          <br />是<em>{HAND_WRITTEN.after}</em>。
        </strong>
        <Glyph shape="down" />
      </div>
    </div>
  </section>
)
