/*
 * Lays the names of buildings and places over the 3D picture as HTML buttons, and keeps the scale
 * bar in step with the camera. Both kinds become one sorted list at the start, and update then
 * runs for a frame: layout picks and moves the names, updateScale follows. That order matters,
 * because layout fills the remembered page measures that updateScale and ownSpot read. Observers
 * drop those measures when the stage or a panel changes, and the next layout reads them anew.
 * Buttons are made when a name is first placed and afterwards hidden, not removed.
 */
import { Matrix4, type PerspectiveCamera, Plane, Raycaster, Vector2, Vector3 } from 'three'
import { EARLIER_BUILD } from '../earlier/build'
import type { CampusOrbitControls } from '../scene/orbit-controls'
import { type IconName, makeIcon } from '../shared/icons'
import { ZOOM_BANDS } from '../shared/label-rules'
import { byId, isChecked, makeElement, surface, writeBoth } from '../shared/page'
import { buildingCategory } from './find'
import { createLabelKeys } from './label-keys'
import { type Box, layoutLabels, type PlacedLabel, scaleBar } from './label-layout'
import { labelIcon, labelRank } from './label-rank'
import {
  type CampusBuilding,
  type CampusPlace,
  type Entry,
  isPlace,
  isUnnamed,
  nameOf,
  whereOf,
} from './records'
import type { SearchState } from './result-list'

/** The app's explorer has panels of its own: fewer names, by zoom. */
const EXPLORE_LIMITS = { small: [5, 8, 12, 16], large: [8, 12, 18, 24] }
/**
 * Looked up once, when the labels are created: an element added to the page later is neither
 * measured nor watched.
 */
const OBSTACLES = 'header, footer, .explore, .detail, .map-tools, .view-dock, .render-studio, .qa, .map-hint'

interface MapLabel {
  id: string
  entry: Entry
  rank: number
  nearby?: boolean
  anchor: Vector3
  textWidth(): number
  button?: HTMLButtonElement
  /** How it was drawn last, and where. */
  look?: string
  spot?: string
}

const floorOf = (entry: Entry) => (isPlace(entry) && entry.floor ? ` · ${entry.floor}层` : '')

function anchorOf(entry: Entry) {
  // The plane's y becomes minus z in the scene. A building's name floats 3 metres above its roof:
  // base 10 and height 20 put it at 33.
  const [x, y] = entry.centroid
  const height = isPlace(entry)
    ? entry.labelHeight
    : entry.base_elevation_m + (entry.display_height_m ?? entry.height_m) + 3
  return new Vector3(x, height, -y)
}

/**
 * On equal rank buildings come before places, since false counts as 0. The id settles what is
 * left, so the order doesn't depend on the input.
 */
const byRank = (one: MapLabel, other: MapLabel) =>
  one.rank - other.rank ||
  Number(isPlace(one.entry)) - Number(isPlace(other.entry)) ||
  one.id.localeCompare(other.id)

/** What a search says about the labels. */
export interface LabelSearch {
  /**
   * These three are spread into the input of layoutLabels, so their names have to match its
   * fields.
   */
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
  // A place that shares its id with a building is dropped: the building stands for both.
  const known = new Set(buildings.map(({ id }) => id))
  const labels = [...buildings, ...places.filter(({ id }) => !known.has(id))]
    .filter((entry) => !isUnnamed(nameOf(entry)))
    .map((entry): MapLabel => {
      let width: number | undefined
      return {
        id: entry.id,
        entry,
        rank: labelRank(entry),
        nearby: isPlace(entry) && entry.nearby,
        anchor: anchorOf(entry),
        textWidth() {
          // Measured at the first request and then remembered. Without a canvas context each
          // character counts as 14 pixels, the size of the font.
          width ??= pen?.measureText(nameOf(entry)).width ?? 14 * nameOf(entry).length
          return width
        },
      }
    })
    .sort(byRank)

  const obstacles = [...document.querySelectorAll<HTMLElement>(OBSTACLES)]
  let room: { width: number; height: number; boxes: Box[] } | undefined
  // Just forgets the measures and asks for a frame. Several changes before that frame cost a
  // single reading of the page.
  function remeasure() {
    room = undefined
    invalidate()
  }
  /** The only place that reads the page's layout; frames in between remember it. */
  const measure = () => ({
    width: stage.clientWidth,
    height: stage.clientHeight,
    boxes: obstacles
      .filter(({ hidden }) => !hidden)
      .map((obstacle) => obstacle.getBoundingClientRect())
      .filter(({ width }) => width > 0),
  })
  const sizes = new ResizeObserver(remeasure)
  const looks = new MutationObserver(remeasure)
  sizes.observe(stage)
  for (const obstacle of obstacles) {
    sizes.observe(obstacle)
    // A change of class can move a panel without resizing it, which the ResizeObserver would not
    // report.
    looks.observe(obstacle, { attributeFilter: ['hidden', 'class'] })
  }
  addEventListener('resize', remeasure)

