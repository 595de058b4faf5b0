// stays Chinese: staff know the console by these words
import type { Ref } from 'react'
import { Link, NavLink } from 'react-router'
import { BRAND_ICON_URL } from '../../../contracts/pictures'
import { Icon } from '../looks/icon'
import { close, exit, fold } from '../looks/paths'
import { translate } from '../words/language'
import type { AdminAccount } from './admin-account'
import { adminRoleLine, visibleAdminNav } from './admin-nav'

/**
 * Draws the sidebar from its props alone: whether it is open, collapsed or signing out is decided
 * in `AdminShell`, and the buttons only call back. Which entries appear follows from the account's
 * roles.
 */
export function AdminSidebar({
  ref,
  account,
  isOpen,
  isCollapsed,
  isLeaving,
  onClose,
  onCollapse,
  onLogOut,
}: {
  /**
   * Goes on the `aside`, so that the shell's drawer hook can reach the element.
   */
  ref: Ref<HTMLElement>
  account: AdminAccount
  /** As a drawer over the page. */
  isOpen: boolean
  /**
   * Adds tooltips to the entries and switches the wording of the collapse button.
   */
  isCollapsed: boolean
  /**
   * Disables the sign-out button, so a second press can't start another sign-out.
   */
  isLeaving: boolean
  onClose: () => void
  onCollapse: () => void
  onLogOut: () => void
}) {
  // Only an open drawer is announced as a modal dialog; otherwise spreading `false` adds no
  // attributes. `end` is passed on so that the overview entry isn't marked active on every page
  // below its path. The avatar takes the first code point of the name, so a character made of two
  // UTF-16 units isn't cut in half, and an empty name falls back to a fixed character.
  return (
    <aside
      ref={ref}
      className={`h-admin-side ui-side${isOpen ? ' is-open' : ''}`}
      aria-label="管理主导航"
      {...(isOpen && { role: 'dialog', 'aria-modal': true })}
    >
      <button type="button" className="ui-icon-btn h-admin-close" aria-label="关闭导航" onClick={onClose}>
        <Icon of={close} />
      </button>
      <Link className="h-admin-brand" to="/v2/admin">
        <img src={BRAND_ICON_URL} width={32} height={32} alt="" />
        <b>澜汀舍</b>
      </Link>
      <p className="h-admin-space">
        <span>管理空间</span>
        <span className="ui-badge">管理员</span>
      </p>
      <nav>
        {visibleAdminNav(account.roles).map(({ path, label, icon, end }) => (
          <NavLink
            key={path}
            to={path}
            end={end}
            aria-label={translate(label)}
            title={isCollapsed ? translate(label) : undefined}
          >
            <Icon of={icon} size={19} />
            <span>{translate(label)}</span>
          </NavLink>
        ))}
      </nav>
      <div className="h-admin-account">
        <span className="ui-avatar is-m" data-tone="2" aria-hidden="true">
          {[...account.name][0] ?? '管'}
        </span>
        <p>
          <Link to="/v2/admin/settings" title="账号设置">
            {account.name}
          </Link>
          <small>{adminRoleLine(account.roles)}</small>
        </p>
        <button
          type="button"
          className="ui-icon-btn"
          aria-label="退出登录"
          title="退出登录"
          disabled={isLeaving}
          onClick={onLogOut}
        >
          <Icon of={exit} />
        </button>
      </div>
      <button
        type="button"
        className="h-admin-collapse"
        aria-label={isCollapsed ? '展开侧栏' : '收起侧栏'}
        title={isCollapsed ? '展开侧栏' : '收起侧栏'}
        onClick={onCollapse}
      >
        <Icon of={fold} size={19} />
      </button>
    </aside>
  )
}
