const WORKING = 'button:not(.sidebar-handle, :disabled)'

/**
 * Notes where the focus is before the entries change. The function returned gives it to the nearest button that works,
 * should the pressed one be gone or have nothing more to do.
 */
export function rememberPlace(list: HTMLElement) {
  const place = document.activeElement?.closest('[data-sidebar-id], .sidebar-more > button')
  const siblings = place?.parentElement
  const index = siblings ? [...siblings.children].indexOf(place!) : -1

  return () => {
    const at = document.activeElement
    if (!place || !siblings || (at !== document.body && !at?.matches(':disabled'))) return
    const row = place.isConnected
      ? place
      : (siblings.isConnected && (siblings.children[index] ?? siblings.lastElementChild)) ||
        list.lastElementChild
    const button = row?.matches('button') ? row : [...(row?.querySelectorAll(WORKING) ?? [])].at(-1)
    if (button instanceof HTMLElement) button.focus()
  }
}
