import { startTransition, useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'
import { CampusChapter } from './campus-chapter'
import { Closing } from './closing'
import { LifeChapter } from './life-chapter'
import { attachPromoMotion } from './motion/attach'
import { Opening } from './opening'
import { Glyph } from './pieces'
import { Practical } from './practical'
import { ProductExplorer } from './product-explorer'
import { SiteFooter } from './site-footer'
import { SiteHeader } from './site-header'
import { TogetherChapter } from './together-chapter'

const reduced = () => matchMedia('(prefers-reduced-motion: reduce)')

function watchReduced(listener: () => void) {
  const query = reduced()
  query.addEventListener('change', listener)
  return () => query.removeEventListener('change', listener)
}

const useSystemQuiet = () =>
  useSyncExternalStore(
    watchReduced,
    () => reduced().matches,
    () => false,
  )

/** Marks on the page's root while a section is out of view, or in view. */
function watchMarks(root: HTMLElement) {
  const watch = (section: string, mark: (seen: boolean) => void) => {
    const watcher = new IntersectionObserver((reports) => mark(reports.at(-1)!.isIntersecting))
    watcher.observe(root.querySelector(section)!)
    return watcher
  }
  const watchers = [
    watch('.opening', (seen) => root.classList.toggle('past-opening', !seen)),
    watch('.practical', (seen) => root.classList.toggle('at-footer', seen)),
  ]
  return () => watchers.forEach((watcher) => watcher.disconnect())
}

/** Whoever comes by an anchor or comes back may arrive further down and needs the whole page at once. */
function arrivesAtTop() {
  const [arrival] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  return !location.hash && arrival?.type === 'navigate'
}

/** The opening is painted first; the chapters below it follow. */
function useChapters() {
  const [ready, setReady] = useState(false)
  useLayoutEffect(() => {
    if (!arrivesAtTop()) return setReady(true)
    requestAnimationFrame(() => setTimeout(() => startTransition(() => setReady(true))))
  }, [])
  return ready
}

export function PromoPage() {
  const root = useRef<HTMLDivElement>(null)
  const systemQuiet = useSystemQuiet()
  const [choice, setChoice] = useState(false)
  const quiet = systemQuiet || choice

  const chapters = useChapters()

  useEffect(() => (chapters ? watchMarks(root.current!) : undefined), [chapters])

  // biome-ignore lint/correctness/useExhaustiveDependencies: scenes are found in what is there
  useLayoutEffect(() => {
    root.current!.classList.toggle('is-quiet', quiet)
    return quiet ? undefined : attachPromoMotion(root.current!)
  }, [quiet, chapters])

  /** An anchor may have been followed, or come with the address, before its chapter was there. */
  useLayoutEffect(() => {
    if (!chapters || !location.hash || scrollY > 0) return
    document.getElementById(location.hash.slice(1))?.scrollIntoView({ behavior: 'instant' })
  }, [chapters])

  /** Scenes make the page longer; whoever turns them off or on stays at the button. */
  function toggleMotion(button: HTMLButtonElement) {
    const before = button.getBoundingClientRect().top
    flushSync(() => setChoice(!choice))
    scrollBy({ top: button.getBoundingClientRect().top - before, behavior: 'instant' })
  }

  // React writes a class as a whole: the root's never changes here, so its marks belong to the scripts that set them.
  return (
    <div ref={root} id="top" className="quelmaris">
      {/* biome-ignore lint/a11y/useValidAnchor: it does lead there, without the motion */}
      <a className="skip-link" href="#experience" onClick={() => setChoice(true)}>
        跳过动画，浏览产品
      </a>
      <SiteHeader />
      <main>
        <Opening />
        {chapters && (
          <>
            <LifeChapter />
            <TogetherChapter />
            <CampusChapter quiet={quiet} />
            <ProductExplorer />
            <Closing />
            <Practical />
          </>
        )}
      </main>
      {chapters && <SiteFooter systemQuiet={systemQuiet} quiet={quiet} onToggle={toggleMotion} />}
      <a className="chapter-exit" href="#experience">
        浏览产品
        <Glyph shape="down" />
      </a>
    </div>
  )
}
