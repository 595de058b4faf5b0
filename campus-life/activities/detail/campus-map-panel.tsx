/*
 * Shows the campus in 3D with the building of an activity, and lets the reader look around it. The
 * location text is resolved to a building id, and useScene creates a scene for it inside the
 * canvas element. The scene reports its list of buildings, the one being viewed and any failure
 * through callbacks, which become state; the buttons and the select steer it through the
 * controller ref and wait until it is ready. Expanding works on the same section element, so the
 * scene stays mounted.
 */
import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import {
  type CampusBuildingEntry,
  type CampusSceneController,
  Icon,
  icons,
  LoadingText,
  loadCampusScene,
  resolveCampusBuilding,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { useExpansion } from './use-expansion'
import './campus-map-panel.css'

/** Where something takes place, on the 3D campus. It grows over the page without loading the campus anew. */
export function ActivityCampusMapPanel({ location }: { location: string }) {
  useUiLanguage()
  // Stays in the flow of the page while the panel is lifted out of it. Collapsing measures this
  // element to learn where the panel has to shrink to.
  const anchor = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLElement>(null)
  // Gets the focus once the panel has been expanded.
  const toggle = useRef<HTMLButtonElement>(null)
  const { expanded, expand, collapse } = useExpansion({ anchor, panel, toggle })
  // Can be null for a place that matches no building; the scene is still created, but there is
  // nothing to mark.
  const building = resolveCampusBuilding(location)
  const { canvas, controller, status, isSeen, buildings, viewing, retry } = useScene(building)
  // Found only once the scene has delivered its list, and only if the id is in it. Until then the
  // button for the activity's place stays disabled and the foot says that the place is being
  // located or is unconfirmed.
  const marked = buildings.find(({ id }) => id === building)
  const isReady = status === 'ready'

  return (
    <div ref={anchor} className="activity-map-anchor">
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: it is a dialog while it says so */}
      <section
        ref={panel}
        className="activity-map"
        role={expanded ? 'dialog' : 'region'}
        aria-modal={expanded || undefined}
        aria-label={translate('互动校园地图')}
      >
        <header>
          <div>
            <small>KOLU CAMPUS</small>
            <h4>
              {translate('互动地图导览')}
              <span className="ui-badge">3D</span>
            </h4>
          </div>
          {'popover' in HTMLElement.prototype && (
            <button
              ref={toggle}
              type="button"
              className="ui-btn is-small"
              aria-expanded={expanded}
              aria-label={translate(expanded ? '收起三维地图' : '展开三维地图')}
              onClick={expanded ? collapse : expand}
            >
              <Icon of={expanded ? icons.close : icons.expand} size={16} />
              {translate(expanded ? '收起' : '展开')}
            </button>
          )}
        </header>

        <div className="activity-map-view">
          <div ref={canvas} className="activity-map-canvas" />
          {status === 'error' && (
            <div className="activity-map-status" role="alert">
              <b>{translate('三维地图暂时无法显示')}</b>
              <p>{translate('请重试，或使用支持 WebGL 的浏览器。')}</p>
              <button type="button" className="ui-btn is-small" onClick={retry}>
                {translate('重新加载')}
              </button>
            </div>
          )}
          {status === 'loading' && !isSeen && (
            <div className="activity-map-status">
              <LoadingText value={translate('正在加载校园模型…')} />
            </div>
          )}
        </div>

        <div className="activity-map-tools">
          <button
            type="button"
            disabled={!isReady || !marked}
            onClick={() => marked && controller.current?.focus(marked.id)}
          >
            <Icon of={icons.locate} size={16} />
            {translate('活动地点')}
          </button>
          <button type="button" disabled={!isReady} onClick={() => controller.current?.overview()}>
            <Icon of={icons.refresh} size={16} />
            {translate('全校视角')}
          </button>
          <span>{translate('活动楼栋')}</span>
          <span>{translate('当前查看')}</span>
          <p>{translate('拖动旋转 · 双指或滚轮缩放 · 点击楼栋')}</p>
        </div>

        <div className="activity-map-foot">
          <p className="activity-map-place">
            <Icon of={icons.pin} size={20} />
            <span>
              <b>{location}</b>
              <small>
                {marked
                  ? translateTemplate`已标记：${marked.name} · 楼栋级定位`
                  : translate(
                      status === 'loading' && building ? '正在定位活动楼栋…' : '地点待确认，暂未标记具体位置',
                    )}
              </small>
            </span>
          </p>
          <label className="ui-field">
            <span>
              {viewing ? translateTemplate`正在查看：${viewing.name}` : translate('也可选择楼栋查看')}
            </span>
            <select
              className="ui-input"
              aria-label={translate('选择校园楼栋')}
              disabled={!isReady}
              value={viewing?.id ?? ''}
              onChange={({ target }) => controller.current?.focus(target.value)}
            >
              <option value="" disabled>
                {translate('选择校园楼栋')}
              </option>
              {buildings
                // stays Chinese: compared, not shown
                .filter(({ name }) => !name.startsWith('未命名'))
                .map(({ id, name }) => (
                  <option key={id} value={id}>
                    {name}
                  </option>
                ))}
            </select>
          </label>
          <p className="ui-tiny ui-faint">
            {translate('KOLU 3D Model · S1.214 · 建筑体量含估算，具体集合点以活动说明为准')}
          </p>
        </div>
      </section>
      {expanded &&
        createPortal(
          <button
            type="button"
            className="activity-map-backdrop"
            tabIndex={-1}
            aria-label={translate('收起三维地图')}
            onClick={collapse}
          />,
          document.body,
        )}
    </div>
  )
}

