/*
 * Draws the kinds of teams as a row of toggle buttons and reports a press through onChoose; the
 * parent holds the choice. When it changes, a layout effect measures the former and the new pill
 * before the browser paints and lets the new pill's mark slide in from the old place.
 */
import { useLayoutEffect, useRef } from 'react'
import type { RoomFilter } from '../../../contracts/rooms'
import { MOTION_TOKENS, translate, useDevicePreferences } from '../../core'

const pills: [RoomFilter['type'], label: string][] = [
  ['all', '全部'],
  ['carpool', '拼车'],
  ['study', '学习'],
  ['sport', '运动'],
  ['entertainment', '娱乐'],
]

interface Props {
  chosen: RoomFilter['type']
  onChoose(type: RoomFilter['type']): void
}

/** Which teams are shown; the mark slides from one pill to the next. */
export function KindPills({ chosen, onChoose }: Props) {
  const group = useRef<HTMLFieldSetElement>(null)
  const last = useRef(chosen)
  const { reducedMotion } = useDevicePreferences()
  useLayoutEffect(() => {
    const pillOf = (type: string) => {
      // A pill is found by its position, so the children of the fieldset must be the buttons of
      // pills, in the same order.
      const pill = group.current!.children[pills.findIndex(([one]) => one === type)] as HTMLElement
      return { mark: pill.firstElementChild!, left: pill.offsetLeft, width: pill.offsetWidth }
    }
    const from = pillOf(last.current)
    const to = pillOf(chosen)
    // Noted ahead of the early return, so that a change without motion still moves the next
    // starting point.
    last.current = chosen
    if (reducedMotion || from.left === to.left) return
    // Offsets count from the new pill: going from left 0 to left 70, the mark starts at -70px and
    // ends at 0.
    to.mark.animate(
      [
        { left: `${from.left - to.left}px`, width: `${from.width}px` },
        { left: '0', width: `${to.width}px` },
      ],
      { duration: MOTION_TOKENS.replace, easing: 'ease-out' },
    )
  }, [chosen, reducedMotion])

  return (
    <fieldset ref={group} className="ui-chips room-kinds" aria-label={translate('搭子分类')}>
      {pills.map(([type, label]) => (
        <button
          key={type}
          type="button"
          className="ui-chip"
          aria-pressed={type === chosen}
          onClick={() => onChoose(type)}
        >
          <i aria-hidden="true" />
          {translate(label)}
        </button>
      ))}
    </fieldset>
  )
}
