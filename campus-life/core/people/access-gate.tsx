/*
 * Wraps a page and decides from accessOf and the address what stands there: a loading or error
 * frame, the page itself, or a request to get certified in its place. While no workspace has been
 * read, routes that isEarlyRoute lets through go by what pendingAccess says. A restricted account
 * also gets a banner above either outcome. Apart from that, a window event opens a prompt over the
 * page, and useCertificationPrompt remembers which control to focus once it closes.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { Link, useLocation } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import type { HomeAccess } from '../data/home-access'
import { TrappedModal } from '../layers/modal'
import { useOpenedAt } from '../layers/use-opened-at'
import { Icon } from '../looks/icon'
import { cap, next } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { EntryFrame } from '../start/entry-frame'
import { translate } from '../words/language'
import { accessOf, isBrowseOnlyRoute, isEarlyRoute } from './access'
import './access-gate.css'

/** Stands round every student page and says what an account that is not certified yet can do. */
export function AccessGate({
  workspace,
  error,
  onRefresh,
  pendingAccess,
  children,
}: {
  workspace?: WorkspaceSnapshot | null
  error: string
  onRefresh: () => void
  pendingAccess?: HomeAccess | null
  children: ReactNode
}) {
  useUiLanguage()
  const { pathname, search } = useLocation()
  // The empty object matters: a workspace without capabilities still decides, and counts as
  // unrestricted. Only null, for a workspace that has not been read, lets pendingAccess settle the
  // restriction.
  const { restricted, status, guest } = accessOf(
    workspace ? (workspace.capabilities ?? {}) : null,
    pendingAccess,
  )
  const isPending = status === 'pending'
  const prompt = useCertificationPrompt(pathname + search)

  // An error is shown only while there is no workspace; once one has been read, a failed refresh
  // leaves the page standing.
  if (!workspace && !isEarlyRoute(pathname, search, pendingAccess)) {
    return <EntryFrame embedded error={error} onRetry={onRefresh} />
  }
  return (
    <>
      {restricted && (
        <aside className="access-banner ui-banner">
          <Icon of={cap} size={20} />
          <span>
            <b>{translate(isPending ? '校友认证审核中' : guest ? '游客浏览模式' : '校友浏览模式')}</b>
            {translate('你可以浏览校园公开内容；认证通过后开放评论、点赞等完整功能。')}
          </span>
          <CertificationLinks guest={guest} isPending={isPending} />
        </aside>
      )}
      {restricted && !isBrowseOnlyRoute(pathname, search) ? (
        <section className="access-page ui-page">
          <h1 className="ui-title">{translate('认证后，开启更多校园连接')}</h1>
          <p className="ui-soft">
            {translate(
              guest
                ? '使用本人学校邮箱验证学生身份，或提交校友认证后参与校园互动。'
                : '上传毕业证明，审核通过后即可发帖、评论、点赞、收藏、组队、预约和私信。',
            )}
          </p>
          <CertificationLinks guest={guest} isPending={isPending} filled />
          <Link className="ui-way" to="/v2/activities?section=community">
            {translate('先看看校园社区')}
            <Icon of={next} />
          </Link>
        </section>
      ) : (
        children
      )}
      {prompt.isOpen && (
        <TrappedModal title={guest ? '完成身份认证' : '完成校友认证'} onClose={prompt.close}>
          <div className="ui-sheet-body access-prompt">
            <p>
              {translate(
                guest
                  ? '评论、点赞等互动需完成学生或校友认证，你仍可以浏览公开内容。'
                  : '评论、点赞及其他互动需要先通过校友认证。你仍可以继续浏览公开内容。',
              )}
            </p>
            <CertificationLinks guest={guest} isPending={isPending} filled />
            <button type="button" className="ui-btn is-wide" onClick={prompt.close}>
              {translate('继续浏览')}
            </button>
          </div>
        </TrappedModal>
      )}
    </>
  )
}

function CertificationLinks({
  guest,
  isPending,
  filled = false,
}: {
  guest: boolean
  isPending: boolean
  /** Buttons instead of words. */
  filled?: boolean
}) {
  // Exactly one filled button is primary. A guest gets it on the student link and a plain button
  // for alumni; for anybody else the alumni link stands alone and look(!guest) makes it primary.
  const look = (isFirst: boolean) => (filled ? `ui-btn${isFirst ? ' is-primary' : ''}` : 'ui-way')
  return (
    <div className="access-actions">
      {guest && (
        <Link className={look(true)} to="/v2/login" state={{ returnTo: '/v2' }}>
          {translate('验证学生身份')}
        </Link>
      )}
      <Link className={look(!guest)} to="/v2/alumni?view=manage">
        {translate(isPending ? '查看认证进度' : '前往校友认证')}
      </Link>
    </div>
  )
}

const PRESSABLE = 'button, [role="button"], [role="checkbox"]'

/** Opens when the backend refused something, and gives the focus back to what was pressed. */
function useCertificationPrompt(address: string) {
  const [isOpen, setOpenedAt] = useOpenedAt(address)
  const pressed = useRef<string | null>(null)
  const returnTo = useRef<string | null>(null)

  useEffect(() => {
    function notePress({ target }: Event) {
      const control = target instanceof Element ? target.closest(PRESSABLE) : null
      // The label is kept, not the element. A press outside a control, or on one without
      // aria-label, resets it to null, so an older press is never taken for the latest.
      pressed.current = control?.getAttribute('aria-label') ?? null
    }
    function open() {
      // Read at the moment of opening, since clicks inside the prompt go through notePress as well
      // and overwrite pressed. Without a label from the press, the focused element's label is the
      // fallback.
      returnTo.current = pressed.current || (document.activeElement?.getAttribute('aria-label') ?? null)
      setOpenedAt(address)
    }
    // Listens in the capture phase, so the press is noted before the control's own handler runs,
    // and also when that handler stops the event from bubbling.
    document.addEventListener('click', notePress, true)
    window.addEventListener('quelmaris:alumni-certification-required', open)
    return () => {
      document.removeEventListener('click', notePress, true)
      window.removeEventListener('quelmaris:alumni-certification-required', open)
    }
  }, [address, setOpenedAt])

  useEffect(() => {
    const label = returnTo.current
    if (isOpen || !label) return
    // Cleared before the search, so one opening gives the focus back at most once. On the first
    // render there is no label and the effect ends above.
    returnTo.current = null
    const controls = [...document.querySelectorAll<HTMLElement>(PRESSABLE)]
    controls.find((control) => control.getAttribute('aria-label') === label)?.focus()
  }, [isOpen])

  return { isOpen, close: () => setOpenedAt(null) }
}
