// stays Chinese: the introduction speaks one language
import {
  type KeyboardEvent,
  type ReactNode,
  startTransition,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { settings } from '../../settings'
import { Icon, icons } from '../core'
import { FIRST_WORDS } from './first-words'
import { HAND_WRITTEN } from './hand-written'
import { Photograph } from './photograph'
import { BENEFITS, PRODUCT_FEATURE_TABS, QUESTIONS } from './product-features'
import { revealHero, revealSections, whileMotionIsAllowed } from './reveal-motion'
import './hand-written.css'
import './product-page.css'

const title = '澜汀舍 · 让校园生活，自然发生'

/** The introduction for people who don't know the app yet. Whatever leads out of it loads a new document. */
export function ProductPage() {
  // Both reveal functions search below this element only. They run in layout effects, when the ref
  // is already set, which is why `root.current!` holds.
  const root = useRef<HTMLDivElement>(null)
  // False on the first render, so Sections and Footer are absent then. When it turns true they
  // mount, and the effects that depend on it run again.
  const isWhole = useAfterFirstPaint()
  // Counted once, in the state's initializer, while the first render is still running and this
  // component's own elements are not in the document yet. Later renders keep the number, so the
  // hero animation does not start over.
  const [painted] = useState(() => document.querySelectorAll('.entry-intro > :not(div)').length)
  // A layout effect, because the animations must hold the words at their starting point before the
  // browser paints. In a plain effect the words could flash in their final place first. What
  // `whileMotionIsAllowed` returns is the cleanup.
  useLayoutEffect(() => whileMotionIsAllowed(() => revealHero(root.current!, painted)), [painted])
  // Has to wait for `isWhole`: `revealSections` takes the campus section and its image for granted
  // and would throw while Sections is not rendered.
  useLayoutEffect(
    () => (isWhole ? whileMotionIsAllowed(() => revealSections(root.current!)) : undefined),
    [isWhole],
  )
  // An address ending in `#questions` looks up `questions`. Without a hash the lookup finds
  // nothing and `?.` skips the scroll. The test of `scrollY` leaves readers alone who have already
  // moved down the page.
  useEffect(() => {
    // The browser looked for the address's section before there was one.
    if (isWhole && scrollY === 0) document.getElementById(location.hash.slice(1))?.scrollIntoView()
  }, [isWhole])
  useEffect(() => {
    // Read before it is overwritten, so that unmounting can put the former title back.
    const before = document.title
    document.title = title
    return () => {
      document.title = before
    }
  }, [])

  return (
    <div ref={root} className="ql-product">
      <a className="ql-skip" href="#ql-main">
        跳到正文
      </a>
      <Header />
      <main id="ql-main" tabIndex={-1}>
        <Hero />
        {isWhole && <Sections />}
      </main>
      {isWhole && <Footer />}
    </div>
  )
}

/** The first view is painted before the rest is made. */
function useAfterFirstPaint() {
  // Goes from false to true once and never back, so the lower sections stay mounted from then on.
  const [isPainted, setPainted] = useState(false)
  useEffect(() => {
    // A frame callback runs just before the browser paints, so the timeout inside it moves the
    // update to a later task. The transition lets React interrupt the rendering of the long rest
    // for more urgent input.
    const frame = requestAnimationFrame(() => setTimeout(() => startTransition(() => setPainted(true))))
    return () => cancelAnimationFrame(frame)
  }, [])
  return isPainted
}

/**
 * Several names here are relied on elsewhere. The ids `experience`, `discover`, `campus` and
 * `questions` are the targets of the links in Header and Hero. `revealSections` finds its elements
 * by `ql-reveal`, `ql-campus-story` and `ql-campus-image`; if one of the last two is missing, it
 * throws.
 */
const Sections = () => (
  <>
    <section className="ql-strip">
      <p>下课以后，还有这些</p>
      <ul>
        <li>校园活动</li>
        <li>同伴组队</li>
        <li>社区分享</li>
        <li>三维校园</li>
      </ul>
    </section>
    <section className="ql-section" id="experience">
      <Heading kicker="EVERY DAY" lines={['一天的校园，', '从这里展开。']}>
        <p>四个入口，每天都用得上。</p>
      </Heading>
      <Features />
    </section>
    <section className="ql-section" id="discover">
      <Heading kicker="DISCOVER" lines={['想做的事，', '总能找到同路人。']} />
      <div className="ql-benefits">
        {BENEFITS.map(({ icon, heading, text, link }) => (
          <article key={icon} className="ql-reveal">
            <Icon of={icons[icon]} className="is-l" />
            <h3>
              <Lines of={heading} />
            </h3>
            <p>{text}</p>
            <Onward {...link} />
          </article>
        ))}
      </div>
    </section>
    <section className="ql-campus-story" id="campus">
      <Photograph id="evening-campus" className="ql-campus-image" sizes="max(100vw, 178vh)" />
      <div className="ql-reveal">
        <span lang="en">THE CAMPUS</span>
        <h2>
          <Lines of={['湖在中间，', '路从四面过来。']} />
        </h2>
        <p>
          <Lines of={['教学楼、食堂、栈桥和那座钟楼，', '都能在三维地图里走到。']} />
        </p>
        <a className="ql-start" href="/v2/campus/explore">
          探索我们的校园
        </a>
      </div>
      <small>图片：{settings.institution.short} 校园</small>
    </section>
    <section className="ql-section ql-questions" id="questions">
      <Heading kicker="QUESTIONS" lines={['进门以前，', '先问几句。']} />
      <div>
        {QUESTIONS.map(([question, answer]) => (
          <details key={question}>
            <summary>
              {question}
              <i aria-hidden="true">+</i>
            </summary>
            <p>{answer}</p>
          </details>
        ))}
      </div>
    </section>
    <section className="ql-closing">
      <span lang="en">SEE YOU TOMORROW</span>
      <h2>
        <Lines of={['明天早上，', '从这里出发。']} />
      </h2>
      <a className="ql-start" href="/v2/welcome">
        进入澜汀舍
      </a>
      <p>让校园生活，自然发生。</p>
    </section>
  </>
)

/**
 * The year comes from the reader's own clock at render time. The link upwards leads to the id of
 * `main`, which also takes focus because of its `tabIndex` of -1.
 */
const Footer = () => (
  <footer className="ql-footer">
    <ProductBrand />
    <p>湖边有风，校园有你。</p>
    <a href="#ql-main">回到顶部 ↑</a>
    <small>{new Date().getFullYear()} · 澜汀舍 QUELMARIS</small>
  </footer>
)

/**
 * The `aria-label` replaces the mark and both names as what assistive technology reads for this
 * link.
 */
export const ProductBrand = () => (
  <a className="ql-brand" href="/intro" aria-label="澜汀舍产品首页">
    <i>{HAND_WRITTEN.mark}</i>
    <b>澜汀舍</b>
    <small>QUELMARIS</small>
  </a>
)

/**
 * Puts a break before each line but the first, so two lines get one `br` and a single line gets
 * none. The text is the key, so the lines of one call must differ.
 */
const Lines = ({ of }: { of: readonly string[] }) =>
  of.map((line, index) => (
    <span key={line}>
      {index > 0 && <br />}
      {line}
    </span>
  ))

/**
 * Carries `ql-reveal`, so each heading waits for the window by itself, apart from the content
 * below it. The kicker is marked as English because the page around it is Chinese.
 */
const Heading = ({ kicker, lines, children }: { kicker: string; lines: string[]; children?: ReactNode }) => (
  <div className="ql-heading ql-reveal">
    <span lang="en">{kicker}</span>
    <h2>
      <Lines of={lines} />
    </h2>
    {children}
  </div>
)

/**
 * Takes the `link` objects of the feature and benefit lists as they are, spread into its props.
 */
const Onward = ({ to, label }: { to: string; label: string }) => (
  <a href={to}>
    {label}
    <Icon of={icons.arrowOut} className="is-s" />
  </a>
)

/**
 * `open` drives the class of the navigation as well as the label, state and icon of the button.
 * Clicks are caught on the `nav` itself: `closest('a')` finds the link even if something inside it
 * was hit, and a click between the links leaves the menu open.
 */
function Header() {
  const [open, setOpen] = useState(false)
  const menu = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    // The key listener exists only while the menu is open; closing it by any route runs the
    // cleanup below.
    if (!open) return
    // The type is written with `globalThis` because the plain name `KeyboardEvent` is React's
    // here, while this listener gets the browser's own event.
    function listen({ key }: globalThis.KeyboardEvent) {
      if (key !== 'Escape') return
      setOpen(false)
      menu.current!.focus()
    }
    document.addEventListener('keydown', listen)
    return () => document.removeEventListener('keydown', listen)
  }, [open])
  return (
    <header className="ql-header">
      <ProductBrand />
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: a key on a link is a click on it */}
      <nav
        id="ql-nav"
        className={open ? 'ql-nav is-open' : 'ql-nav'}
        aria-label="产品导航"
        onClick={({ target }) => (target as Element).closest('a') && setOpen(false)}
      >
        <a href="#experience">产品体验</a>
        <a href="#discover">校园可能</a>
        <a href="#campus">三维校园</a>
        <a href="#questions">常见问题</a>
      </nav>
      <a className="ql-enter" href="/v2/welcome">
        进入澜汀舍
        <Icon of={icons.arrowOut} className="is-s" />
      </a>
      <button
        ref={menu}
        type="button"
        className="ql-menu"
        aria-label={open ? '关闭导航' : '打开导航'}
        aria-expanded={open}
        aria-controls="ql-nav"
        onClick={() => setOpen(!open)}
      >
        <Icon of={open ? icons.close : icons.menu} />
      </button>
    </header>
  )
}

