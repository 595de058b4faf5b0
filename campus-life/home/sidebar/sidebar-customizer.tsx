/*
 * Edits a draft of the sidebar's entries in a modal and hands it to onSave. Dragging, the arrow
 * buttons, hiding, adding and resetting all meet in `apply` of useOrderedRows, which notes row
 * positions and focus before it sets the new ids. Once the DOM has the new order, layout effects
 * put the focus back and let the rows glide from their old places.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import {
  DEFAULT_SIDEBAR_IDS,
  ErrorLine,
  Icon,
  icons,
  OPTIONAL_SIDEBAR_IDS,
  SIDEBAR_ITEMS_BY_ID,
  TrappedModal,
  translate,
  translateTemplate,
  useDevicePreferences,
  useUiLanguage,
} from '../../core'
import { createRowDrag } from './drag'
import { rememberPlace } from './focus'
import { isSameOrder, reorderSidebarIds } from './order'
import './sidebar-customizer.css'

interface Props {
  initial: string[]
  busy: boolean
  error: string
  /**
   * Resolves to whether the items were saved; on false the dialog stays open with the draft, and
   * `error` is shown in it.
   */
  onSave(items: string[]): Promise<boolean>
  onClose(): void
}

/** Where a student orders the sidebar and chooses what stands in it. */
export function SidebarCustomizer({ initial, busy, error, onSave, onClose }: Props) {
  useUiLanguage()
  // `initial` only seeds the draft. If the prop changes later, the draft stays and is merely
  // compared with the new value.
  const [ids, setIds] = useState(initial)
  const list = useOrderedRows(ids, setIds)
  const addable = OPTIONAL_SIDEBAR_IDS.filter((id) => !ids.includes(id))
  // Compared by position, so moving an entry away and back disables saving again.
  const changed = !isSameOrder(ids, initial)

  async function save() {
    if (await onSave(ids)) onClose()
  }

  return (
    <TrappedModal title="侧栏设置" className="sidebar-customizer" onClose={onClose}>
      <div className="ui-sheet-body">
        <p className="sidebar-lead">
          {translate('长按把手后拖动排序；校园功能可随时添加或隐藏。五个主入口始终保留。')}
        </p>
        <h3>{translate('侧栏中显示')}</h3>
        <ol ref={list.ref} className="sidebar-order" aria-label={translate('侧栏显示顺序')}>
          {ids.map((id, index) => (
            <Row
              key={id}
              id={id}
              isDragged={id === list.dragged}
              onGrip={(event) => list.take(event, id)}
              onUp={index > 0 ? () => list.apply(reorderSidebarIds(ids, id, ids[index - 1]!)) : undefined}
              onDown={
                index < ids.length - 1
                  ? () => list.apply(reorderSidebarIds(ids, id, ids[index + 1]!))
                  : undefined
              }
              onHide={
                OPTIONAL_SIDEBAR_IDS.includes(id)
                  ? () => list.apply(ids.filter((other) => other !== id))
                  : undefined
              }
            />
          ))}
        </ol>
        {addable.length > 0 && (
          <>
            <h3>{translate('可添加的校园功能')}</h3>
            <div className="sidebar-more">
              {addable.map((id) => (
                <button key={id} type="button" onClick={() => list.apply([...ids, id])}>
                  <Icon of={SIDEBAR_ITEMS_BY_ID[id]!.icon} className="is-s" />
                  {translate(SIDEBAR_ITEMS_BY_ID[id]!.label)}
                  <Icon of={icons.plus} className="is-s" />
                </button>
              ))}
            </div>
          </>
        )}
        <ErrorLine text={error} />
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn is-plain" onClick={() => list.apply(DEFAULT_SIDEBAR_IDS)}>
          {translate('恢复默认')}
        </button>
        <button type="button" className="ui-btn" onClick={onClose}>
          {translate('取消')}
        </button>
        <button
          type="button"
          className="ui-btn is-primary ui-grow"
          disabled={!changed || busy}
          onClick={() => void save()}
        >
          {translate(busy ? '保存中…' : '保存侧栏')}
        </button>
      </div>
    </TrappedModal>
  )
}

/**
 * A missing onUp or onDown disables its button, as at the two ends of the list; a missing onHide
 * leaves the button out, which is how entries that aren't optional stay in the sidebar.
 */
interface RowProps {
  id: string
  isDragged: boolean
  /**
   * Takes the DOM event, not React's wrapper, because createRowDrag works with native pointer
   * events.
   */
  onGrip(event: PointerEvent): void
  onUp?(): void
  onDown?(): void
  onHide?(): void
}

