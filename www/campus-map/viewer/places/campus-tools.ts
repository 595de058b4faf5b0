/*
 * Keeps what a visitor chose and connects it to the map: layers, categories, favourites, the
 * shared or stored view and the selected entry. Choices are read from storage once at the start,
 * then changed in place, written back and followed by a refresh of the map. The tools dialog, the
 * map buttons and the detail panel work on the same sets and objects, so these must not be
 * replaced. A view travels as a link: share and saveView write it, and restore reads it back
 * through the same parser.
 */
import type { Scene } from 'three'
import { waitForRelease } from '../scene/hold-viewer'
import { type IconName, setIconLabel } from '../shared/icons'
import { byId, makeElement, queryElement, readStored, writeBoth, writeStored } from '../shared/page'
import { toast } from '../shared/toast'
import { formatViewLink, parseViewLink, type SavedView } from '../shared/view-link'
import { createOwnPlace } from './own-place'
import type { CampusBuilding, Entry } from './records'
import { isInside } from './result-list'
import type { PointEntry } from './selection'
import type { CampusTools, PlaceData } from './services'
import { readCategories, readLayers } from './stored-choices'
import { createToolsDialog } from './tools-dialog'

const KEYS = {
  layers: 'campus-layers',
  categories: 'campus-place-categories',
  favorites: 'campus-favorites',
  view: 'campus-view',
}
interface Options {
  buildings: CampusBuilding[]
  placeData: PlaceData
  scene: Scene
  choose(entry: Entry, move?: boolean): void
  focusPoint(entry: PointEntry, distance: number): void
  restoreView(view: SavedView): void
  getView(): SavedView
  applyLayers(): void
  refresh(): void
  invalidate(): void
}

