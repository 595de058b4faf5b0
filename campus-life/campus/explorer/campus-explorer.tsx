/*
 * Joins the 3D campus scene to a side panel, either to explore buildings or to pick one. A choice
 * on the map comes back through the scene's callbacks and sets `selected`, which decides what the
 * panel shows; a choice from the list goes through the scene first if that is ready. When
 * exploring, a deselected building lives on in `leaving` until its panel has faded out. Whenever
 * the panel changes size, the scene is asked to lay itself out again.
 */
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import {
  type CampusBuildingEntry,
  type CampusSceneController,
  Icon,
  icons,
  LoadingText,
  startSharedTransition,
  translate,
  useDevicePreferences,
  usePanelGripGesture,
} from '../../core'
import { type BuildingFacts, CampusBuildingProfile, PlaceLife } from './place-panel'
import { type ExplorerMode, useCampusScene } from './use-campus-scene'
import './explorer.css'

const FACTS = '/campus-map/data/processed/viewer-campus.json'
const PLACE = 'campus-place'
/**
 * Filling forwards keeps the faded panel invisible until React removes it; otherwise it would
 * flash back for a moment after the animation.
 */
const LEAVING = { duration: 220, easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)', fill: 'forwards' } as const

interface Props {
  mode: ExplorerMode
  /** The building that the map opens with. */
  initialTarget?: string | null
  /** How people wrote the place, when no building could be told from it. */
  place?: string
  /**
   * Called only from the confirm button in picking mode, never on a mere selection.
   */
  onPick?(building: CampusBuildingEntry): void
  onClose?(): void
}

