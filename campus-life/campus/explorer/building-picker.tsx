/*
 * Puts the campus explorer, in its picking mode, into a modal layer attached to the body. Opening
 * holds the page behind and moves focus into the panel; unmounting undoes both. Escape, the scrim
 * and the explorer's own buttons only call `onClose`, so the owner must stop rendering the dialog.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import {
  type CampusBuildingEntry,
  controlsIn,
  holdPage,
  isComposing,
  returnFocus,
  translate,
  useUiLanguage,
} from '../../core'
import { CampusExplorer } from './campus-explorer'

/** A dialog in which one building is chosen, on the map or from a list. Its owner closes it. */
export function CampusBuildingPicker({
  onPick,
  onClose,
}: {
  onPick(building: CampusBuildingEntry): void
  onClose(): void
}) {
  useUiLanguage()
  const layer = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    // Has to be read before focus moves, or the way back would be lost. The layer is already a
    // child of the body at this point and must be left out of what is held.
    const opener = document.activeElement
    const behind = [...document.body.children].filter((element) => element !== layer.current)
    const release = holdPage(behind)
    controlsIn(layer.current!.querySelector('.v2-explorer-panel')!)[0]?.focus({ preventScroll: true })
    return () => {
      release()
      returnFocus(opener)
    }
  }, [])

  const pressKey = useEffectEvent((event: KeyboardEvent) => {
    // During text composition Escape belongs to the input method and must not close the dialog.
    if (event.key !== 'Escape' || isComposing(event)) return
    event.preventDefault()
    onClose()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => pressKey(event)
    document.addEventListener('keydown', listen)
    return () => document.removeEventListener('keydown', listen)
  }, [])

  return createPortal(
    <div ref={layer} className="v2-map-picker-layer">
      <button type="button" className="ui-scrim" aria-label={translate('关闭地图')} onClick={onClose} />
      <section
        className="place-dialog"
        role="dialog"
        aria-modal="true"
        aria-label={translate('选择校内楼栋')}
      >
        <CampusExplorer mode="pick" onPick={onPick} onClose={onClose} />
      </section>
    </div>,
    document.body,
  )
}
