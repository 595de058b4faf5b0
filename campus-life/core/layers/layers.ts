const LAYERS = ['.v2-modal-layer', '.v2-map-picker-layer', '.v2-drawer-layer']

/** Layers that are on their way out are inert. */
export const OPEN_LAYERS = LAYERS.map((layer) => `${layer}:not([inert])`).join()

/** What a closed disclosure holds has a box as well. */
export const isRendered = (element: Element) =>
  element.getClientRects().length > 0 && (element.checkVisibility?.() ?? true)

/** Layers are appended when they open, so the last one that can be used is on top. */
export function isTopmostLayer(dialog: Element | null | undefined): boolean {
  if (!dialog) return false
  const usable = [...document.querySelectorAll(OPEN_LAYERS)].filter(
    (layer) => isRendered(layer) && !layer.closest('[inert]'),
  )
  return usable.at(-1) === dialog.parentElement
}
