/*
 * Lets somebody find a place outside the campus by words or by moving a map under a fixed pin, and
 * confirm it. PickerBody joins three hooks: the search holds words, results and the selected
 * place; the map reports moves by hand to it through leave and arrive; the device's position goes
 * to both map and search. Jumps made by code report nothing, so whoever moves the map here must
 * also settle the selection. A place reaches onPick only through the confirm button, which stays
 * disabled while nothing is selected or an address is being looked up.
 */
import { useRef, useState } from 'react'
import type { MapPlace } from '../../../contracts/places'
import {
  Field,
  Icon,
  icons,
  LoadingText,
  TrappedModal,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { keepForm, StatusLine, TabButton } from './picker-pieces'
import { useOutsideMap } from './use-outside-map'
import { useOwnLocation } from './use-own-location'
import { usePlaceSearch } from './use-place-search'
import './places.css'

interface Props {
  label: string
  /** The first words of the search. */
  value: string
  /**
   * Comes from the modal or its return button; an inline picker has neither and does not call it.
   */
  onClose(): void
  onPick(place: MapPlace): void
  /** Stands within a form instead of above it. */
  inline?: boolean
  /**
   * Folds the city field away and lets typing switch between results and map.
   */
  compact?: boolean
}

/** A place in the world outside the campus, by its name or by its point on the map. */
export function OutsideMapPicker(props: Props) {
  useUiLanguage()
  const title = translateTemplate`选择${translate(props.label)}`
  if (props.inline) {
    return (
      <fieldset className="place-picker" aria-label={title}>
        <PickerBody {...props} />
      </fieldset>
    )
  }
  return (
    <TrappedModal title={title} onClose={props.onClose}>
      <PickerBody {...props} />
    </TrappedModal>
  )
}

function PickerBody({ value, onClose, onPick, inline, compact }: Props) {
  const [tab, setTab] = useState<'map' | 'results'>('map')
  const area = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const search = usePlaceSearch(value)
  // The map's element stays mounted while the results are open, merely hidden: the hook builds the
  // map in it once for each round and would not build it again on a change of tab.
  const map = useOutsideMap(area, { leave: search.leave, arrive: search.resolve })
  const locate = useOwnLocation({
    say: search.setStatus,
    // Showing the point jumps the map without a user event, so arrive stays silent and the address
    // has to be asked for here.
    found(center) {
      map.show(center)
      search.resolve(center)
    },
  })
  const { words, city, selection, isResolving } = search

  const openTab = (next: 'map' | 'results') => {
    setTab(next)
    // A hidden map has no size, so it is measured anew when its tab returns; show() waits a frame
    // for that.
    if (next === 'map') map.show()
  }
  const typeWords = (next: string) => {
    search.setWords(next)
    // The tab follows the trimmed words: "东站" opens the results, while "东" with a space after it
    // counts as one character and goes back to the map.
    if (compact) openTab(next.trim().length >= 2 ? 'results' : 'map')
  }
  const choose = (place: MapPlace) => {
    // The result is selected as it stands, name and address included. The jump below does not look
    // the point up again, which would put another answer in its place.
    search.choose(place)
    setTab('map')
    map.show(place.coordinates)
    // within a long form it would lie below the map, out of sight
    requestAnimationFrame(() => end.current?.scrollIntoView({ block: 'nearest' }))
  }
  const askAgain = () => {
    const center = map.center()
    // One retry button serves both kinds of question: words long enough to search go first,
    // otherwise the middle of the map is looked up. Without words and without a map nothing
    // happens.
    if (words.trim().length >= 2) search.searchAgain()
    else if (center) search.resolve(center)
  }
  const cityField = (
    <Field
      label="城市（留空搜索全国）"
      maxLength={40}
      value={city}
      onChange={(event) => search.setCity(event.target.value)}
      onKeyDown={keepForm}
    />
  )

  return (
    <>
      <div className={inline ? 'place-body' : 'ui-sheet-body place-body'}>
        {compact ? (
          <details className="ui-more place-city">
            <summary>
              <span>
                {translate('城市')} · {city.trim() || translate('全国')}
              </span>
            </summary>
            {cityField}
          </details>
        ) : (
          cityField
        )}
        <Field
          label="搜索车站、机场或地址"
          className={compact ? 'is-bare' : undefined}
          maxLength={120}
          placeholder="搜索地点名称或地址"
          value={words}
          autoFocus={!inline}
          onChange={(event) => typeWords(event.target.value)}
          onKeyDown={keepForm}
        />
        <fieldset className="ui-tabs place-ways" aria-label={translate('地址选择方式')}>
          <TabButton name="results" current={tab} label="搜索结果" onOpen={openTab} />
          <TabButton name="map" current={tab} label="地图选点" onOpen={openTab} />
        </fieldset>
        {tab === 'results' && <Results {...search} onChoose={choose} />}
        <div className="place-map-side" hidden={tab !== 'map'}>
          <div className="place-map">
            <div ref={area} role="application" aria-label={translate('地图，可拖动与缩放')} />
            {map.isReady && (
              <>
                <span className="place-pin" aria-hidden="true">
                  <Icon of={icons.pin} size={34} filled />
                </span>
                <span className="place-north" role="img" aria-label={translate('北方')}>
                  N ↑
                </span>
              </>
            )}
          </div>
          <p className="place-help">
            <span className="ui-small ui-soft">{translate('移动地图，将图针对准目的地。')}</span>
            <button type="button" className="ui-btn is-small" disabled={!map.isReady} onClick={locate}>
              {translate('当前位置')}
            </button>
          </p>
          <StatusLine text={map.status} onRetry={map.restart} />
        </div>
        <StatusLine text={search.status} onRetry={askAgain} />
      </div>
      <div ref={end} className={inline ? 'place-end' : 'ui-sheet-foot place-end'}>
        <span aria-live="polite">
          {isResolving ? (
            <LoadingText value={translate('正在识别地址…')} />
          ) : (
            <>
              <b>{selection?.name ?? translate('请选择一个地址')}</b>
              {selection && <small className="ui-small ui-soft">{selection.address}</small>}
            </>
          )}
        </span>
        {!inline && (
          <button type="button" className="ui-btn" onClick={onClose}>
            {translate('返回手动填写')}
          </button>
        )}
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={!selection || isResolving}
          onClick={() => selection && onPick(selection)}
        >
          {translate('确认使用此地址')}
        </button>
      </div>
    </>
  )
}

interface ResultsProps {
  words: string
  results: MapPlace[]
  isSearching: boolean
  onChoose(place: MapPlace): void
}

function Results({ words, results, isSearching, onChoose }: ResultsProps) {
  // Comes before the empty case, since the list is also empty while the first answer is awaited.
  if (isSearching) return <p className="picker-note">{translate('正在搜索地址…')}</p>
  if (!results.length) {
    // An empty list has two causes: under two characters the search is not asked at all, from two
    // on it found nothing or failed.
    const isShort = words.trim().length < 2
    return (
      <p className="picker-note">
        {translate(isShort ? '输入至少两个字搜索地址。' : '暂无搜索结果，请更换关键词或城市。')}
      </p>
    )
  }
  return (
    <ul className="ui-list place-results">
      {results.map((place) => (
        <li key={place.coordinates.join()}>
          <button type="button" className="ui-row" onClick={() => onChoose(place)}>
            <span className="ui-grow">
              <b>{place.name}</b>
              <span>{place.address}</span>
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}
