/*
 * Wraps the 3D campus in its interface: a status while loading, buttons for the views when ready,
 * and a message with a retry on failure. The scene lives in a ref outside React's state, and
 * `status` tells the interface what to offer. Each value of `reloads` stands for one build with
 * its own abort signal, whose cleanup cancels or disposes it.
 */
import { useEffect, useRef, useState } from 'react'
import { PROMO_WEB_APP_ORIGIN } from '../web-app'
import type { CampusScene } from './campus-scene'
import type { CampusView } from './views'

interface Props {
  quiet: boolean
  onClose: () => void
}

const views: [CampusView, string][] = [
  ['overview', '全景'],
  ['rotate', '转个方向'],
  ['top', '俯瞰'],
]

/** The campus in 3D, over the chapter's photograph. */
export function PromoCampusWorld({ quiet, onClose }: Props) {
  const block = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLDivElement>(null)
  const scene = useRef<CampusScene>(undefined)
  // Callbacks that outlive a render read the props here. Depending on them in the build effect
  // instead would rebuild the scene whenever they change.
  const latest = useRef({ quiet, onClose })
  const [status, setStatus] = useState<'loading' | 'ready' | 'error'>('loading')
  const [pressed, setPressed] = useState<CampusView>('overview')
  const [reloads, setReloads] = useState(0)
  const [closing, setClosing] = useState(false)

  // Has no dependency list, so it runs after every render, and it stands before the build effect
  // so that the ref is current when that one runs.
  useEffect(() => {
    latest.current = { quiet, onClose }
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: each reload builds the scene again
  useEffect(() => {
    const run = new AbortController()
    setStatus('loading')
    block.current!.focus({ preventScroll: true }) // the button that was pressed is gone
    // Imported on demand, so that this component can appear with its loading message before
    // Three.js has arrived.
    import('./campus-scene')
      .then(({ openCampus }) =>
        openCampus({
          container: canvas.current!,
          signal: run.signal,
          isQuiet: () => latest.current.quiet,
          onLost: () => setStatus('error'),
        }),
      )
      .then((opened) => {
        // The cleanup may run after the scene is finished but before this callback. It then found
        // the ref empty, so the late scene is disposed here.
        if (run.signal.aborted) return opened?.dispose()
        scene.current = opened
        // A rebuilt scene starts at the overview, whatever was pressed before.
        setPressed('overview')
        setStatus('ready')
      })
      .catch(() => {
        // Leaving makes the download reject as well, which is no failure to show.
        if (!run.signal.aborted) setStatus('error')
      })
    return () => {
      // Aborting covers a build still under way, and disposing covers one that is complete. Either
      // may be the case on a reload or unmount.
      run.abort()
      scene.current?.dispose()
      scene.current = undefined
    }
  }, [reloads])

  useEffect(() => {
    if (!closing) return
    // Leaves `is-closing` on the block for 750 ms before the parent is told, or for no set time
    // when motion is reduced. Unmounting earlier clears the timer.
    const timer = setTimeout(() => latest.current.onClose(), latest.current.quiet ? 0 : 750)
    return () => clearTimeout(timer)
  }, [closing])

  function show(view: CampusView) {
    setPressed(view)
    scene.current?.show(view)
  }

  // `filter` drops the false entries, so a ready scene that is closing gets `world-interactive
  // is-ready is-closing`.
  const marks = [status === 'ready' && 'is-ready', closing && 'is-closing'].filter(Boolean)
  return (
    <div ref={block} className={['world-interactive', ...marks].join(' ')} tabIndex={-1}>
      <div
        ref={canvas}
        className="world-canvas"
        role="img"
        aria-label="澜汀舍三维校园，可使用下方按钮切换观察视角"
      />
      <span className="world-label small-en" lang="en">
        KOLU / A NEW POINT OF VIEW
      </span>
      {status === 'loading' && (
        <p className="world-status" role="status">
          正在准备三维校园…
        </p>
      )}
      {status === 'ready' && (
        <div className="world-foot">
          <p>校园模型含估算几何 · 用视角按钮探索</p>
          <div className="world-controls" role="group" aria-label="校园观察视角">
            {views.map(([view, label]) => (
              <button key={view} type="button" aria-pressed={view === pressed} onClick={() => show(view)}>
                {label}
              </button>
            ))}
            <button type="button" onClick={() => show('overview')}>
              重置
            </button>
            <button type="button" disabled={closing} onClick={() => setClosing(true)}>
              返回实景
            </button>
          </div>
        </div>
      )}
      {status === 'error' && (
        <div className="world-error" role="status">
          <p>
            三维场景暂时无法打开。
            <br />
            你仍然可以前往校园地图继续探索。
          </p>
          <button type="button" onClick={() => setReloads(reloads + 1)}>
            重新加载
          </button>
          <a href={`${PROMO_WEB_APP_ORIGIN}/campus/explore`}>打开校园地图 ↗</a>
        </div>
      )}
    </div>
  )
}