/** What users set up for themselves: layers, kinds of places, favourites, links to a view, their own position. */
export function createCampusTools({
  buildings,
  placeData,
  scene,
  choose,
  focusPoint,
  restoreView,
  getView,
  applyLayers,
  refresh,
  invalidate,
}: Options): CampusTools {
  const buildingIds = new Set(buildings.map(({ id }) => id))
  // A place that shares its id with a building is left out, so an id found in both lists leads to
  // the building.
  const entries: Entry[] = [...buildings, ...placeData.places.filter(({ id }) => !buildingIds.has(id))]
  const known = new Set(entries.map(({ id }) => id))
  const favorites = new Set<string>()
  // Refills the one set instead of making a new one, because the state getter hands that set out.
  // Anything but a list counts as empty, and ids that no entry has are dropped.
  function readFavorites() {
    const stored = readStored<unknown>(KEYS.favorites, [])
    favorites.clear()
    for (const id of Array.isArray(stored) ? stored : []) if (known.has(id)) favorites.add(id)
  }
  readFavorites()
  const categories = readCategories(readStored<unknown>(KEYS.categories, null))
  const layers = readLayers(readStored<unknown>(KEYS.layers, {}))
  // The entry whose details were built last; the favourite button and a plain share refer to it.
  let current: Entry | null = null

  // Does nothing until addActions has put the button into the page, or after clearSelection.
  function syncFavoriteButton() {
    const button = document.getElementById('favorite-place')
    if (!current || !button) return
    const isFavorite = favorites.has(current.id)
    button.dataset.english = isFavorite ? 'Saved' : 'Save'
    setIconLabel(button, 'star', isFavorite ? '已收藏' : '收藏')
    button.setAttribute('aria-pressed', String(isFavorite))
  }

  function setFavorite({ id }: Entry, on: boolean) {
    if (on) favorites.add(id)
    else favorites.delete(id)
    // Stored as a list, the form that readFavorites accepts.
    writeStored(KEYS.favorites, [...favorites])
    syncFavoriteButton()
  }

  const labelSwitch = byId<HTMLInputElement>('show-labels')
  // The dialog gets the layers and categories themselves. onCategories receives no value, so it
  // relies on the set having been changed in place before the call.
  const dialog = createToolsDialog({
    layers,
    categories,
    // A function, so that the dialog sees the favourites of the moment and not those at the start.
    favoriteEntries: () => entries.filter(({ id }) => favorites.has(id)),
    onLayer(key, on) {
      layers[key] = on
      // Setting checked from code fires no change event, so the listener of the switch below does
      // not run as well.
      if (key === 'labels') labelSwitch.checked = on
      writeStored(KEYS.layers, layers)
      applyLayers()
      refresh()
      invalidate()
    },
    onCategories() {
      writeStored(KEYS.categories, [...categories])
      refresh()
      invalidate()
    },
    onOpenFavorite: (entry) => choose(entry),
    onRemoveFavorite: (entry) => setFavorite(entry, false),
  })
  // Another window changed them: the next change here must not undo that.
  addEventListener('storage', ({ key }) => {
    if (key !== KEYS.favorites) return
    readFavorites()
    syncFavoriteButton()
    dialog.syncFavorites()
  })
  labelSwitch.checked = layers.labels
  labelSwitch.addEventListener('change', () => {
    layers.labels = labelSwitch.checked
    dialog.syncLayers()
    writeStored(KEYS.layers, layers)
    refresh()
    invalidate()
  })

  // Places without a floor add no option. The numeric order puts 2 before 10, which plain text
  // order would not.
  const floors = new Set(placeData.places.map(({ floor }) => floor).filter(Boolean))
  const inOrder = [...floors].sort((one, other) => one.localeCompare(other, undefined, { numeric: true }))
  for (const floor of inOrder) {
    const option = new Option('', floor)
    writeBoth(option, `${floor} 层`, `Floor ${floor}`)
    byId('place-floor').append(option)
  }

  // Left out, the entry is the current one; an explicit null shares the view without a place.
  async function share(entry: Entry | null = current) {
    const view = getView()
    const link =
      location.origin + location.pathname + formatViewLink(entry ? { ...view, place: entry.id } : view)
    try {
      await navigator.clipboard.writeText(link)
      toast('视角链接已复制，打开链接可恢复位置与地点')
    } catch {
      // The clipboard can refuse, for instance without permission. The link then appears in a
      // selected field, and the panel has to be visible first for the selection to be of use.
      const field = makeElement('input', 'share-fallback')
      Object.assign(field, { readOnly: true, value: link, ariaLabel: '视角链接' })
      queryElement('.panel.detail')!.hidden = false
      byId('detail-body').prepend(field)
      field.select()
      toast('请复制选中的视角链接')
    }
  }

  async function toggleFullscreen() {
    try {
      if (document.fullscreenElement) await document.exitFullscreen()
      else await document.documentElement.requestFullscreen()
    } catch {
      toast('当前浏览器不支持全屏')
    }
  }

  function addMapTool(id: string, icon: IconName, label: string) {
    const button = setIconLabel(makeElement('button'), icon, '')
    Object.assign(button, { id, type: 'button', title: label, ariaLabel: label })
    queryElement('.map-tools')!.append(button)
    return button
  }

  const locateButton = addMapTool('locate-user', 'location', '我的位置')
  // The arrow function keeps the click event from arriving as the entry to share.
  addMapTool('share-view', 'share', '分享当前视角').addEventListener('click', () => share())
  addMapTool('fullscreen-map', 'fullscreen', '全屏地图').addEventListener('click', toggleFullscreen)

  const ownPlace = createOwnPlace({
    button: locateButton,
    scene,
    focusPoint,
    restoreView,
    getView,
    refresh,
    invalidate,
  })

  // A link wins over the stored view. The camera is set only if the view has a target and
  // preserveCamera is off; a view with just a place lets choose move the camera instead. With
  // preserveSearch the place is not chosen.
  async function restore({ preserveCamera = false, preserveSearch = false, link = location.hash } = {}) {
    // Read before the wait, since a saveView in the meantime would replace the stored view.
    const view = parseViewLink(link, entries) ?? storedView(entries)
    await waitForRelease()
    // Comes before the check for a view, so a link that names only the panel still opens it.
    if (new URLSearchParams(link.slice(1)).get('panel') === 'comments') dialog.open('comments')
    if (!view) return
    const entry = entries.find(({ id }) => id === view.place)
    const hasCamera = 'target' in view
    // Choosing comes first and without a move when the link has a camera, so that restoreView has
    // the last word on where it stands.
    if (entry && !preserveSearch) choose(entry, !hasCamera && !preserveCamera)
    if (hasCamera && !preserveCamera) restoreView(view)
  }
  // By now the view of the last picture may stand in the address again.
  addEventListener('hashchange', ({ newURL }) => restore({ link: new URL(newURL).hash }))
  applyLayers()

  return {
    // Puts the buttons on top of the details. The button for the places inside appears only if
    // showInside is given and at least one place lies in the building.
    addActions(entry, showInside) {
      current = entry
      const row = makeElement('div', 'place-actions')
      const favorite = Object.assign(makeElement('button'), { id: 'favorite-place', type: 'button' })
      // Looks the favourite up at the click, as the dialog or another window may have changed it
      // since.
      favorite.addEventListener('click', () => setFavorite(entry, !favorites.has(entry.id)))
      const link = setIconLabel(makeElement('button'), 'share', '分享视角')
      link.type = 'button'
      link.addEventListener('click', () => share(entry))
      row.append(favorite, link)
      byId('detail-body').prepend(row)
      // Must follow the prepend, because the button is looked up by its id in the document.
      syncFavoriteButton()
      if (!showInside) return

      const count = placeData.places.filter((place) => isInside(place, entry.id)).length
      if (count === 0) return
      const inside = makeElement('button', 'inside-places')
      inside.append('查看楼内 ', String(count), ' 处地点')
      inside.type = 'button'
      inside.addEventListener('click', () => showInside(entry.id))
      row.after(inside)
    },
    toast,
    open: (tab = 'layers') => dialog.open(tab),
    share,
    restore,
    saveView() {
      // Once the own position was found, neither storage nor the address takes the view.
      if (ownPlace.wasFound) return
      const view = getView()
      writeStored(KEYS.view, view)
      // Replacing the entry adds no step to the history and fires no hashchange, so saving does
      // not set off a restore.
      history.replaceState(history.state, '', location.pathname + location.search + formatViewLink(view))
    },
    clearSelection() {
      current = null
    },
    // Getters, because current is reassigned and the position and labels change after this object
    // is made.
    get state() {
      return { placeCategories: categories, favorites, location: ownPlace.point, labels: layers.labels }
    },
    get layers() {
      return layers
    },
    get current() {
      return current
    },
    entries,
  }
}

/** The view of the last visit, held to the same rules as a link. */
export function storedView(entries: readonly { id: string }[]) {
  try {
    const view = readStored<SavedView | null>(KEYS.view, null)
    // Writing the stored value as a link and parsing it again applies the link's checks. A stored
    // value of another shape may throw on the way and then counts as no view.
    return view ? parseViewLink(formatViewLink(view), entries) : undefined
  } catch {
    return undefined
  }
}
