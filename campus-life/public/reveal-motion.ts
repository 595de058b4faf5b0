/** From below and out of nothing into its place, slowing down with the fourth power. */
const rise = (distance: number) =>
  Array.from({ length: 21 }, (_, step) => {
    const left = (1 - step / 20) ** 4
    return { opacity: 1 - left, translate: `0 ${distance * left}px` }
  })

/** The words of the first view come one after the other, behind those that the entry page has painted already. */
export function revealHero(root: HTMLElement, painted: number) {
  const parts = [...root.querySelector('.ql-hero-copy')!.children].slice(painted)
  const animations = parts.map((part, index) =>
    part.animate(rise(24), { duration: 800, delay: 90 * index, fill: 'backwards' }),
  )
  return () => animations.forEach((animation) => animation.cancel())
}

/** Marked elements wait below their place until the window reaches them. */
function holdReveals(root: HTMLElement) {
  const distance = 38
  return [...root.querySelectorAll('.ql-reveal')].map((element) => {
    const animation = element.animate(rise(distance), { duration: 850, fill: 'backwards' })
    animation.pause()
    function look() {
      const isWaiting = animation.playState === 'paused'
      if (isWaiting && element.getBoundingClientRect().top - distance <= 0.92 * innerHeight) animation.play()
    }
    return { animation, look }
  })
}

/** The campus comes closer while its section passes through the window. */
function moveCampus(story: Element, { style }: HTMLElement) {
  const { top, height } = story.getBoundingClientRect()
  const passed = Math.min(1, Math.max(0, (innerHeight - top) / (innerHeight + height)))
  style.transform = `translateY(${10 * passed - 5}%) scale(${1.18 - 0.18 * passed})`
}

/** What lies further down moves as the window reaches it. */
export function revealSections(root: HTMLElement) {
  const reveals = holdReveals(root)
  const story = root.querySelector('.ql-campus-story')!
  const image = story.querySelector<HTMLElement>('.ql-campus-image')!
  function follow() {
    for (const { look } of reveals) look()
    moveCampus(story, image)
  }
  follow()
  window.addEventListener('scroll', follow, { passive: true })
  window.addEventListener('resize', follow)
  return () => {
    window.removeEventListener('scroll', follow)
    window.removeEventListener('resize', follow)
    for (const { animation } of reveals) animation.cancel()
    image.style.transform = ''
  }
}

/** Runs while the system allows motion; `start` returns what puts everything back into its place. */
export function whileMotionIsAllowed(start: () => () => void) {
  const media = matchMedia('(prefers-reduced-motion: no-preference)')
  let stop = media.matches ? start() : undefined
  function change() {
    stop?.()
    stop = media.matches ? start() : undefined
  }
  media.addEventListener('change', change)
  return () => {
    media.removeEventListener('change', change)
    stop?.()
  }
}
