/*
 * Draws the menu, the bar, the messages and the dialog around the tab that the address picks
 * through `tabsFor`. Tabs get the workspace and the ways to run commands, open forms and reload
 * from `ConsoleContext`, and the busy state from `BusyContext`. What a command reports comes back
 * as `done` or `refusal` and is shown above the tab; a form that a tab opens comes back as
 * `dialog.form` and is shown in a modal. The hooks for commands and forms work with the same
 * deferred workspace and the id of the open tab.
 */
import { memo, useDeferredValue, useLayoutEffect, useMemo, useRef } from 'react'
import { Link, useLocation } from 'react-router'
import { BRAND_ICON_URL } from '../../../contracts/pictures'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  Banner,
  Icon,
  icons,
  Modal,
  PageHeader,
  RouteBoundary,
  signOut,
  useMainFocus,
  useScrollRestoration,
  useTask,
  useWantedLocation,
} from '../../core'
import { ConsoleFormRunner } from '../forms/form-runner'
import { BusyContext, ConsoleContext } from './console'
import { groupsOf } from './groups'
import { tabsFor } from './tabs'
import { useConsoleActions } from './use-console-actions'
import { useConsoleForm } from './use-console-form'
import { namesOf, ownName, roleLabels, statusLabel } from './words'
import './console.css'

interface Props {
  workspace: WorkspaceSnapshot
  /**
   * Shown above the tab, while the workspace in hand stays on screen.
   */
  loadError: string
  loadConsoleWorkspace(force?: boolean): Promise<void>
}

/** The menu, the bar and what was last said around one tab, and the form that a tab has opened. */
export function ConsoleFrame({ workspace: latest, loadError, loadConsoleWorkspace }: Props) {
  // Long lists take their time to draw; presses don't wait for them.
  const workspace = useDeferredValue(latest)
  const { pathname } = useLocation()
  const wanted = useWantedLocation()
  // For an address that no tab has, `id` is still what the path says: no menu entry is current,
  // the title falls back to the general one and `Body` draws nothing.
  const { id, listed, title, Body } = tabsFor(workspace, pathname)
  const actions = useConsoleActions(workspace, loadConsoleWorkspace, id)
  const { busy, done, refusal, runConsoleAction } = actions
  // Needs `actions`, so it comes after them. `openConsoleForm` is taken out for the tabs; the rest
  // serves the dialog drawn below.
  const { openConsoleForm, ...dialog } = useConsoleForm(workspace, actions, loadConsoleWorkspace, id)
  // A task of its own, so that signing out disables just its own button and reports its error
  // beside the others.
  const leaving = useTask()
  const { account } = workspace
  // An account without a status counts as active. Any other status is added behind the roles in
  // the page's description.
  const { status = 'active', roles } = account
  useScrollRestoration(account.id)
  useMainFocus(pathname)

  // On phones the menu is a row that is longer than the page is wide.
  const menu = useRef<HTMLElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab is another entry
  useLayoutEffect(() => {
    // Puts the current entry in the middle before the browser paints. An entry 80 wide at 500 in a
    // menu 300 wide gives 500 - (300 - 80) / 2 = 390; a result below zero is taken as 0 by the
    // browser. Without a current entry the menu stays where it was.
    const entry = menu.current?.querySelector<HTMLElement>('[aria-current]')
    if (entry)
      menu.current!.scrollLeft = entry.offsetLeft - (menu.current!.clientWidth - entry.offsetWidth) / 2
  }, [id])

  // A new object here would redraw whatever reads the context, even for a new message or a change
  // in the dialog. This holds only as long as the three functions keep their identity between
  // draws. Within this component the name hides the browser's own `console`.
  const console = useMemo(
    () => ({
      workspace,
      groups: groupsOf(workspace),
      consolePersonName: namesOf(workspace),
      runConsoleAction,
      openConsoleForm,
      loadConsoleWorkspace,
    }),
    [workspace, runConsoleAction, openConsoleForm, loadConsoleWorkspace],
  )
  /** Back would stand still where both halves of a double press were kept. */
  const wayTo = (path: string) => ({ to: path, replace: path === wanted.pathname })
  // The three come from separate sources and can be shown together; empty ones drop out.
  const failures = [leaving.error, refusal, loadError].filter(Boolean)

  // The tab's body has `id` as its key, so state held in one tab isn't carried into the next. The
  // dialog stands beside the tab and not within it, so drawing the form anew leaves the tab alone.
  return (
    <div className="console">
      <aside className="console-side ui-side">
        <Link className="console-brand" {...wayTo('/workspace')}>
          <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
          <span>
            <b>澜汀舍</b>
            <small>KOLU CAMPUS</small>
          </span>
        </Link>
        <p className="console-group" id="console-group">
          校园与我
        </p>
        <nav ref={menu} aria-labelledby="console-group">
          {listed.map((tab) => (
            <Link
              key={tab.id}
              {...wayTo(`/workspace/${tab.id}`)}
              aria-current={tab.id === id ? 'page' : undefined}
            >
              <Icon of={tab.icon} />
              <span>{tab.title}</span>
            </Link>
          ))}
        </nav>
        <p className="console-note">
          <b>本地服务已连接</b>
          <small>账号隔离 · 数据持久保存</small>
        </p>
      </aside>
      <div className="console-desk">
        <header className="console-bar">
          <p>
            KOLU / <b>{title}</b>
          </p>
          <span>{console.groups.isStudent ? ownName(workspace) : account.name}</span>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label="刷新数据"
            title="刷新数据"
            onClick={() => loadConsoleWorkspace(true)}
          >
            <Icon of={icons.refresh} />
          </button>
          <button
            type="button"
            className="ui-btn is-small is-plain"
            disabled={leaving.busy}
            onClick={() => leaving.run(signOut, '退出失败，请重试。')}
          >
            退出
          </button>
        </header>
        <main className="console-page">
          <PageHeader
            eyebrow="KOLU CAMPUS"
            title={title}
            description={
              (roleLabels(roles) || '尚未授予校园身份') +
              (status === 'active' ? '' : ` · ${statusLabel(status)}`)
            }
          />
          {(failures.length > 0 || done) && (
            <div className="console-said">
              {failures.map((failure) => (
                <Banner key={failure} text={failure} tone="bad" />
              ))}
              <Banner text={done} tone="good" />
            </div>
          )}
          <ConsoleContext value={console}>
            <BusyContext value={busy}>
              <RouteBoundary>
                <TabBody key={id} Body={Body} />
              </RouteBoundary>
            </BusyContext>
          </ConsoleContext>
        </main>
      </div>
      {dialog.form && (
        <Modal title={dialog.form.title} className="console-form" onClose={dialog.askToClose}>
          <ConsoleFormRunner
            form={dialog.form}
            busy={dialog.busy}
            error={dialog.error}
            onType={dialog.noteTyping}
            onSubmit={dialog.submit}
          />
        </Modal>
      )}
    </div>
  )
}

/** Drawn anew for another workspace only, not for every word that is said above it. */
const TabBody = memo(({ Body }: { Body: ReturnType<typeof tabsFor>['Body'] }) => <Body />)
