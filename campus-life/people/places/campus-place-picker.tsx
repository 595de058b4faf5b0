/*
 * Lets somebody choose a campus building or a point of the ground, on a 3D scene seen from above
 * or in a searchable list. `CampusPlacePicker` holds the selection: embedded it hands on each
 * choice at once, otherwise a modal waits for confirmation. `PickerBody` keeps the search words
 * and the tab, and steers the scene through the controller that `useSceneFromAbove` creates. The
 * list starts from `CAMPUS_BUILDINGS`, so searching works before the scene has loaded and also
 * when it can't be.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  CAMPUS_BUILDINGS,
  type CampusBuildingEntry,
  type CampusSceneController,
  type CampusSceneSelection,
  loadCampusScene,
  SearchBox,
  TrappedModal,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { keepForm, StatusLine, TabButton } from './picker-pieces'
import './places.css'

interface Props {
  label: string
  onPick(selection: CampusSceneSelection): void
  /**
   * Used by the modal alone; an embedded picker has nothing to close.
   */
  onClose?(): void
  /** Stands within a form and hands on each choice at once. */
  embedded?: boolean
  /**
   * Words for the help line of an embedded picker as long as nothing is selected; they don't mark
   * a building in the list or on the map.
   */
  value?: string
}

/** A house of the campus, or a point of its ground, seen from above. */
export function CampusPlacePicker({
  label,
  onPick,
  onClose = () => {},
  embedded = false,
  value = '',
}: Props) {
  useUiLanguage()
  const [selection, setSelection] = useState<CampusSceneSelection>()
  const select = (place?: CampusSceneSelection) => {
    setSelection(place)
    // A call without a place clears the selection, which disables the modal's button. It isn't
    // handed on, so a form around an embedded picker keeps the place it had.
    if (embedded && place) onPick(place)
  }
  const body = <PickerBody embedded={embedded} value={value} selection={selection} onSelect={select} />
  if (embedded) return body
  return (
    <TrappedModal title={translateTemplate`选择校内${translate(label)}`} onClose={onClose}>
      <div className="ui-sheet-body">{body}</div>
      <div className="ui-sheet-foot place-end">
        <span aria-live="polite">
          <b>{selection?.name ?? translate('请选择校内楼栋')}</b>
          <small className="ui-small ui-soft">{translate('仅选择集合地点，不代表场地预订。')}</small>
        </span>
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={!selection}
          onClick={() => selection && onPick(selection)}
        >
          {translate('确认使用此地址')}
        </button>
      </div>
    </TrappedModal>
  )
}

const isNamed = ({ name }: CampusBuildingEntry) => !name.startsWith('未命名') // stays Chinese: as the map's records

/** Houses without a name come last: hardly anybody looks for their number. */
const inOrder = (buildings: readonly CampusBuildingEntry[]) => [
  ...buildings.filter(isNamed),
  ...buildings.filter((house) => !isNamed(house)),
]

interface BodyProps {
  embedded: boolean
  value: string
  selection?: CampusSceneSelection
  onSelect(place?: CampusSceneSelection): void
}

