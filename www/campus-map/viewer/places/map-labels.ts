import { type PerspectiveCamera, Plane, Raycaster, Vector2, Vector3 } from 'three'
import type { CampusOrbitControls } from '../scene/orbit-controls'
import { type IconName, makeIcon } from '../shared/icons'
import { ZOOM_BANDS } from '../shared/label-rules'
import { byId, isChecked, makeElement, surface } from '../shared/page'
import { buildingCategory } from './find'
import { type Box, layoutLabels, type PlacedLabel, scaleBar } from './label-layout'
import { labelIcon, labelRank } from './label-rank'
import { type CampusBuilding, type CampusPlace, type Entry, isPlace, isUnnamed, nameOf } from './records'
import type { SearchState } from './result-list'

const OBSTACLES = 'header, footer, .explore, .detail, .map-tools, .view-dock, .render-studio, .qa, .map-hint'

interface MapLabel {
  id: string
  entry: Entry
  rank: number
  nearby?: boolean
  anchor: Vector3
  textWidth(): number
  button?: HTMLButtonElement
}

export const whereOf = (entry: Entry) =>
  isPlace(entry) && entry.nearby ? '周边' : entry.phase === '1' ? '一期' : '二期'

const floorOf = (entry: Entry) => (isPlace(entry) && entry.floor ? ` · ${entry.floor}层` : '')

function anchorOf(entry: Entry) {
  const [x, y] = entry.centroid
  const height = isPlace(entry)
    ? entry.labelHeight
    : entry.base_elevation_m + (entry.display_height_m ?? entry.height_m) + 3
  return new Vector3(x, height, -y)
}

const byRank = (one: MapLabel, other: MapLabel) =>
  one.rank - other.rank ||
  Number(isPlace(one.entry)) - Number(isPlace(other.entry)) ||
  one.id.localeCompare(other.id)

/** What a search says about the labels. */
export interface LabelSearch {
  results: ReadonlySet<string>
  defaults: ReadonlySet<string>
  searching: boolean
}

