/*
 * Opens a small menu beside the list and runs it by pointer and keyboard. Opening moves the focus
 * to the first item; arrows, Home and End move it among the items. Escape and refreshing give it
 * back to the button, while a press outside, Tab or a link merely closes the menu.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { Link } from 'react-router'
import { controlsIn, Icon, icons, onlyCloses, translate, useUiLanguage } from '../../core'
import './more-menu.css'

const keys = ['ArrowDown', 'ArrowUp', 'Home', 'End']

/** What can be done with the whole list. */
export function MoreMenu({ onRefresh }: { onRefresh(): void }) {
  useUiLanguage()
  const [isOpen, setOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const menu = useRef<HTMLDivElement>(null)
  const label = translate('更多会话操作')

  useEffect(() => {
    if (!isOpen || !menu.current) return
    // Runs after the menu is drawn, since its items don't exist before that.
    controlsIn(menu.current)[0]?.focus({ preventScroll: true })
    const press = (event: PointerEvent) => {
      // The button is left out because its own click closes the menu: closed here first, it would
      // be opened again by that click.
      if ([menu, button].some(({ current }) => current?.contains(event.target as Node))) return
      onlyCloses(event)
      setOpen(false)
    }
    document.addEventListener('pointerdown', press)
    return () => document.removeEventListener('pointerdown', press)
  }, [isOpen])

  function leave() {
    setOpen(false)
    button.current?.focus()
  }

  function type(event: KeyboardEvent) {
    if (event.key === 'Escape') {
      event.preventDefault()
      // Keeps this Escape from also reaching key handlers further up.
      event.stopPropagation()
      leave()
    }
    // The default isn't prevented, so the focus still moves on.
    if (event.key === 'Tab') setOpen(false)
    if (!keys.includes(event.key)) return
    event.preventDefault()
    const items = controlsIn(menu.current!)
    const at = items.indexOf(document.activeElement as HTMLElement)
    const places = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: -1 }
    // Wraps at both ends. With three items, down from the last gives 3 % 3 = 0, the first; up from
    // the first gives -1, which `at` reads as the last.
    items.at(places[event.key as keyof typeof places] % items.length)?.focus()
  }

  return (
    <div className="message-more">
      <button
        ref={button}
        type="button"
        className="ui-icon-btn"
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <Icon of={icons.more} />
      </button>
      {isOpen && (
        <div ref={menu} className="message-menu" role="menu" aria-label={label} onKeyDown={type}>
          <button
            type="button"
            role="menuitem"
            onClick={() => {
              leave()
              onRefresh()
            }}
          >
            {translate('刷新会话')}
          </button>
          <Link role="menuitem" to="/v2/messages?view=notifications" onClick={() => setOpen(false)}>
            {translate('官方消息')}
          </Link>
          <Link role="menuitem" to="/v2/settings?section=notifications" onClick={() => setOpen(false)}>
            {translate('消息提醒设置')}
          </Link>
        </div>
      )}
    </div>
  )
}
