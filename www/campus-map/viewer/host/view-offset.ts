import { byId, queryElement, surface } from '../shared/page'
import { invalidate, viewer } from '../state'

export interface Padding {
  left: number
  right: number
  top: number
  bottom: number
}

const HOST_PANELS = '.map-p0-dock, .v2-explorer-panel, .map-p1-route'

/** The panels that the page around the explorer lays over it. */
function hostPanels() {
  try {
    return [...window.parent.document.querySelectorAll(HOST_PANELS)]
      .map((panel) => panel.getBoundingClientRect())
      .filter(({ width, height }) => width > 0 && height > 0)
  } catch {
    return [] // a page of another origin keeps its layout to itself
  }
}

function explorePadding(): Padding {
  const panels = hostPanels()
  if (innerWidth < 600) {
    const covered = panels.map(({ top }) => innerHeight - top + 16)
    return { left: 16, right: 60, top: 140, bottom: Math.max(140, ...covered) }
  }
  const covered = panels.filter(({ left }) => left < innerWidth / 2).map(({ right }) => right + 20)
  return { left: Math.max(16, ...covered), right: 60, top: 140, bottom: 24 }
}

/** How much of the stage the panels cover. */
export function overlayPadding(): Padding {
  if (surface === 'explore' && window.parent !== window) return explorePadding()
  const stage = byId('stage').getBoundingClientRect()
  const explore = queryElement('.panel.explore')!.getBoundingClientRect()
  const detail = queryElement('.panel.detail')!
  const detailBox = detail.getBoundingClientRect()
  const studio = queryElement('.render-studio:not([hidden])')?.getBoundingClientRect()

  if (stage.width <= 760) {
    if (studio) {
      return { left: 12, right: 46, top: 60, bottom: Math.min(0.46 * stage.height, studio.height) + 112 }
    }
    const bottom = detail.hidden ? 64 : Math.min(240, detailBox.height) + 80
    return { left: 12, right: 60, top: explore.bottom + 12, bottom }
  }
  if (stage.width <= 960 && stage.height <= 500) {
    // A phone on its side: details come from below, the search keeps its corner.
    const bottom = detail.hidden ? 64 : detailBox.height + 12
    return { left: explore.right + 12, right: 60, top: 12, bottom }
  }
  const right = Math.max(studio ? studio.width + 40 : 80, detail.hidden ? 80 : detailBox.width + 40)
  return { left: explore.right + 24, right, top: 24, bottom: 80 }
}

/** Puts the middle of the scene into the middle of what the panels leave free. */
export function applyViewOffset() {
  const { camera, stage } = viewer
  if (!camera || viewer.exclusiveRun) return
  const { width, height } = stage.getBoundingClientRect()
  const { left, right, top, bottom } = overlayPadding()
  camera.setViewOffset(width, height, (right - left) / 2, (bottom - top) / 2, width, height)
  invalidate()
}

export function clearViewOffset() {
  viewer.camera.clearViewOffset()
  invalidate()
}
