/*
 * Draws the chapter about the three-dimensional campus: a poster with a button that puts the live
 * world in its place on request. The world is mounted only when the section has come near the
 * window and the visitor has asked for it. Closing it unmounts the world, brings back the button
 * and hands the keyboard focus to it.
 */
import { useEffect, useRef, useState } from 'react'
import { HAND_WRITTEN } from './hand-written'
import { EditorialPicture } from './pictures'
import { ChapterLine, Glyph, TextLink } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'
import { PromoCampusWorld } from './world/campus-world'

export function CampusChapter({ quiet }: { quiet: boolean }) {
  const section = useRef<HTMLElement>(null)
  const launch = useRef<HTMLButtonElement>(null)
  const [near, setNear] = useState(false)
  const [requested, setRequested] = useState(false)
  // A ref, since it only tells the focus effect why `requested` is false: after a close the button
  // takes the focus, on first mount it must not.
  const returning = useRef(false)

  useEffect(() => {
    const watcher = new IntersectionObserver(
      (reports) => {
        // `near` is set once and stays true, so scrolling away later does not unmount a world that
        // is open.
        if (!reports.some(({ isIntersecting }) => isIntersecting)) return
        setNear(true)
        watcher.disconnect()
      },
      { rootMargin: '240px' },
    )
    watcher.observe(section.current!)
    return () => watcher.disconnect()
  }, [])

  useEffect(() => {
    if (requested || !returning.current) return
    // Runs after the commit that mounts the button again, as `launch.current` is null while the
    // world is requested.
    returning.current = false
    launch.current?.focus({ preventScroll: true })
  }, [requested])

  function close() {
    returning.current = true
    setRequested(false)
  }

  return (
    <section ref={section} className="space-section" id="campus" aria-labelledby="space-title">
      <ChapterLine title="03 / 换个视角" motto="SAME PLACE, NEW EYES" />
      <div className="space-heading">
        <h2 id="space-title" data-reveal>
          天天走的路，
          <br />从<span className="accent">{HAND_WRITTEN.campus}</span>再看一眼。
        </h2>
        <p data-reveal>
          从湖面到屋顶，从教室到食堂门口，
          <br />
          整座校园都在一张立体的地图里。
        </p>
      </div>
      <div className={requested ? 'campus-world is-requested' : 'campus-world'}>
        <figure className="world-poster">
          <EditorialPicture name="aerial" alt="从空中看校园与湖" />
          <figcaption>
            <span className="small-en" lang="en">
              FROM UP HERE,
              <br />
              EVERYTHING IS NEAR.
            </span>
            <span>KOLU · 三维校园</span>
          </figcaption>
        </figure>
        {!requested && (
          <button ref={launch} type="button" className="world-launch" onClick={() => setRequested(true)}>
            <Glyph shape="cube" />
            <span>
              <b>换个视角</b>
              <small>探索三维校园</small>
            </span>
          </button>
        )}
        {near && requested && <PromoCampusWorld quiet={quiet} onClose={close} />}
      </div>
      <div className="space-foot">
        <p>找一间教室，也找一条没走过的路。</p>
        <TextLink href={`${PROMO_WEB_APP_ORIGIN}/campus/explore`}>打开完整校园地图</TextLink>
      </div>
    </section>
  )
}