/**
 * The data-sidebar-id on the row is what dragging, focus and gliding find it by. The handle
 * suppresses the context menu, which a long press would otherwise open on touch devices.
 */
function Row({ id, isDragged, onGrip, onUp, onDown, onHide }: RowProps) {
  const { icon, label: chinese } = SIDEBAR_ITEMS_BY_ID[id]!
  const label = translate(chinese)
  return (
    <li data-sidebar-id={id} className={isDragged ? 'is-dragging' : undefined}>
      <button
        type="button"
        className="sidebar-handle"
        aria-label={translateTemplate`长按拖动排序：${label}`}
        onPointerDown={(event) => onGrip(event.nativeEvent)}
        onContextMenu={(event) => event.preventDefault()}
      >
        <Icon of={icons.grip} />
      </button>
      <Icon of={icon} size={20} />
      <span className="ui-clip">{label}</span>
      <button type="button" aria-label={translateTemplate`上移${label}`} disabled={!onUp} onClick={onUp}>
        <Icon of={icons.up} className="is-s" />
      </button>
      <button type="button" aria-label={translateTemplate`下移${label}`} disabled={!onDown} onClick={onDown}>
        <Icon of={icons.down} className="is-s" />
      </button>
      {onHide && (
        <button type="button" aria-label={translateTemplate`隐藏${label}`} onClick={onHide}>
          <Icon of={icons.minus} className="is-s" />
        </button>
      )}
    </li>
  )
}

/** Rows that can be dragged, and that glide to their new places. */
function useOrderedRows(ids: string[], setIds: (ids: string[]) => void) {
  const ref = useRef<HTMLOListElement>(null)
  // The newest order, possibly ahead of the rendered `ids`: a drag can report another move before
  // React has rendered the last one.
  const latest = useRef(ids)
  // Top of each row in the viewport just before the last change, by id.
  const tops = useRef(new Map<string, number>())
  const keepFocus = useRef<() => void>(null)
  const drag = useRef<ReturnType<typeof createRowDrag>>(null)
  const [dragged, setDragged] = useState<string | null>(null)
  const { reducedMotion } = useDevicePreferences()

  const rows = () => [...(ref.current?.querySelectorAll<HTMLElement>('[data-sidebar-id]') ?? [])]

  function apply(next: string[]) {
    // Without this, a move that changes nothing would replace the noted positions and focus.
    if (isSameOrder(next, latest.current)) return
    // Has to be measured before setIds, while the old order is in the DOM. The rectangle includes
    // a running glide, so a row moved again starts from where it is seen.
    tops.current = new Map(rows().map((row) => [row.dataset.sidebarId!, row.getBoundingClientRect().top]))
    keepFocus.current = rememberPlace(ref.current!)
    latest.current = next
    setIds(next)
  }
  // The effect below runs once and would keep the first render's `apply`; the ref leads it to the
  // current one.
  const latestApply = useRef(apply)
  latestApply.current = apply

  useEffect(() => {
    const own = createRowDrag(ref.current!, {
      over: (id, target) => latestApply.current(reorderSidebarIds(latest.current, id, target)),
      drag: setDragged,
    })
    drag.current = own
    // Ends a drag in progress, with its timer and ghost, and removes the listeners.
    return () => own.dispose()
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the button pressed may have gone with the old order
  useLayoutEffect(() => {
    // Runs after the DOM has changed but before it is painted; the note is cleared so that it
    // serves one change only.
    keepFocus.current?.()
    keepFocus.current = null
  }, [ids])

  // biome-ignore lint/correctness/useExhaustiveDependencies: rows glide when their order changes
  useLayoutEffect(() => {
    if (reducedMotion) return
    for (const row of rows()) {
      const { sidebarId: id = '' } = row.dataset
      const before = tops.current.get(id)
      // A row just added has no old place to glide from, and the dragged one is represented by its
      // ghost.
      if (before === undefined || id === dragged) continue
      // A running glide would distort the next measurement, which needs the row's final place.
      for (const animation of row.getAnimations?.() ?? []) animation.cancel()
      // A row that went from top 200 to 248 gets -48: it starts drawn at its old place and glides
      // down to the new one.
      const way = before - row.getBoundingClientRect().top
      if (Math.abs(way) < 1) continue
      row.animate([{ transform: `translateY(${way}px)` }, { transform: 'none' }], {
        duration: 230,
        easing: 'cubic-bezier(.2,.7,.2,1)',
      })
    }
  }, [ids])

  return {
    ref,
    dragged,
    apply,
    // Reads the ref when called, since the drag is created only after the first render.
    take: (event: PointerEvent, id: string) => drag.current?.take(event, id),
  }
}