/**
 * `revealHero` takes the direct children of `ql-hero-copy` by position and leaves out the first
 * `painted` ones. With 2 painted, the eyebrow and `h1` stay still, and the lead, actions and notes
 * start after 0, 90 and 180 ms. Adding or moving a child shifts this count.
 */
const Hero = () => (
  <section className="ql-hero">
    <div className="ql-hero-copy">
      <p className="ql-eyebrow">{FIRST_WORDS.eyebrow}</p>
      <h1>
        {FIRST_WORDS.headline}
        <br />
        <em>{HAND_WRITTEN.headline}</em>
      </h1>
      <p className="ql-lead">
        <Lines of={FIRST_WORDS.lead} />
      </p>
      <p className="ql-actions">
        <a className="ql-start" href="/v2/welcome">
          开启校园生活
        </a>
        <a className="ql-browse" href="#experience">
          先逛一逛
          <Icon of={icons.arrowDown} className="is-s" />
        </a>
      </p>
      <ul className="ql-notes">
        {['浏览器即开即用', '为校园日常而设计'].map((note) => (
          <li key={note}>
            <Icon of={icons.check} className="is-s" />
            {note}
          </li>
        ))}
      </ul>
    </div>
    <HomeInMiniature />
    <a className="ql-cue" href="#experience">
      向下，发现澜汀舍
      <Icon of={icons.arrowDown} className="is-s" />
    </a>
  </section>
)