/** The campus in its frame: one at a time, made anew for another building and on request. */
function useScene(building: string | null) {
  const canvas = useRef<HTMLDivElement>(null)
  // A ref and not state: handlers read the controller at the time of the press, and replacing it
  // needs no render.
  const controller = useRef<CampusSceneController | null>(null)
  const [attempt, setAttempt] = useState(0)
  // Holds the number of the attempt whose picture has appeared. It starts at -1 so that attempt 0
  // counts as unseen. After a retry, attempt is 1 while this is still 0, so the loading text
  // returns without a reset.
  const [seenAttempt, setSeenAttempt] = useState(-1)
  const [status, setStatus] = useState<'loading' | 'ready' | 'error'>('loading')
  const [buildings, setBuildings] = useState<CampusBuildingEntry[]>([])
  // Set only by the scene. Choosing in the select just asks the controller to focus, and the
  // chosen value changes when the scene reports the building.
  const [viewing, setViewing] = useState<CampusBuildingEntry>()

  useEffect(() => {
    // Belongs to one run of the effect. The scene's code may finish loading after the clean-up,
    // and this keeps that run from creating a scene or reporting an error.
    let isCurrent = true
    // Serves the scene's own failure callback as well as a failed load or an exception while the
    // scene is created.
    const fail = () => {
      if (isCurrent) setStatus('error')
    }
    loadCampusScene()
      .then(({ createCampusScene }) => {
        if (!isCurrent || !canvas.current) return
        // Called by the scene with its buildings. The list is stored together with the ready
        // status, so the select has its options when it becomes usable.
        const ready = (list: CampusBuildingEntry[]) => {
          setBuildings(list)
          setStatus('ready')
          // else it would show the building that somebody looked at last
          if (!building) controller.current?.overview()
        }
        // The controller is kept for the buttons and for the clean-up, which has to dispose of
        // this very scene.
        controller.current = createCampusScene(canvas.current, building, ready, setViewing, fail, {
          onVisible: () => setSeenAttempt(attempt),
        })
      })
      .catch(fail)
    // Runs before the next scene is created in the same element, so two never share it. Clearing
    // the ref turns a press in between into a no-op instead of a call on a disposed scene.
    return () => {
      isCurrent = false
      controller.current?.dispose()
      controller.current = null
    }
  }, [building, attempt])

  return {
    canvas,
    controller,
    status,
    buildings,
    viewing,
    /** Its first picture is there; places may still be on their way. */
    isSeen: seenAttempt === attempt,
    // The status takes the error message away at once; the new attempt number is what runs the
    // effect again, disposing of the old scene first.
    retry() {
      setStatus('loading')
      setAttempt((count) => count + 1)
    },
  }
}