function PickerBody({ embedded, value, selection, onSelect }: BodyProps) {
  const [words, setWords] = useState('')
  const [tab, setTab] = useState<'map' | 'results'>('map')
  const area = useRef<HTMLDivElement>(null)
  const { scene, buildings, status, restart } = useSceneFromAbove(area, onSelect)

  const openTab = (next: 'map' | 'results') => {
    setTab(next)
    // A hidden map has no size. The frame gives React time to show it again before the scene
    // measures itself.
    requestAnimationFrame(() => scene.current?.layout())
  }
  const type = (next: string) => {
    setWords(next)
    // New words drop the selection, so the modal can't confirm a building that was chosen before
    // this search.
    onSelect()
    openTab('results')
  }
  const choose = (building: CampusBuildingEntry) => {
    onSelect(building)
    setTab('map')
    // The choice came from the results, where the map was hidden, so it is laid out before the
    // view moves to the building. Without a scene these calls do nothing and the choice still
    // stands.
    requestAnimationFrame(() => {
      scene.current?.layout()
      scene.current?.focus(building.id)
      scene.current?.tool('top')
    })
  }
  const wanted = words.trim().toLowerCase()
  // Name and id are searched as one text, regardless of case. Empty words match every building,
  // because any string includes the empty one.
  const found = buildings.filter(({ name, id }) => `${name} ${id}`.toLowerCase().includes(wanted))
  // The modal names the selection in its foot, so only an embedded picker has to name it here.
  const help = embedded
    ? selection?.name || value || translate('点击地图选择楼栋')
    : translate('在俯视地图中点击楼栋，再确认集合地点。')

  return (
    <div className="place-picker">
      <SearchBox
        text={words}
        value={words}
        aria-label={translate('搜索校内楼栋')}
        placeholder={translate('输入楼栋名称')}
        clearLabel={translate('清除搜索')}
        onChange={(event) => type(event.target.value)}
        onClear={() => type('')}
        onKeyDown={keepForm}
      />
      <fieldset className="ui-tabs place-ways" aria-label={translate('校内选点方式')}>
        <TabButton name="results" current={tab} label="搜索结果" onOpen={openTab} />
        <TabButton name="map" current={tab} label="地图选点" onOpen={openTab} />
      </fieldset>
      {tab === 'results' && (
        <ul className="ui-list place-results">
          {found.map((building) => (
            <li key={building.id}>
              <button
                type="button"
                className="ui-row"
                aria-pressed={building.id === selection?.id}
                onClick={() => choose(building)}
              >
                {building.name}
              </button>
            </li>
          ))}
          {!found.length && <li className="picker-note">{translate('没有匹配的校内楼栋。')}</li>}
        </ul>
      )}
      <div className="place-map" hidden={tab !== 'map'}>
        <div ref={area} role="application" aria-label={translate('现有校园地图俯视选点')} />
      </div>
      <p className="place-help">
        <span className={selection || value ? undefined : 'ui-small ui-soft'}>{help}</span>
        <button type="button" className="ui-btn is-small" onClick={() => scene.current?.tool('top')}>
          {translate('俯视')}
        </button>
      </p>
      <StatusLine text={status} onRetry={restart} />
    </div>
  )
}

/** The 3D campus from straight above. It weighs on the device, so it goes with the picker. */
function useSceneFromAbove(
  area: React.RefObject<HTMLDivElement | null>,
  onSelect: (place: CampusSceneSelection) => void,
) {
  // Raising it runs the effect again: the cleanup disposes of the old scene, then loading starts
  // afresh.
  const [round, setRound] = useState(0)
  const [buildings, setBuildings] = useState(() => inOrder(CAMPUS_BUILDINGS))
  const [status, setStatus] = useState('')
  const scene = useRef<CampusSceneController>(undefined)
  // `onSelect` is a new function on each render. As an effect event its latest form is called
  // without being a dependency, which would rebuild the scene every time.
  const select = useEffectEvent(onSelect)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round builds the scene anew
  useEffect(() => {
    // Loading can't be called off, so the cleanup sets this and a late answer then neither creates
    // a scene nor writes a status.
    let left = false
    setStatus('正在加载校园地图…')
    const doWithout = (why: string) => !left && setStatus(why)
    loadCampusScene().then(
      ({ createCampusScene }) => {
        if (left) return
        // The element is there whichever tab is open, because the map is only hidden and not
        // unmounted.
        scene.current = createCampusScene(
          area.current!,
          null,
          (known) => {
            setBuildings(inOrder(known))
            setStatus('')
          },
          (place) => select(place),
          () => doWithout('校园地图暂不可用，可在搜索结果中选择楼栋。'),
          { picker: true, topDown: true },
        )
      },
      () => doWithout('校园地图暂不可用，可重试或搜索楼栋。'),
    )
    return () => {
      left = true
      scene.current?.dispose()
      // A `layout` or `focus` still waiting for its frame then finds no scene, rather than one
      // already disposed of.
      scene.current = undefined
    }
  }, [area, round])

  return { scene, buildings, status, restart: () => setRound(round + 1) }
}