/**
 * Entries of the pictured side bar. The first one is drawn as the current place. None of them is a
 * link, since the whole miniature is exposed as a single image with one label.
 */
const places = [
  [icons.home, '首页'],
  [icons.compass, '发现'],
  [icons.building, '校园'],
  [icons.calendar, '日程'],
] as const
const tiles = [
  [icons.flag, '校园活动'],
  [icons.users, '找搭子'],
  [icons.map, '三维校园'],
] as const

/** A still picture of the app's home in a window, made of text so that it is sharp at any size. */
const HomeInMiniature = () => (
  <div className="ql-visual" role="img" aria-label="澜汀舍校园首页功能展示">
    <div className="ql-window">
      <p className="ql-window-bar">
        <i />
        <i />
        <i />
        <span>澜汀舍 · 首页</span>
      </p>
      <div className="ql-window-side">
        <b>澜汀舍</b>
        {places.map(([icon, name], index) => (
          <span key={name} className={index === 0 ? 'is-here' : undefined}>
            <Icon of={icon} className="is-s" />
            {name}
          </span>
        ))}
        <small>校园生活，随时相伴</small>
      </div>
      <div className="ql-window-main">
        <p>早上好，阿汀</p>
        <figure>
          <Photograph id="home-background" sizes="(max-width: 740px) 400px, 45vw" first decorative />
          <figcaption>
            <Lines of={['熟悉的地方，', '每天都有新的相遇。']} />
          </figcaption>
        </figure>
        <b>今天，从哪里开始</b>
        <div>
          {tiles.map(([icon, name]) => (
            <span key={name}>
              <Icon of={icon} />
              {name}
            </span>
          ))}
        </div>
        <small>10:10 大学物理，临水楼 301</small>
      </div>
    </div>
    <p className="ql-float">
      <small>今晚 19:00</small>
      <b>湖畔古琴夜</b>
      <span>湖心亭，坐着听就好</span>
    </p>
  </div>
)