/** The 3D campus with a panel about the chosen building. */
export function CampusExplorer({ mode, initialTarget = null, place = '', onPick, onClose }: Props) {
  const { reducedMotion } = useDevicePreferences()
  const isPicking = mode === 'pick'
  const map = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLElement>(null)
  const [selected, setSelected] = useState<CampusBuildingEntry | null>(null)
  /** Still seen while its panel goes. */
  const [leaving, setLeaving] = useState<CampusBuildingEntry | null>(null)
  // The picker shows no facts, so it does not fetch them.
  const facts = useBuildingFacts(!isPicking)

  const { scene, status, buildings, isCovered, reload } = useCampusScene(map, {
    mode,
    initialTarget,
    // Picking just replaces the selection. Exploring ignores a second press on the same building,
    // which would otherwise start a transition for nothing, and hands over the open panel as the
    // source only when there is one.
    onSelect(building) {
      if (isPicking) return setSelected(building)
      if (selected?.id === building.id) return
      startSharedTransition(PLACE, () => choose(building), {
        source: selected ? (panel.current ?? undefined) : undefined,
      })
    },
    onDeselect: () => choose(null),
  })

  // Choosing a building clears `leaving` at once. Choosing null keeps the old one there for the
  // fade, except with reduced motion, where it goes immediately, and after a map error, where the
  // panel stays open and nothing should fade.
  function choose(building: CampusBuildingEntry | null) {
    setLeaving(building || reducedMotion || status === 'error' ? null : selected)
    setSelected(building)
  }
  const finishLeaving = useEffectEvent(() => {
    setLeaving(null)
    scene.current?.layout()
  })
  useEffect(() => {
    if (!leaving) return
    // No style animation: the shared transition, which may still run, holds those of the panel.
    const way = panel.current?.animate({ opacity: 0, transform: 'translateY(8px)' }, LEAVING)
    way?.addEventListener('finish', () => finishLeaving())
    // If another building is chosen during the fade, cancelling drops the half-transparent style
    // from the panel. It also fires no finish event, so `finishLeaving` does not run for a panel
    // that is in use again.
    return () => way?.cancel()
  }, [leaving])

  // The panel is read before the state changes, as the closing transition starts from it. The
  // scene is told separately, since clearing the React state alone does not reach it.
  function closeDetails() {
    const source = panel.current ?? undefined
    startSharedTransition(PLACE, () => choose(null), { source, reverse: true })
    scene.current?.dismissDetails()
  }
  // With a ready map the selection arrives through `onSelect`, so map and panel agree. Without
  // one, nobody would answer, so the building is taken straight from the list; an id that is not
  // in it clears the selection.
  function pickFromList(id: string) {
    if (status === 'ready') scene.current?.focus(id)
    else setSelected(buildings.find((building) => building.id === id) ?? null)
  }

  // True when a place was written but no building could be told from it. The hint shows until
  // something is selected.
  const isUnknown = !isPicking && place !== '' && !initialTarget
  useEffect(() => {
    // else the map would show the building that somebody looked at last
    if (status === 'ready' && isUnknown) scene.current?.overview()
  }, [status, isUnknown, scene])

  // The selection wins; after closing building A, `selected` is null and `leaving` is A, so the
  // panel still has its content while it fades.
  const shown = selected ?? leaving
  // When exploring with nothing chosen there is no panel, unless the map failed. The picker needs
  // its panel always, for the list and the buttons.
  const hasPanel = isPicking || shown !== null || status === 'error'
  useFreeView(panel, scene, !isPicking && status === 'ready', shown?.id)
  // The grip is rendered only while exploring with a selection, and the gesture is enabled under
  // the same condition.
  usePanelGripGesture(panel, !isPicking && selected !== null, reducedMotion, 'resize', () => {}, selected?.id)

  return (
    <>
      <div className="campus-map">
        <div ref={map} className="campus-map-frame" />
        {isCovered && <MapCover failed={status === 'error'} onReload={reload} />}
        {isUnknown && !selected && (
          <p className="place-unknown ui-glass" role="status">
            <b>{place}</b>
            {translate('未找到唯一对应楼栋，请搜索或手动选择地点。')}
          </p>
        )}
      </div>
      {hasPanel && (
        <aside
          ref={panel}
          className={`v2-explorer-panel campus-explore-panel${!selected && leaving ? ' is-leaving' : ''}`}
          data-shared-target={PLACE}
          data-place-id={selected?.id}
          data-empty={shown || isPicking ? undefined : ''}
          aria-label={translate(isPicking ? '选择校内地点' : '地点详情')}
          onAnimationEnd={({ target, currentTarget }) => {
            // Animation events bubble up from the children, so only the panel's own animation asks
            // for a new layout.
            if (target === currentTarget) scene.current?.layout()
          }}
        >
          {!isPicking && selected && (
            <>
              <button
                type="button"
                className="ui-grip"
                data-panel-grip
                aria-label={translate('切换地点面板高度，或上下拖动')}
              />
              <button
                type="button"
                className="close ui-icon-btn"
                aria-label={translate('关闭地点详情')}
                onClick={closeDetails}
              >
                <Icon of={icons.close} />
              </button>
            </>
          )}
          {isPicking && (
            <button
              type="button"
              className="close ui-icon-btn"
              aria-label={translate('关闭地图')}
              onClick={onClose}
            >
              <Icon of={icons.close} />
            </button>
          )}
          <div className="scroll" key={shown?.id}>
            {isPicking && (
              <PickerHead
                buildings={buildings}
                chosen={selected?.id ?? ''}
                disabled={status === 'loading'}
                onChoose={pickFromList}
              />
            )}
            {shown && isPicking && (
              <p className="place-chosen">
                <small>{translate('当前楼栋')}</small>
                <b>{shown.name}</b>
                <small>{translate('楼栋级定位。具体入口与集合点可在详细说明中补充。')}</small>
              </p>
            )}
            {shown && !isPicking && (
              <>
                <CampusBuildingProfile building={shown} info={facts.get(shown.id)} />
                <PlaceLife buildingId={shown.id} />
              </>
            )}
            {!shown && (
              <p className="place-start">
                <Icon of={icons.pin} />
                <b>{translate('从一栋楼开始探索')}</b>
                {translate('在地图上点选楼栋，或从列表中选择。')}
              </p>
            )}
          </div>
          {isPicking && (
            <footer>
              <button type="button" className="ui-btn" onClick={onClose}>
                {translate('取消')}
              </button>
              <button
                type="button"
                className="ui-btn is-primary"
                disabled={!selected}
                onClick={() => selected && onPick?.({ id: selected.id, name: selected.name })}
              >
                {translate('确认这栋楼')}
                <Icon of={icons.next} size={16} />
              </button>
            </footer>
          )}
          {(isPicking || !shown) && (
            <p className="place-origin ui-hint">
              {translate('KOLU 3D Model · S1.214 · 建筑体量含估算，位置以现场为准')}
            </p>
          )}
        </aside>
      )}
    </>
  )
}