  function createLabelButton({ entry, rank }: MapLabel) {
    const button = makeElement('button', `map-label${isPlace(entry) ? ' place-label' : ''}`)
    const symbol = makeElement('span', 'map-label-symbol')
    symbol.append(makeIcon(labelIcon(entry) as IconName))
    button.append(symbol, makeElement('span', 'map-label-text', nameOf(entry)))
    // Out of the Tab order, so that a map full of names doesn't put dozens of stops between the
    // page's other controls.
    Object.assign(button, { type: 'button', tabIndex: -1 })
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

  /** Writes only what has changed: most labels just move with the map. */
  function place({ label, mode, left, top, width, height }: PlacedLabel<MapLabel>) {
    // The button stays with its label from here on, so a name that comes back reuses it along with
    // its listener.
    label.button ??= createLabelButton(label)
    const { button } = label
    if (button.hidden) button.hidden = false
    // Mode and size in one string: while it stays the same, classes, attributes and styles are
    // left alone.
    const look = `${mode} ${width} ${height}`
    if (label.look !== look) {
      label.look = look
      const isOpen = mode === 'selected'
      button.classList.toggle('selected', isOpen)
      button.setAttribute('aria-pressed', String(isOpen))
      button.dataset.labelMode = mode
      Object.assign(button.style, { width: `${width}px`, height: `${height}px` })
    }
    // Rounding to hundredths of a pixel lets tiny camera movements end in the same string, and so
    // in no write.
    const spot = `translate3d(${left.toFixed(2)}px, ${top.toFixed(2)}px, 0px)`
    if (label.spot === spot) return
    label.spot = spot
    button.style.transform = spot
  }

  if (EARLIER_BUILD) {
    // Here the buttons exist from the start, hidden until place shows them.
    for (const label of labels) label.button = Object.assign(createLabelButton(label), { hidden: true })
  }
  const keys = createLabelKeys(container, stage)
  /** No name covers the spot where users stand. */
  function ownSpot({ location }: SearchState): Box[] {
    if (!location) return []
    const { x, y, z } = projected.set(location[0], 1, -location[1]).project(camera)
    // Outside the range from -1 to 1 the spot lies before the near plane, beyond the far plane or
    // behind the camera, so there is nothing to keep free.
    if (Math.abs(z) > 1) return []
    // From the projection's -1 to 1, with y upwards, to pixels with y downwards. In a stage of
    // 1000 by 600 the centre 0, 0 becomes 500, 300, and the box reaches 16 pixels to each side.
    const [left, top] = [((x + 1) * room!.width) / 2, ((1 - y) * room!.height) / 2]
    return [{ left: left - 16, right: left + 16, top: top - 16, bottom: top + 16 }]
  }

  const towards = new Vector3()
  const relative = new Vector3()
  // Shared by ownSpot and project: a result holds until the next projection and has to be read
  // before that.
  const projected = new Vector3()
  let band: number | undefined
  let shown = new Set<MapLabel>()
  const lastPose = new Matrix4()

  function layout(search: LabelSearch, state: SearchState) {
    room ??= measure()
    const { width, height, boxes } = room
    camera.getWorldDirection(towards)
    // Compared before the pose is copied, or the camera would seem to rest in every frame.
    const isMoving = !lastPose.equals(camera.matrixWorld)
    lastPose.copy(camera.matrixWorld)
    // The scale is metres per pixel at a depth of one metre. With a field of view of 90 degrees
    // and a height of 600 it is 2 / 600, so at a depth of 300 one pixel covers one metre. The last
    // band goes in and the new one comes out, which lets the layout take the previous zoom level
    // into account.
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
      limits: surface === 'explore' ? EXPLORE_LIMITS[width < 760 ? 'small' : 'large'] : undefined,
      obstacles: [...boxes, ...ownSpot(state)],
      present: isMoving ? shown : undefined,
      // Depth along the direction of view, not the straight distance: two points on a plane facing
      // the camera get the same value.
      depthOf: (anchor) => relative.copy(anchor).sub(camera.position).dot(towards),
      project: (anchor) => projected.copy(anchor).project(camera),
    })
    band = result.band
    container.dataset.zoomLevel = ZOOM_BANDS[band]
    const placed = new Set(result.placed.map(({ label }) => label))
    // What was shown has been through place, so its button exists.
    for (const label of shown) if (!placed.has(label)) label.button!.hidden = true
    for (const one of result.placed) place(one)
    shown = placed
    keys.follow(result.placed)
    if (result.waiting) invalidate() // they get their place once the camera rests
  }

  const scale = byId('scale-bar')
  const bar = scale.querySelector('i')!
  const text = byId('scale-text')
  let shownDistance = ''
  const ray = new Raycaster()
  const ground = new Plane(new Vector3(0, 1, 0))
  // x runs from -1 to 1 across the middle row of the picture. The result is null when that ray
  // misses the ground, as it does when the camera looks above the horizon.
  const groundAt = (x: number) => {
    ray.setFromCamera(new Vector2(x, 0), camera)
    return ray.ray.intersectPlane(ground, new Vector3())
  }

  function updateScale() {
    const [left, right] = [groundAt(-0.1), groundAt(0.1)]
    const isShown = left !== null && right !== null
    // Equal values mean that the attribute is wrong, so it is written just then.
    if (scale.hidden === isShown) scale.hidden = !isShown
    if (!isShown) return
    // From -0.1 to 0.1 is a tenth of the picture's width. If 50 metres of ground span 100 of 1000
    // pixels, one pixel is 0.5 metres.
    const next = scaleBar(left.distanceTo(right) / (0.1 * room!.width))
    const width = `${next.width.toFixed(1)}px`
    if (bar.style.width !== width) bar.style.width = width
    if (shownDistance === next.distance) return
    shownDistance = next.distance
    writeBoth(text, `约 ${next.distance}`, `about ${next.distance}`)
  }

  return {
    remeasure,
    update(search: LabelSearch, state: SearchState) {
      layout(search, state)
      updateScale()
    },
  }
}