/**
 * Taken from the list, so a new tab changes the wrapping, the End key and the "01 / 04" counter
 * together.
 */
const count = PRODUCT_FEATURE_TABS.length
/**
 * Pads only: 1 becomes "01", while 12 stays "12".
 */
const twoDigits = (number: number) => String(number).padStart(2, '0')

/**
 * One panel serves all tabs. Its `key` is the selected index, so each change builds the panel anew
 * instead of updating it. A feature without `keywords` gets the map look: the `is-map` class, a
 * pin and a second link.
 */
function Features() {
  const [selected, setSelected] = useState(0)
  // The buttons must stay the only direct children of this element, because `choose` finds a tab
  // by its index among them.
  const tabs = useRef<HTMLDivElement>(null)
  // `selected` stays within the list: it starts at 0 and is set only from a map index or from
  // `choose`.
  const { heading, text, link, photograph, caption, keywords } = PRODUCT_FEATURE_TABS[selected]!

  function choose(event: KeyboardEvent) {
    // Arrows wrap around. With four tabs, right from 3 gives 4 % 4 = 0, and left from 0 gives 3 %
    // 4 = 3. Adding `count` first keeps the left step from going negative.
    const next = {
      ArrowRight: (selected + 1) % count,
      ArrowLeft: (selected + count - 1) % count,
      Home: 0,
      End: count - 1,
    }[event.key]
    // Compared with `undefined` because 0 is a valid target, for Home and for wrapping to the
    // first tab. Other keys, Tab among them, keep their normal effect.
    if (next === undefined) return
    // Home and End would otherwise scroll the page as well.
    event.preventDefault()
    // Focus can move right away, without waiting for the new render: a button with `tabIndex` -1
    // still accepts focus from code.
    setSelected(next)
    ;(tabs.current!.children[next] as HTMLElement).focus()
  }

  return (
    <>
      <div ref={tabs} className="ql-tabs" role="tablist" aria-label="功能预览" onKeyDown={choose}>
        {PRODUCT_FEATURE_TABS.map(({ label }, index) => (
          <button
            key={label}
            type="button"
            role="tab"
            id={`ql-tab-${index}`}
            aria-controls="ql-feature-panel"
            aria-selected={index === selected}
            tabIndex={index === selected ? 0 : -1}
            onClick={() => setSelected(index)}
          >
            {label}
          </button>
        ))}
      </div>
      <div
        key={selected}
        className="ql-panel"
        id="ql-feature-panel"
        role="tabpanel"
        aria-labelledby={`ql-tab-${selected}`}
      >
        <div className="ql-panel-copy">
          <small>
            {twoDigits(selected + 1)} / {twoDigits(count)}
          </small>
          <h3>{heading}</h3>
          <p>{text}</p>
          <Onward {...link} />
        </div>
        <figure className={keywords ? undefined : 'is-map'}>
          <Photograph id={photograph} sizes="(max-width: 740px) 100vw, 56vw" />
          <figcaption>
            {!keywords && <Icon of={icons.pin} className="is-l" />}
            <b>{caption}</b>
            {keywords ? <span>{keywords}</span> : <Onward to={link.to} label="进入三维探索" />}
          </figcaption>
        </figure>
      </div>
    </>
  )
}