/**
 * The two states differ in more than text: a failure is announced as an alert and offers a reload,
 * while loading just covers the map.
 */
const MapCover = ({ failed, onReload }: { failed: boolean; onReload(): void }) =>
  failed ? (
    <div className="map-cover ui-empty" role="alert">
      <Icon of={icons.map} size={26} />
      <b>{translate('地图暂时无法显示')}</b>
      <p>{translate('请检查网络后重新加载地图。')}</p>
      <button type="button" className="ui-btn" onClick={onReload}>
        {translate('重新加载')}
      </button>
    </div>
  ) : (
    <div className="map-cover ui-empty">
      <LoadingText value={translate('正在加载 3D 校园模型…')} />
    </div>
  )

interface PickerHeadProps {
  buildings: readonly CampusBuildingEntry[]
  chosen: string
  disabled: boolean
  onChoose(id: string): void
}

/**
 * Holds no state of its own. `chosen` is empty when nothing is selected, which matches the
 * placeholder option.
 */
const PickerHead = ({ buildings, chosen, disabled, onChoose }: PickerHeadProps) => (
  <>
    <p className="place-kicker" lang="en">
      SELECT A BUILDING
    </p>
    <h2 className="place-name">{translate('选择校内地点')}</h2>
    <p>{translate('点击地图上的楼栋，确认后带入地点。')}</p>
    <label className="ui-field">
      <span>{translate('楼栋列表')}</span>
      <select
        className="ui-input"
        value={chosen}
        disabled={disabled}
        onChange={({ target }) => onChoose(target.value)}
      >
        <option value="">{translate('选择楼栋')}</option>
        {buildings
          .filter(({ name }) => !name.startsWith('未命名')) // stays Chinese: part of a name
          .map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
      </select>
    </label>
  </>
)

/** Read once for each visit; without them every fact is "not recorded". */
function useBuildingFacts(wanted: boolean) {
  // Starts as an empty map, so a lookup before the answer, or after a failed one, gives undefined
  // and not an error.
  const [facts, setFacts] = useState(new Map<string, BuildingFacts>())
  useEffect(() => {
    if (!wanted) return
    const reading = new AbortController()
    async function read() {
      // Unmounting aborts the request, which makes this reject, so no state is set afterwards. The
      // catch below swallows that rejection along with network and parse errors, as the panel
      // works without facts.
      const answer = await fetch(FACTS, { signal: reading.signal })
      const { buildings }: { buildings: BuildingFacts[] } = answer.ok
        ? await answer.json()
        : { buildings: [] }
      setFacts(new Map(buildings.map((building) => [building.id, building])))
    }
    read().catch(() => {})
    return () => reading.abort()
  }, [wanted])
  return facts
}

/** The map keeps what is chosen clear of the panel, whatever height that has. */
function useFreeView(
  panel: RefObject<HTMLElement | null>,
  scene: RefObject<CampusSceneController | undefined>,
  enabled: boolean,
  placeId: string | undefined,
) {
  // An effect event, so that the effect below need not run again for a new function on each
  // render.
  const layout = useEffectEvent(() => scene.current?.layout())
  // biome-ignore lint/correctness/useExhaustiveDependencies: another place may bring another panel
  useLayoutEffect(() => {
    if (!enabled) return
    let frame = 0
    // One layout at once for the panel as it is now, then one per frame at most while it resizes:
    // three size changes before the next frame cancel two requests and leave a single call.
    layout()
    const sizes = new ResizeObserver(() => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => layout())
    })
    if (panel.current) sizes.observe(panel.current)
    return () => {
      // A frame may still be waiting when the panel goes or the place changes; it must not run for
      // the old one.
      cancelAnimationFrame(frame)
      sizes.disconnect()
    }
  }, [enabled, panel, placeId])
}
