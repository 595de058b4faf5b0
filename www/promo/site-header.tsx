/*
 * Draws the bar at the top of the page, offering the chapters as a short row and as a full menu
 * that folds out. The `open` state decides whether the menu is shown, what the toggle says and
 * whether Escape is listened for. Choosing a chapter in the menu closes it.
 */
import { useEffect, useRef, useState } from 'react'
import { Glyph, SiteBrand } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

/**
 * Order matters: the row takes the first three and the menu numbers all of them from 01. Each
 * target has to match the id of an element on the page.
 */
const chapters = [
  ['#life', '下课以后'],
  ['#together', '一起出发'],
  ['#campus', '换个视角'],
  ['#experience', '认识澜汀舍'],
  ['#start', '开始使用'],
] as const

export function SiteHeader() {
  const [open, setOpen] = useState(false)
  const toggle = useRef<HTMLButtonElement>(null)

  // The key listener exists only while the menu is open; closing or unmounting runs the cleanup.
  useEffect(() => {
    if (!open) return
    const closeByKey = ({ key }: KeyboardEvent) => {
      if (key !== 'Escape') return
      setOpen(false)
      // Focus may be on a link inside the menu, which is about to be hidden, so it returns to the
      // toggle.
      toggle.current?.focus()
    }
    addEventListener('keydown', closeByKey)
    return () => removeEventListener('keydown', closeByKey)
  }, [open])

  return (
    <header className="site-header">
      <SiteBrand />
      <nav className="chapter-nav" aria-label="章节导航">
        {chapters.slice(0, 3).map(([target, title]) => (
          <a key={target} href={target}>
            {title}
          </a>
        ))}
      </nav>
      <a className="header-cta" href={`${PROMO_WEB_APP_ORIGIN}/`}>
        打开澜汀舍
        <Glyph shape="out" />
      </a>
      <button
        ref={toggle}
        type="button"
        className="menu-toggle"
        aria-label={open ? '关闭导航' : '打开导航'}
        aria-expanded={open}
        aria-controls="mobile-navigation"
        onClick={() => setOpen(!open)}
      >
        <Glyph shape={open ? 'close' : 'menu'} />
      </button>
      <nav className="mobile-navigation" id="mobile-navigation" aria-label="手机章节导航" hidden={!open}>
        {chapters.map(([target, title], index) => (
          <a key={target} href={target} onClick={() => setOpen(false)}>
            <small>0{index + 1}</small>
            {title}
            <Glyph shape="out" />
          </a>
        ))}
      </nav>
    </header>
  )
}
