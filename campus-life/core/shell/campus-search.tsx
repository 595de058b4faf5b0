/*
 * Searches campus content and students from a button that opens into a field and a panel. The
 * trimmed query feeds two sources: a local index built from the workspace, and a lookup of
 * students. Opening is tied to the current path, and closing clears the query. Listeners on the
 * document handle shortcuts and presses outside, while a layout effect passes changes of the open
 * state or row count to the panel's animation.
 */
import {
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { useWorkspace } from '../data/use-workspace'
import { OPEN_LAYERS } from '../layers/layers'
import { onlyCloses } from '../layers/only-closes'
import { isComposing } from '../layers/use-escape'
import { useOpenedAt } from '../layers/use-opened-at'
import { ErrorLine } from '../looks/feedback'
import { Icon } from '../looks/icon'
import { calendar, close as closeIcon, group, next, search as searchIcon, users } from '../looks/paths'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { Avatar } from '../people/avatar'
import { translate, translateTemplate } from '../words/language'
import { LoadingText } from '../words/loading-text'
import { animateSearchPanel } from './panel-animation'
import { buildSearchIndex, findEntries, type SearchEntry } from './search-index'
import { useStudentLookup } from './student-lookup'
import './campus-search.css'

const KIND_ICONS = { event: calendar, post: group, room: users }

/** A button that unfolds into a field, with what was found below it. "/" and Ctrl+K open it from anywhere. */
export function CampusSearch() {
  const { data, error } = useWorkspace()
  const { reducedMotion } = useDevicePreferences()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  // What gets stored is the path on which the search was opened, or null for closed, not a plain
  // boolean.
  const [isOpen, setOpenedAt] = useOpenedAt(pathname)
  const [query, setQuery] = useState('')
  // A closed search has an empty needle, and so does a query of spaces alone, so the lookup gets
  // no leftover text.
  const needle = isOpen ? query.trim() : ''
  const { students, error: lookupError } = useStudentLookup(needle)
  // The index is built only while the search is open, and again when the workspace data changes
  // during that time.
  const index = useMemo(() => (isOpen ? buildSearchIndex(data) : []), [isOpen, data])
  const found = useMemo(() => findEntries(index, needle), [index, needle])

  const root = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const trigger = useRef<HTMLButtonElement>(null)
  const panel = useRef<HTMLDivElement>(null)

  function open() {
    setQuery('')
    setOpenedAt(pathname)
    // The field is inert until the open state has been rendered, and an inert input can't take
    // focus, hence the wait for the next frame.
    requestAnimationFrame(() => input.current?.focus())
  }
  // Only Escape and the close button ask for `refocus`. After following a result or pressing
  // elsewhere, focus must not be pulled back to the trigger.
  function close({ refocus = false } = {}) {
    setQuery('')
    setOpenedAt(null)
    input.current?.blur()
    if (refocus) trigger.current?.focus()
  }

  // As an effect event this sees the current `isOpen` and `pathname`, although the listener is
  // attached just once.
  const pressAnywhere = useEffectEvent((event: globalThis.KeyboardEvent) => {
    // Keys that belong to an input method, or pressed while another layer is open, are left alone.
    if (isComposing(event) || document.querySelector(OPEN_LAYERS)) return
    if (event.key === 'Escape' && isOpen) {
      event.preventDefault()
      return close({ refocus: true })
    }
    // Lower-casing lets K count with Caps Lock or Shift too.
    const isShortcut =
      event.key === '/' || (event.key.toLowerCase() === 'k' && (event.ctrlKey || event.metaKey))
    // A slash typed into a field has to stay text. The target can be the document itself, which
    // has no `closest`, hence the optional call.
    const isTyping = (event.target as Element | null)?.closest?.('input, textarea, [contenteditable="true"]')
    // An element that isn't rendered has no client rects, so the shortcut does nothing where the
    // search is hidden or inert. The browser's own handling is then kept, as `preventDefault`
    // comes only afterwards.
    const isUsable = root.current?.getClientRects().length && !root.current.closest('[inert]')
    if (!isShortcut || isTyping || !isUsable) return
    event.preventDefault()
    open()
  })
  const pressOutside = useEffectEvent((event: PointerEvent) => {
    // The panel lies inside `root`, so pressing a result doesn't count as outside.
    if (!isOpen || root.current?.contains(event.target as Node)) return
    onlyCloses(event)
    close()
  })
  useEffect(() => {
    const onKey = (event: globalThis.KeyboardEvent) => pressAnywhere(event)
    const onPointer = (event: PointerEvent) => pressOutside(event)
    document.addEventListener('keydown', onKey)
    document.addEventListener('pointerdown', onPointer)
    return () => {
      document.removeEventListener('keydown', onKey)
      document.removeEventListener('pointerdown', onPointer)
    }
  }, [])

  const wasOpen = useRef(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another number of rows changes the panel's height
  useLayoutEffect(() => {
    // True only on the first run after opening; a changed row count while open gives false.
    const opening = isOpen && !wasOpen.current
    // Skips the first mount and any change while closed. The run that closes still passes, because
    // `wasOpen` is updated only below.
    if (!panel.current || (!isOpen && !wasOpen.current)) return
    wasOpen.current = isOpen
    const mobile = window.matchMedia('(max-width: 720px)').matches
    // Whatever the animation returns becomes the effect's cleanup, which React runs before the
    // next animation and on unmount.
    return animateSearchPanel(panel.current, { open: isOpen, opening, reduced: reducedMotion, mobile })
  }, [isOpen, found.length, reducedMotion])

  function pressEnter(event: KeyboardEvent) {
    // Enter follows the first campus entry only; student rows aren't links and are passed over.
    const [first] = found
    // An Enter that confirms an input method's suggestion must not navigate.
    if (event.key !== 'Enter' || isComposing(event.nativeEvent) || !first) return
    event.preventDefault()
    close()
    navigate(first.path)
  }

  // Field and panel stay mounted while closed, hidden from assistive technology and inert, so the
  // closing animation still has an element to work on. When no campus entry is found, the message
  // depends on, in this order, student matches, a workspace error, loaded data without matches,
  // and data still loading.
  return (
    <div ref={root} className={`v2-student-search${isOpen ? ' is-open' : ''}`}>
      <button
        ref={trigger}
        type="button"
        className="ui-icon-btn"
        aria-label={translate('搜索校园')}
        aria-expanded={isOpen}
        aria-keyshortcuts="/ Meta+K Control+K"
        onClick={open}
      >
        <Icon of={searchIcon} />
      </button>
      <div className="v2-student-search-field ui-search ui-glass" aria-hidden={!isOpen} inert={!isOpen}>
        <Icon of={searchIcon} />
        <input
          ref={input}
          value={query}
          placeholder={translate('搜索校园内容')}
          aria-label={translate('搜索校园内容')}
          enterKeyHint="search"
          autoComplete="off"
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={pressEnter}
        />
        {query && (
          <button
            type="button"
            className="v2-search-clear"
            aria-label={translate('清除搜索词')}
            onClick={() => {
              // The clear button disappears with the query, so focus is moved to the field instead
              // of being lost.
              setQuery('')
              input.current?.focus()
            }}
          >
            {translate('清除')}
          </button>
        )}
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate('关闭搜索')}
          onClick={() => close({ refocus: true })}
        >
          <Icon of={closeIcon} size={20} />
        </button>
      </div>

      <div ref={panel} className="v2-student-search-panel ui-glass" aria-hidden={!isOpen} inert={!isOpen}>
        <header>
          <h2 className="ui-head">{translate(needle ? '搜索结果' : '推荐看看')}</h2>
          <span role="status">
            {needle
              ? translateTemplate`${found.length + students.length} 条匹配`
              : translate('校园里正在发生')}
          </span>
        </header>
        {students.map(({ id, name, nickname, avatar, organization }) => (
          <div key={id} className="v2-student-search-result">
            <Avatar className="is-m" name={nickname || name} avatar={avatar} personId={id} />
            <span className="ui-grow">
              <b className="ui-clip">{nickname || name}</b>
              <small className="ui-clip">{organization || translate('学生')}</small>
            </span>
          </div>
        ))}
        <ErrorLine text={lookupError} />
        {found.map((entry) => (
          <Result key={entry.path} entry={entry} onOpen={close} />
        ))}
        {found.length === 0 && (
          <div className="v2-search-empty">
            {students.length > 0 ? (
              translate('以上为学号匹配结果。')
            ) : error ? (
              translate(error)
            ) : data ? (
              translate('没有找到相关内容。试试更短的关键词。')
            ) : (
              <LoadingText value="正在读取校园内容…" />
            )}
          </div>
        )}
        <footer>
          <span>{translate('按 Enter 打开首条结果 · Esc 关闭')}</span>
          <button
            type="button"
            onClick={() => {
              close()
              navigate('/v2/activities')
            }}
          >
            {translate('浏览全部活动')}
          </button>
        </footer>
      </div>
    </div>
  )
}

/**
 * The click handler calls `onOpen` without arguments, so the event doesn't arrive as the options
 * of `close`.
 */
function Result({ entry, onOpen }: { entry: SearchEntry; onOpen: () => void }) {
  // Only the first part of `meta` is translated: "A · B · C" gives A in the chosen language, with
  // B and C as they are.
  const [kind, ...context] = entry.meta.split(' · ')
  return (
    <Link to={entry.path} className="v2-student-search-result" onClick={() => onOpen()}>
      <Icon of={KIND_ICONS[entry.kind]} size={20} />
      <span className="ui-grow">
        <b className="ui-clip">{entry.title}</b>
        <small className="ui-clip">{[translate(kind), ...context].filter(Boolean).join(' · ')}</small>
      </span>
      <Icon of={next} size={16} />
    </Link>
  )
}
