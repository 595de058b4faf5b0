/*
 * Shows the campus day and a greeting after the photo carousel, and lets the carousel change by
 * itself only while that text is on screen. The caller supplies the moment as `now`, so date and
 * greeting move on when it passes a new one.
 */
import { useEffect, useRef, useState } from 'react'
import { dayWords, greetingWord, shanghaiDateKey, translate, useDevicePreferences } from '../core'
import { HomeHeroCarousel } from './home-hero-carousel'

function TodayDate({ now }: { now: number }) {
  const { date, weekday } = dayWords(now)
  return (
    <time dateTime={shanghaiDateKey(now)}>
      <b>{date}</b> {weekday}
    </time>
  )
}

/** The photograph, the day and a word for whoever comes in. */
export function CampusWindow({ now, name }: { now: number; name: string }) {
  const { reducedMotion, preferences } = useDevicePreferences()
  const [inView, setInView] = useState(true)
  const section = useRef<HTMLElement>(null)

  useEffect(() => {
    // Without IntersectionObserver `inView` stays true, so autoplay then depends on the
    // preferences alone.
    if (!section.current || !('IntersectionObserver' in window)) return
    // Entries are queued in order of time, so the last one holds the present state.
    const observer = new IntersectionObserver((entries) => setInView(entries.at(-1)!.isIntersecting))
    observer.observe(section.current)
    return () => observer.disconnect()
  }, [])

  return (
    <>
      <HomeHeroCarousel autoplay={!reducedMotion && preferences.photoAutoplay && inView} />
      <section ref={section} className="cw-window" aria-label={translate('校园窗口')}>
        <TodayDate now={now} />
        <p className="cw-greeting ui-display">
          <span>{translate(greetingWord(now))}</span>
          <span className="ui-clip" title={name}>
            {name}
          </span>
        </p>
      </section>
    </>
  )
}
