/*
 * Lets the visitor switch between screens of the product with a vertical or horizontal set of
 * tabs. A click or a key ends in `select`, which changes the one selected index and starts loading
 * that tab's image. Tabs and panels are both drawn from the same list and are tied together by
 * their index. The panels stay mounted, and only `hidden` decides which one is seen.
 */
import { type KeyboardEvent, useRef, useState } from 'react'
import { ManifestImage, preloadPromoImage } from './pictures'
import { ChapterLine, English, Glyph, TextLink } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

/**
 * `name` is the React key and also the image path: `home` becomes `/promo/home.png`. Each name
 * needs an entry in the image manifest, because `preloadPromoImage` reads the variants without
 * checking for one.
 */
const PROMO_PRODUCT_TABS = [
  {
    name: 'home',
    label: '今天',
    en: 'YOUR EVERYDAY',
    title: ['今天有什么，', '看一眼就够。'],
    text: '课程、截止日期和接下来的安排，都从首页开始。省下来的力气，留给生活。',
    path: '/',
  },
  {
    name: 'discover',
    label: '发现',
    en: 'FIND YOUR INTEREST',
    title: ['让好奇心，', '带你去现场。'],
    text: '翻翻校园里的活动，认识几个从没听过的社团和组织。',
    path: '/activities?section=activities',
  },
  {
    name: 'forum',
    label: '社区',
    en: 'SHARE YOUR SIDE',
    title: ['平常的一天，', '也值得被听见。'],
    text: '发几张照片，聊几句想法，收藏有用的经验。校园还有另一面。',
    path: '/activities',
  },
  {
    name: 'partners',
    label: '搭子',
    en: 'GO TOGETHER',
    title: ['一句“一起吗”，', '计划就有了同伴。'],
    text: '按类型、地点和时间找队伍，也可以自己发起一个。',
    path: '/partners',
  },
  {
    name: 'coffee',
    label: '交流',
    en: 'A LITTLE CONVERSATION',
    title: ['坐下来，', '聊聊下一步。'],
    text: '看看老师们开放的 Coffee Chat 时段，带上一个问题，约一次。',
    path: '/coffee',
  },
  {
    name: 'map',
    label: '校园',
    en: 'GET A NEW PERSPECTIVE',
    title: ['熟悉的地方，', '换个角度再看。'],
    text: '在三维校园里找楼、找地点，运动、社团和更多校园工具也从这里去。',
    path: '/campus/explore',
  },
]

const count = PROMO_PRODUCT_TABS.length
/**
 * Used for the preload and for the image itself. If the two differed, the browser could choose
 * different widths and fetch the picture twice.
 */
const screenSizes = '(max-width: 700px) 270px, 320px'

/** Which tab a key leads to from the one that has the focus. */
const byKey: Record<string, (from: number) => number> = {
  // The remainder wraps the last tab to the first: from 5 with six tabs, (5 + 1) % 6 is 0.
  ArrowRight: (from) => (from + 1) % count,
  ArrowDown: (from) => (from + 1) % count,
  // `count` is added before the remainder because JavaScript keeps the sign: from 0, (0 + 6 - 1) %
  // 6 is 5, whereas -1 % 6 would stay -1.
  ArrowLeft: (from) => (from + count - 1) % count,
  ArrowUp: (from) => (from + count - 1) % count,
  Home: () => 0,
  End: () => count - 1,
}

export function ProductExplorer() {
  const [selected, setSelected] = useState(0)
  // The buttons by tab index, kept so that `move` can focus one directly.
  const tabs = useRef<(HTMLButtonElement | null)[]>([])

  function select(index: number) {
    setSelected(index)
    // The image in the panel is lazy and was hidden until now, so the request is started here
    // without waiting for the panel to be laid out. Repeated selections are dropped by the
    // preloader.
    preloadPromoImage(`/promo/${PROMO_PRODUCT_TABS[index]!.name}.png`, screenSizes)
  }

  function move(event: KeyboardEvent, from: number) {
    // A key that is not in the table gives undefined and keeps its usual effect. The test is
    // against undefined because 0 is a valid tab.
    const to = byKey[event.key]?.(from)
    if (to === undefined) return
    // Arrows, Home and End would otherwise scroll the page as well.
    event.preventDefault()
    select(to)
    // The new tab may still have `tabIndex` -1 here, as React has not necessarily rendered yet.
    // That keeps it out of the Tab order but does not prevent `focus()`.
    tabs.current[to]!.focus()
  }

  // Only the selected tab is in the Tab order, so Tab goes from it to the open panel while arrows
  // move among the tabs. In the panel's link, index 0 is falsy, so the first tab names the product
  // and the others use their own label.
  return (
    <section className="product-section" id="experience" aria-labelledby="product-title">
      <ChapterLine title="04 / 在你身边的澜汀舍" motto="BY YOUR SIDE, EVERY DAY" />
      <div className="product-intro">
        <h2 id="product-title" data-reveal>
          走到哪儿，
          <br />
          <span>都带着这座校园。</span>
        </h2>
        <p>
          课表、活动、朋友和地图，都在一个地方。
          <br />
          点一点，看看真实的界面。
        </p>
      </div>
      <div className="product-explorer">
        <div className="product-selector" role="tablist" aria-label="浏览真实产品界面">
          {PROMO_PRODUCT_TABS.map(({ name, label }, index) => (
            <button
              key={name}
              ref={(button) => {
                // React passes null when the button is removed, which clears the slot.
                tabs.current[index] = button
              }}
              type="button"
              role="tab"
              id={`product-tab-${index}`}
              aria-selected={index === selected}
              aria-controls={`product-panel-${index}`}
              tabIndex={index === selected ? 0 : -1}
              onClick={() => select(index)}
              onKeyDown={(event) => move(event, index)}
            >
              <span className="selector-number">0{index + 1}</span>
              <span>{label}</span>
              <Glyph shape="out" />
            </button>
          ))}
        </div>
        <div className="product-panels">
          {PROMO_PRODUCT_TABS.map(({ name, label, en, title, text, path }, index) => (
            <div
              key={name}
              className={index === selected ? 'product-panel is-active' : 'product-panel'}
              role="tabpanel"
              id={`product-panel-${index}`}
              aria-labelledby={`product-tab-${index}`}
              hidden={index !== selected}
              // biome-ignore lint/a11y/noNoninteractiveTabindex: the next stop after the list of tabs
              tabIndex={0}
            >
              <div className="product-panel-copy">
                <English>{en}</English>
                <h3>
                  {title[0]}
                  <br />
                  {title[1]}
                </h3>
                <p>{text}</p>
                <TextLink href={PROMO_WEB_APP_ORIGIN + path}>打开{index ? label : '澜汀舍'}</TextLink>
              </div>
              <figure className="product-display">
                <div className="product-display-bar">
                  <i />
                  <span>澜汀舍 / {label}</span>
                  <span>↗</span>
                </div>
                <ManifestImage
                  src={`/promo/${name}.png`}
                  sizes={screenSizes}
                  width={376}
                  height={762}
                  alt={`澜汀舍${label}，当前 Web 版实际界面`}
                />
                <figcaption lang="en">QUELMARIS · WEB</figcaption>
              </figure>
            </div>
          ))}
        </div>
      </div>
    </section>
  )
}