/** Names on the map. They follow each frame, and read the page only after something moved on it. */
export function createMapLabels({
  buildings,
  places,
  camera,
  controls,
  stage,
  choose,
  invalidate,
}: {
  buildings: CampusBuilding[]
  places: CampusPlace[]
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  stage: HTMLElement
  choose(entry: Entry): void
  invalidate(): void
}) {
  const container = byId('map-labels')
  const pen = document.createElement('canvas').getContext('2d')
  if (pen) pen.font = `600 14px ${getComputedStyle(container).fontFamily}`
  const known = new Set(buildings.map(({ id }) => id))
  const labels = [...buildings, ...places.filter(({ id }) => !known.has(id))]
    .filter(({ name }) => !isUnnamed(name))
    .map((entry): MapLabel => {
      let width: number | undefined
      return {
        id: entry.id,
        entry,
        rank: labelRank(entry),
        nearby: isPlace(entry) && entry.nearby,
        anchor: anchorOf(entry),
        textWidth() {
          width ??= pen?.measureText(nameOf(entry)).width ?? 14 * nameOf(entry).length
          return width
        },
      }
    })
    .sort(byRank)

  const obstacles = [...document.querySelectorAll<HTMLElement>(OBSTACLES)]
  let boxes: Box[] | undefined
  function remeasure() {
    boxes = undefined
    invalidate()
  }
  const sizes = new ResizeObserver(remeasure)
  const looks = new MutationObserver(remeasure)
  sizes.observe(stage)
  for (const obstacle of obstacles) {
    sizes.observe(obstacle)
    looks.observe(obstacle, { attributeFilter: ['hidden', 'class'] })
  }
  addEventListener('resize', remeasure)

  function createLabelButton({ entry, rank }: MapLabel) {
    const button = makeElement('button', `map-label${isPlace(entry) ? ' place-label' : ''}`)
    const symbol = makeElement('span', 'map-label-symbol')
    symbol.append(makeIcon(labelIcon(entry) as IconName))
    button.append(symbol, makeElement('span', 'map-label-text', nameOf(entry)))
    button.type = 'button'
    button.title = `${whereOf(entry)} · ${nameOf(entry)}${floorOf(entry)}`
    button.setAttribute('aria-label', `定位${button.title}`)
    Object.assign(button.dataset, {
      placeId: entry.id,
      rank: String(rank),
      category: isPlace(entry) ? entry.category : buildingCategory(entry),
    })
    button.addEventListener('click', () => choose(entry))
    container.append(button)
    return button
  }

  function place({ label, mode, left, top, width, height }: PlacedLabel<MapLabel>, isOpen: boolean) {
    label.button ??= createLabelButton(label)
    const { button } = label
    if (button.hidden) button.hidden = false
    button.classList.toggle('selected', isOpen)
    button.setAttribute('aria-pressed', String(isOpen))
    if (button.dataset.labelMode !== mode) button.dataset.labelMode = mode
    const transform = `translate3d(${left.toFixed(2)}px, ${top.toFixed(2)}px, 0px)`
    const { style } = button
    style.width = `${width}px`
    style.height = `${height}px`
    if (button.dataset.at === transform) return
    button.dataset.at = transform
    style.transform = transform
  }

  const towards = new Vector3()
  const relative = new Vector3()
  const projected = new Vector3()
  const limits = () => (stage.clientWidth < 760 ? [5, 8, 12, 16] : [8, 12, 18, 24])
  let band: number | undefined
  let shown: MapLabel[] = []

  function layout(search: LabelSearch, state: SearchState) {
    const { clientWidth: width, clientHeight: height } = stage
    boxes ??= obstacles.filter(({ hidden }) => !hidden).map((obstacle) => obstacle.getBoundingClientRect())
    camera.getWorldDirection(towards)
    const result = layoutLabels<MapLabel>({
      labels,
      width,
      height,
      scale: (2 * Math.tan((camera.fov * Math.PI) / 360)) / height,
      distance: camera.position.distanceTo(controls.target),
      target: controls.target,
      band,
      selected: state.selected,
      surroundings: state.surroundingsEnabled,
      shown: isChecked('show-labels') && state.labels !== false,
      ...search,
      limits: surface === 'explore' ? limits() : undefined,
      obstacles: boxes,
      depthOf: (anchor) => relative.copy(anchor).sub(camera.position).dot(towards),
      project: (anchor) => projected.copy(anchor).project(camera),
    })
    band = result.band
    container.dataset.zoomLevel = ZOOM_BANDS[band]
    const placed = new Set(result.placed.map(({ label }) => label))
    for (const { button } of shown.filter((label) => !placed.has(label))) button!.hidden = true
    for (const one of result.placed) place(one, one.label.id === state.selected)
    shown = [...placed]
  }

  const scale = byId('scale-bar')
  const bar = scale.querySelector('i')!
  const text = byId('scale-text')
  const ray = new Raycaster()
  const ground = new Plane(new Vector3(0, 1, 0))
  const groundAt = (x: number) => {
    ray.setFromCamera(new Vector2(x, 0), camera)
    return ray.ray.intersectPlane(ground, new Vector3())
  }

  function updateScale() {
    const [left, right] = [groundAt(-0.1), groundAt(0.1)]
    const isShown = left !== null && right !== null
    if (scale.hidden === isShown) scale.hidden = !isShown
    if (!isShown) return
    const next = scaleBar(left.distanceTo(right) / (0.1 * stage.clientWidth))
    const width = `${next.width.toFixed(1)}px`
    if (bar.style.width !== width) bar.style.width = width
    if (text.textContent !== next.text) text.textContent = next.text
  }

  return {
    remeasure,
    update(search: LabelSearch, state: SearchState) {
      layout(search, state)
      updateScale()
    },
  }
}
