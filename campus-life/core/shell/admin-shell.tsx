// stays Chinese: staff know the console by these words
import { Fragment, type ReactNode, useEffect, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { pathTo } from '../data/path-to'
import { signOut } from '../data/sign-out'
import { useResource } from '../data/use-resource'
import { useTask } from '../forms/use-task'
import { answerPress } from '../looks/answers'
import { Icon } from '../looks/icon'
import { bell, menu, moon, sun, system } from '../looks/paths'
import { saveDevicePreferences } from '../looks/preference-store'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { useLocalState } from '../people/local-state-provider'
import { translate } from '../words/language'
import { type AdminAccount, AdminAccountContext } from './admin-account'
import { adminHeading } from './admin-nav'
import { AdminSidebar } from './admin-sidebar'
import { useSidebarDrawer } from './use-sidebar-drawer'
import './admin-shell.css'

/**
 * The first part is the value saved as the preference, the second the text on the button.
 */
const LANGUAGES = [
  ['zh', '中文'],
  ['en', 'English'],
] as const

/**
 * Only the icon is visible on these buttons, so the label serves as their accessible name and
 * tooltip.
 */
const THEMES = [
  ['light', '浅色', sun],
  ['dark', '深色', moon],
  ['system', '跟随系统', system],
] as const

/**
 * A mode without an entry here, the empty one included, is shown as still being read and marked
 * `data-unknown`.
 */
const MODES: Record<string, string> = { NORMAL: '正常运行', MAINTENANCE: '维护中' }

/** The frame of every page of the admin portal. Its menu and heading come in English too, the rest only as written. */
export function AdminShell({ account, children }: { account: AdminAccount; children: ReactNode }) {
  const { pathname } = useLocation()
  const { language, preferences } = useDevicePreferences()
  // The hook's two refs end up in different places: `drawer` on the sidebar's element,
  // `menuButton` on the button in the header.
  const { drawer, openDrawer, closeDrawer, isOpen, menuButton } = useSidebarDrawer(pathname)
  // Collapsing is separate from the drawer being open. It is kept only in this component, so it is
  // lost when the shell unmounts.
  const [isCollapsed, setCollapsed] = useState(false)
  const { busy: isLeaving, error, run } = useTask()
  const { reset } = useLocalState()
  // Inside the component this name hides the imported icon `system`; `THEMES` sits at module level
  // and still refers to the icon. An error clears the mode even when an earlier answer is still in
  // `data`.
  const system = useResource(pathTo('GET /api/system/status'), { interval: 15_000 })
  // A mode that can't be confirmed is none.
  const mode: string = (!system.error && system.data?.mode) || ''
  // The status link leads to the system page only for super administrators, since that menu entry
  // is theirs alone. Others are sent to the overview.
  const isSuper = account.roles.includes('superadmin')
  // Matches the menu, where the support entry needs the operator role or super administrator. For
  // anybody else the bell leads to the overview.
  const answersSupport = isSuper || account.roles.includes('operator')

  // `isLeaving` disables the sign-out button while this runs, and `error` is shown above the page
  // content.
  const logOut = () =>
    run(async () => {
      // The order matters: if signing out throws, `reset` is not reached and the local state stays
      // as it was.
      await signOut()
      reset()
    }, '退出失败，请重试。')

  // The mark sits on the body, outside the shell's own element, so React doesn't remove it with
  // the shell. Without the cleanup it would remain on pages shown afterwards.
  useEffect(() => {
    document.body.dataset.adminConsole = 'true'
    return () => {
      // Deleting removes the attribute; assigning undefined would leave the text "undefined" in
      // it.
      delete document.body.dataset.adminConsole
    }
  }, [])

  // The context gives pages inside the shell the account through `useAdminAccount`. Keying the
  // children by path mounts a page anew when the path changes, so its state doesn't carry over,
  // while a change of the query alone keeps it. Attributes set to undefined are left out of the
  // page, and an empty string makes them present, which is how the data flags work here.
  return (
    <AdminAccountContext value={account}>
      <div className="h-admin-shell" data-collapsed={isCollapsed ? '' : undefined}>
        {isOpen && (
          <button
            type="button"
            className="h-admin-scrim ui-scrim"
            aria-label="关闭导航遮罩"
            onClick={closeDrawer}
          />
        )}
        <AdminSidebar
          ref={drawer}
          account={account}
          isOpen={isOpen}
          isCollapsed={isCollapsed}
          isLeaving={isLeaving}
          onClose={closeDrawer}
          onCollapse={() => setCollapsed(!isCollapsed)}
          onLogOut={logOut}
        />
        <div className="h-admin-desk">
          <header className="h-admin-bar">
            <button
              ref={menuButton}
              type="button"
              className="ui-icon-btn h-admin-menu"
              aria-label="打开管理导航"
              aria-expanded={isOpen}
              onClick={openDrawer}
            >
              <Icon of={menu} />
            </button>
            <h1>{translate(adminHeading(pathname))}</h1>
            <Link
              className="h-admin-status"
              to={isSuper ? '/v2/admin/system' : '/v2/admin'}
              data-maintenance={mode === 'MAINTENANCE' ? '' : undefined}
              data-unknown={mode in MODES ? undefined : ''}
            >
              <small>系统状态</small>
              <b>{MODES[mode] ?? '读取中'}</b>
            </Link>
            <div className="h-admin-switch" role="group" aria-label="语言">
              {LANGUAGES.map(([value, label]) => (
                <button
                  key={value}
                  type="button"
                  aria-pressed={value === language}
                  onClick={() => saveDevicePreferences({ language: value })}
                >
                  {label}
                </button>
              ))}
            </div>
            <div className="h-admin-switch is-theme" role="group" aria-label="外观">
              {THEMES.map(([value, label, icon]) => (
                <button
                  key={value}
                  type="button"
                  aria-pressed={value === preferences.theme}
                  aria-label={label}
                  title={label}
                  onClick={() => saveDevicePreferences({ theme: value })}
                >
                  <Icon of={icon} size={18} />
                </button>
              ))}
            </div>
            <Link
              className="ui-icon-btn"
              to={answersSupport ? '/v2/admin/support' : '/v2/admin'}
              aria-label="问题反馈"
              title="问题反馈"
            >
              <Icon of={bell} />
            </Link>
          </header>
          <main className="h-admin-page">
            {error && (
              <p ref={answerPress} className="ui-error" role="alert">
                {error}
              </p>
            )}
            <Fragment key={pathname}>{children}</Fragment>
          </main>
        </div>
      </div>
    </AdminAccountContext>
  )
}
