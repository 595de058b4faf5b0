/*
 * Builds the tools dialog from markup, puts it into the page and fills it with boxes for layers
 * and place categories and with the list of favourites. A category box writes straight into the
 * caller's set and then calls onCategories, while a layer box just reports through onLayer and
 * leaves the flags to the caller. What the caller holds is what counts: the sync methods and
 * setCategories bring the dialog back in line with it.
 */
import { PLACE_CATEGORIES } from '../../../../contracts/place-kinds'
import { setIconLabel } from '../shared/icons'
import { byId, makeElement } from '../shared/page'
import { type Entry, nameOf } from './records'
import type { LayerFlags } from './services'

const LAYER_NAMES: Record<keyof LayerFlags, string> = {
  buildings: '三维建筑',
  roads: '道路与铺装',
  water: '水面',
  green: '绿地与运动场',
  ground: '校园底图',
  labels: '名称标注',
}

const markup = `
<header class="dialog-heading">
  <div><small>YOUR CAMPUS</small><h2>校园工具</h2></div>
  <button type="button" class="icon-button" id="close-campus-tools" aria-label="关闭校园工具"></button>
</header>
<nav class="tools-tabs" aria-label="校园工具分类">
  <button type="button" data-tools-tab="layers">图层</button>
  <button type="button" data-tools-tab="favorites">收藏</button>
</nav>
<section data-tools-panel="layers">
  <h3>地图内容</h3>
  <div class="layer-grid" id="scene-layers"></div>
  <div class="grid-heading">
    <h3>校园生活地点</h3>
    <div class="small-actions">
      <button type="button" id="all-place-categories">全选</button>
      <button type="button" id="no-place-categories">清空</button>
    </div>
  </div>
  <div class="layer-grid" id="place-category-layers"></div>
  <p class="tool-note">图层与类别会保存在这台设备。搜索结果和地图名称同步筛选。</p>
</section>
<section data-tools-panel="favorites" hidden>
  <h3>我的校园清单</h3>
  <p class="tool-note">收藏建筑或地点，下次可直接定位；保存在当前设备。</p>
  <div id="favorite-list"></div>
</section>`

function choice(label: string, checked: boolean, onChange: (on: boolean) => void) {
  const box = makeElement('label', 'layer-choice')
  const input = Object.assign(makeElement('input'), { type: 'checkbox', checked })
  input.addEventListener('change', () => onChange(input.checked))
  box.append(input, makeElement('span', '', label))
  return { box, input }
}

/** The dialog of the user's own settings. Other scripts press its boxes, so their ids and values stay. */
export function createToolsDialog({
  layers,
  categories,
  favoriteEntries,
  onLayer,
  onCategories,
  onOpenFavorite,
  onRemoveFavorite,
}: {
  layers: LayerFlags
  categories: Set<string>
  favoriteEntries(): Entry[]
  onLayer(key: keyof LayerFlags, on: boolean): void
  onCategories(): void
  onOpenFavorite(entry: Entry): void
  onRemoveFavorite(entry: Entry): void
}) {
  const dialog = Object.assign(makeElement('dialog', 'campus-dialog'), { id: 'campus-dialog' })
  dialog.setAttribute('aria-label', '校园工具')
  dialog.innerHTML = markup
  // This has to come before the byId calls below, which look for elements that the markup brings
  // into the page.
  document.body.append(dialog)
  setIconLabel(byId('close-campus-tools'), 'close', '').addEventListener('click', () => dialog.close())
  // A click on the backdrop has the dialog itself as its target, while a click on a button or text
  // inside has that element and leaves the dialog open.
  dialog.addEventListener('click', ({ target }) => target === dialog && dialog.close())
  byId('open-campus-tools').addEventListener('click', () => open('layers'))
  const tabs = [...dialog.querySelectorAll<HTMLElement>('[data-tools-tab]')]
  for (const tab of tabs) tab.addEventListener('click', () => open(tab.dataset.toolsTab!))

  const layerBoxes = Object.entries(LAYER_NAMES).map(([key, label]) => {
    const flag = key as keyof LayerFlags
    const { box, input } = choice(label, layers[flag], (on) => onLayer(flag, on))
    input.dataset.layer = key
    byId('scene-layers').append(box)
    return { flag, input }
  })
  const categoryBoxes = Object.entries(PLACE_CATEGORIES)
    .filter(([key]) => key !== 'all')
    .map(([key, label]) => {
      const { box, input } = choice(label, categories.has(key), (on) => setCategories([key], on))
      input.value = key
      byId('place-category-layers').append(box)
      return input
    })

  // Single boxes and the two buttons share this path: a box passes a list of one key, the buttons
  // pass all. The boxes are then set from the set itself, and onCategories runs once however many
  // keys have changed.
  function setCategories(keys: string[], on: boolean) {
    for (const key of keys) {
      if (on) categories.add(key)
      else categories.delete(key)
    }
    for (const input of categoryBoxes) input.checked = categories.has(input.value)
    onCategories()
  }
  const all = categoryBoxes.map(({ value }) => value)
  byId('all-place-categories').addEventListener('click', () => setCategories(all, true))
  byId('no-place-categories').addEventListener('click', () => setCategories(all, false))

  const isCurrent = (tab: HTMLElement) => tab.getAttribute('aria-pressed') === 'true'

  function renderFavoriteList() {
    const rows = favoriteEntries().map((entry) => {
      const row = makeElement('div', 'favorite-row')
      const show = makeElement('button', '', nameOf(entry))
      show.addEventListener('click', () => {
        dialog.close()
        onOpenFavorite(entry)
      })
      const remove = makeElement('button', '', '移除')
      remove.setAttribute('aria-label', `移除 ${nameOf(entry)}`)
      remove.addEventListener('click', () => {
        const index = rows.indexOf(row)
        // The entry has to be gone from favoriteEntries when this returns, since the list is read
        // again right after.
        onRemoveFavorite(entry)
        renderFavoriteList()
        // The next one moved up to where the finger or the focus is.
        const left = byId('favorite-list').querySelectorAll<HTMLElement>('button:last-child')
        // If the last of three rows goes, index is 2 and two buttons are left, so the one at 1
        // gets the focus. If none is left, the index becomes -1, which finds nothing, and the
        // pressed tab gets it instead.
        const next = left[Math.min(index, left.length - 1)] ?? tabs.find(isCurrent)
        next?.focus()
      })
      show.type = remove.type = 'button'
      row.append(show, remove)
      return row
    })
    const empty = makeElement('p', 'tool-note', '还没有收藏。打开任意建筑或地点，点击“收藏”。')
    byId('favorite-list').replaceChildren(...(rows.length ? rows : [empty]))
  }

  function open(name: string) {
    for (const tab of tabs) tab.setAttribute('aria-pressed', String(tab.dataset.toolsTab === name))
    for (const panel of dialog.querySelectorAll<HTMLElement>('[data-tools-panel]')) {
      panel.hidden = panel.dataset.toolsPanel !== name
    }
    // The tabs call open as well while the dialog is showing, so showModal is kept for a closed
    // one.
    if (!dialog.open) dialog.showModal()
    if (name === 'favorites') renderFavoriteList()
  }

  return {
    open,
    syncFavorites() {
      // A closed dialog can wait, because opening the favourites tab draws the list anew.
      if (dialog.open) renderFavoriteList()
    },
    syncLayers() {
      // Setting checked from code fires no change event, so this doesn't call onLayer again.
      for (const { flag, input } of layerBoxes) input.checked = layers[flag]
    },
  }
}
