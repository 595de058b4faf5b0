/*
 * Lays out the teachers' pages with a sidebar that can open as a drawer, a top bar with an account
 * menu, and a second navigation for phones. Both navigations come from TEACHER_NAV and share the
 * helpers that mark the current entry and show the unread count. The drawer's state lives in
 * useSidebarDrawer, while the account menu keeps its own and closes on a new address, a press
 * outside or Escape.
 */
import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'
import { Link, useLocation } from 'react-router'
import type { LiveWorkspace } from '../data/use-workspace'
import { onlyCloses } from '../layers/only-closes'
import { CAMPUS_SERVICES_PHOTO } from '../looks/campus-photographs'
import { Icon } from '../looks/icon'
import { down, menu as menuIcon, settings } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { useWantedLocation } from '../moving/navigation-router'
import { isBelow } from '../moving/portal'
import { Avatar } from '../people/avatar'
import { translate } from '../words/language'
import { Brand, ServiceState } from './brand'
import { TEACHER_NAV } from './navigation'
import { ROLE_HOMES } from './portal-role'
import { preloadOnApproach } from './preload-on-approach'
import { useSidebarDrawer } from './use-sidebar-drawer'
import './teacher-shell.css'

interface Props {
  accountName: string
  live: LiveWorkspace
  /**
   * Made by the caller and attached to the main element here.
   */
  main: RefObject<HTMLElement | null>
  children: ReactNode
}

/** The teachers' layout: a menu beside the page, a drawer on narrow screens. */
export function TeacherShell({ accountName, live, main, children }: Props) {
  useUiLanguage()
  const { pathname, search } = useLocation()
  // Path and query go in together, so the hook also sees a change of tab on the same page.
  const { drawer, menuButton, isOpen, openDrawer, closeDrawer } = useSidebarDrawer(pathname + search)
  const wanted = useWantedLocation()
  // Follows the wanted location, while the data attributes below follow the router's own.
  const current = (path: string) => (isBelow(wanted.pathname, path) ? 'page' : undefined)
  // Counts only notices whose event begins with 'coffee.' and that have no readAt. Without a
  // workspace the list is empty and the count is 0.
  const unread = (live.data?.notifications ?? []).filter(
    ({ event, readAt }) => event.startsWith('coffee.') && !readAt,
  ).length

  // Gives false for other paths or when nothing is unread, which React draws as nothing. A count
  // of 99 is shown as it is, and 100 becomes '99+'.
  const unreadAt = (path: string) =>
    path === '/v2/teacher/messages' &&
    unread > 0 && <b className="ui-count">{unread > 99 ? '99+' : unread}</b>

  // The sidebar has the role of a modal dialog only while the drawer is open; otherwise it stays a
  // plain aside. The scrim exists only then too, and pressing it closes the drawer.
  return (
    <div
      className="v2-app v2-app-staff v2-app-teacher ui-shell has-side"
      data-campus-route={pathname}
      data-campus-tab={new URLSearchParams(search).get('tab') ?? ''}
      {...preloadOnApproach}
    >
      <aside
        ref={drawer}
        className="v2-sidebar ui-side"
        aria-label={translate('新版主导航')}
        data-open={isOpen}
        {...(isOpen && { role: 'dialog', 'aria-modal': true })}
      >
        <Brand to={ROLE_HOMES.teacher} />
        <img className="teacher-photo" src={CAMPUS_SERVICES_PHOTO} alt="" loading="lazy" />
        <p className="v2-nav-group">{translate('教师')}</p>
        {TEACHER_NAV.map(({ path, label, icon }) => (
          <Link key={path} to={path} aria-current={current(path)}>
            <Icon of={icon} size={19} />
            <span className="ui-clip">{translate(label)}</span>
            {unreadAt(path)}
          </Link>
        ))}
        <div className="v2-side-foot">
          {!live.data && <ServiceState state={live.error ? 'failed' : 'connecting'} />}
          <Link to="/v2/teacher/settings">
            <Icon of={settings} size={19} />
            {translate('设置')}
          </Link>
        </div>
      </aside>
      {isOpen && (
        <button
          type="button"
          className="teacher-scrim ui-scrim"
          aria-label={translate('关闭导航')}
          onClick={closeDrawer}
        />
      )}
      <div>
        <header className="teacher-bar">
          <button
            ref={menuButton}
            type="button"
            className="ui-icon-btn ui-menu-button"
            aria-label={translate('打开导航')}
            aria-expanded={isOpen}
            onClick={openDrawer}
          >
            <Icon of={menuIcon} />
          </button>
          <b>{translate('澜汀舍 / 教师端')}</b>
          <span>
            <span>KOLU / </span>
            {translate('教师')}
          </span>
          <AccountMenu name={accountName} address={pathname + search} />
        </header>
        <main ref={main} className="v2-main">
          {children}
        </main>
      </div>
      <nav className="teacher-nav" aria-label={translate('手机教师导航')}>
        {TEACHER_NAV.map(({ path, label, short, icon }) => (
          <Link key={path} to={path} aria-label={translate(label)} aria-current={current(path)}>
            <Icon of={icon} size={20} />
            <span>{translate(short)}</span>
            {unreadAt(path)}
          </Link>
        ))}
      </nav>
    </div>
  )
}

function AccountMenu({ name, address }: { name: string; address: string }) {
  const [open, setOpen] = useState(false)
  // Wraps both the button and the list, so that a press on either counts as inside.
  const menu = useRef<HTMLDivElement>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page closes the menu
  useEffect(() => setOpen(false), [address])
  // The listeners sit on the document only while the menu is open; the cleanup takes them off when
  // it closes or the component goes.
  useEffect(() => {
    if (!open) return
    const closeOutside = (event: PointerEvent) => {
      // Without this, pressing the account button would close the menu on pointerdown and the
      // click that follows would open it again. Links in the list would also vanish before their
      // click.
      if (menu.current?.contains(event.target as Node)) return
      onlyCloses(event)
      setOpen(false)
    }
    const closeByKey = (event: KeyboardEvent) => {
      // Other keys pass through untouched.
      if (event.key !== 'Escape') return
      event.preventDefault()
      setOpen(false)
    }
    document.addEventListener('pointerdown', closeOutside)
    document.addEventListener('keydown', closeByKey)
    return () => {
      document.removeEventListener('pointerdown', closeOutside)
      document.removeEventListener('keydown', closeByKey)
    }
  }, [open])

  return (
    <div ref={menu} className="teacher-menu">
      <button
        type="button"
        className="teacher-account"
        aria-label={translate('教师账号菜单')}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <Avatar name={name} className="is-m" />
        <span>{name}</span>
        <Icon of={down} size={16} />
      </button>
      {open && (
        <div className="teacher-account-menu">
          <small>{translate('教师账号')}</small>
          <Link to="/v2/teacher/profile">{translate('个人资料')}</Link>
          <Link to="/v2/teacher/settings">{translate('设置')}</Link>
        </div>
      )}
    </div>
  )
}
