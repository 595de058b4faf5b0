// stays Chinese: reviewers and authors read the same words
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { RejectedSubmission } from '../../../contracts/community'
import { apiRequest, ErrorLine, Icon, icons, messageOf, orReadAgain, runCommand, TextArea } from '../../core'
import { Pager } from './pager'
import { newVerdict, ReviewerFields, type Verdict, verdictInput } from './reviewer-fields'
import { usePages, withOpen } from './use-pages'
import './moderation.css'

/**
 * Both reads answer in this shape: the list by page number, and the single submission by id, of
 * which show takes the first item.
 */
interface Page {
  items: RejectedSubmission[]
  hasMore: boolean
}

/**
 * Typed over the status union of the contract, so a status added there won't compile until it has
 * a label and a tone here. An empty tone leaves the data-tone attribute off the badge.
 */
const statuses: Record<RejectedSubmission['status'], [label: string, tone: string]> = {
  rejected: ['已拒绝', 'bad'],
  appealed: ['申诉待复核', 'info'],
  approved: ['已获准重新提交', 'good'],
  published: ['已重新提交', 'good'],
  withdrawn: ['已撤回', ''],
}

/** Notes that were kept back because of a blocked word: for their author, or for reviewers. */
export function RejectedSubmissionsPanel({ review = false }: { review?: boolean }) {
  // Ends in "&" because two callers append to it: usePages adds page=2 to read "?review=1&page=2",
  // and show adds id=. It also serves as a dependency of the effect below, so switching between
  // the two views resets what is open.
  const address = `/api/community/submissions?review=${review ? 1 : 0}&`
  // The second argument turns on polling, so the list refreshes itself for reviewers and not for
  // authors.
  const { page, number, turnTo, error, setError, load, busy, act } = usePages<Page>(address, review)
  const [open, setOpen] = useState<RejectedSubmission | null>(null)
  // Ticket of the newest read by id. A read may touch the state only while its own ticket is still
  // this number; raising it cancels whatever is under way.
  const latest = useRef(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page or view shows nothing open
  useEffect(() => {
    setOpen(null)
    // The cleanup runs before the next page or view and on unmount, so a read begun earlier can't
    // open its submission in a list it doesn't belong to.
    return () => {
      latest.current += 1
    }
  }, [address, number])

  // Reads one submission afresh and opens it; an empty answer leaves nothing open. It catches its
  // own failures and puts them where the list's errors stand, so callers may leave it unawaited.
  async function show(id: string) {
    latest.current += 1
    const mine = latest.current
    try {
      const path = `${address}id=${encodeURIComponent(id)}`
      const { items } = await apiRequest<Page>(path, undefined, { force: true })
      if (mine === latest.current) setOpen(items[0] ?? null)
    } catch (failure) {
      if (mine === latest.current) setError(messageOf(failure, '读取失败'))
    }
  }
  function view(id: string) {
    setOpen(null)
    // Still compares with the submission of this render, since setOpen takes effect later:
    // pressing the open one closes it, and raising the ticket drops a re-read that could open it
    // again.
    if (open?.id === id) latest.current += 1
    else void show(id)
  }

  // The path of the forms' commands. act lets one run at a time and reads the list again
  // afterwards. If orReadAgain rejects, closing is skipped, so the submission stays open with what
  // was typed while act shows the message. The "open!" holds because the forms exist only inside
  // details, which needs an open submission.
  const run = (command: () => Promise<unknown>) =>
    act(async () => {
      await orReadAgain(command, () => show(open!.id))
      setOpen(null)
    }, '操作失败')
  // Keyed by id: a re-read of the same submission brings a new version but keeps the typed text,
  // while another submission starts with empty forms.
  const details = open && (
    <Submission key={open.id} submission={open} review={review}>
      {review ? (
        <Review submission={open} busy={busy} run={run} />
      ) : (
        <AuthorActions submission={open} busy={busy} run={run} />
      )}
    </Submission>
  )
  // With a and b on the page and c open, this gives a, b, c, so the open form stays mounted.
  // Before the first answer the page counts as empty.
  const items = withOpen(page?.items, open)

  // The waiting line needs both page and error to be empty, and the "none" line needs a page that
  // was read, so a failed first read shows its error alone.
  return (
    <section className="refused" aria-label={review ? '拒绝投稿复核' : '我的拒绝投稿'} lang="zh-CN">
      <p>
        命中现有屏蔽词的投稿保存在此处，尚未公开。人工改判后可确认重新提交原稿；编辑原帖时，后续修改不会被旧稿覆盖。
      </p>
      <ErrorLine text={error} />
      <button type="button" className="ui-way" disabled={busy} onClick={load}>
        <Icon of={icons.refresh} className="is-s" />
        刷新投稿
      </button>
      {!page && !error && (
        <p role="status" aria-busy="true">
          正在读取投稿…
        </p>
      )}
      {page && items.length === 0 && <p>暂无拒绝投稿。</p>}
      <ul>
        {items.map(({ id, title, status, sourcePostId }) => {
          const [label, tone] = statuses[status]
          const isOpen = open?.id === id
          return (
            <li key={id} className={isOpen ? 'is-open' : undefined}>
              <div className="refused-line">
                <div>
                  <h3>{title}</h3>
                  <p>
                    <span className="ui-badge" data-tone={tone || undefined}>
                      {label}
                    </span>
                    {sourcePostId && ' · 编辑稿'}
                  </p>
                </div>
                <button
                  type="button"
                  className="ui-way refused-view"
                  aria-expanded={isOpen}
                  disabled={busy}
                  onClick={() => view(id)}
                >
                  查看投稿
                </button>
              </div>
              {isOpen && details}
            </li>
          )
        })}
      </ul>
      <Pager number={number} hasMore={page?.hasMore} busy={busy} onTurn={turnTo} />
    </section>
  )
}

function Submission({
  submission,
  review,
  children,
}: {
  submission: RejectedSubmission
  review: boolean
  children: ReactNode
}) {
  // images falls back to an empty list because it is mapped without a check; matches has no
  // fallback and is tested first.
  const { body, images = [], videoUrl, status, reviewReason, appealReason, reasonCode, matches } = submission
  // Colours the reason and picks its icon. Rejected, appealed and withdrawn all count as not good,
  // though their badges differ in tone.
  const isGood = status === 'approved' || status === 'published'
  return (
    <div className="refused-note">
      <p>{body}</p>
      {images.map((image) => (
        <a key={image} href={image} target="_blank" rel="noreferrer">
          <img src={image} alt="拒绝投稿图片" />
        </a>
      ))}
      {/* biome-ignore lint/a11y/useMediaCaption: members upload their videos without captions */}
      {videoUrl && <video src={videoUrl} controls playsInline preload="none" />}
      <p className="refused-why" data-tone={isGood ? 'good' : 'bad'}>
        <Icon of={isGood ? icons.check : icons.alert} className="is-s" />
        <span>{reviewReason}</span>
      </p>
      {appealReason && <p>申诉说明：{appealReason}</p>}
      {review && reasonCode === 'BLOCKED_TERM_MATCH' && (
        <p className="ui-soft">原始结果：词库命中；未自动赋予违规标签。人工复核另行记录。</p>
      )}
      {review && matches && <p>命中依据：{matches.map(({ word }) => word).join('、')}</p>}
      {children}
    </div>
  )
}

interface ActionProps {
  submission: RejectedSubmission
  busy: boolean
  /**
   * Returns nothing to wait for: the forms learn the course of a command through busy and through
   * the submission they are given next.
   */
  run(command: () => Promise<unknown>): void
}

/**
 * Sends the version that was on screen as expectedVersion, so that the decision is tied to the
 * state the reviewer saw.
 */
function Review({ submission: { id, version, status, hasMedia }, busy, run }: ActionProps) {
  const [verdict, setVerdict] = useState<Verdict>(newVerdict)
  const [mediaReviewed, setMediaReviewed] = useState(false)
  // Must stay below the hooks: a re-read can change the status while this component stays mounted,
  // and React needs the same hooks in each render.
  if (status !== 'rejected' && status !== 'appealed') return null
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        // An upheld verdict also spreads its rule selection into the input. Without media the
        // checkbox isn't rendered and mediaReviewed stays false.
        const input = { id, expectedVersion: version, mediaReviewed, ...verdictInput(verdict) }
        run(() => runCommand('submission.review', input))
      }}
    >
      <ReviewerFields
        verdict={verdict}
        busy={busy}
        upheld="维持拒绝"
        overturned="改判，允许重新提交原稿"
        onChange={setVerdict}
      />
      {hasMedia && (
        <label className="refused-media">
          <input
            type="checkbox"
            className="ui-check"
            checked={mediaReviewed}
            disabled={busy}
            onChange={({ target }) => setMediaReviewed(target.checked)}
          />
          已查看全部投稿媒体
        </label>
      )}
      <button type="submit" className="ui-btn is-primary" disabled={busy}>
        保存投稿复核
      </button>
    </form>
  )
}

/**
 * Rejected offers an appeal, approved offers publishing, and both, like appealed, can be
 * withdrawn. The latter two buttons have type "button", so the required appeal text doesn't hold
 * them up.
 */
function AuthorActions({ submission: { id, version, status }, busy, run }: ActionProps) {
  const [reason, setReason] = useState('')
  // Shared by all three commands; reason is an empty string when nothing was typed.
  const input = { id, expectedVersion: version, reason }
  if (status === 'published' || status === 'withdrawn') return null
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        run(() => runCommand('submission.appeal', input))
      }}
    >
      {status === 'rejected' && (
        <>
          <TextArea
            label="投稿申诉说明"
            required
            maxLength={2000}
            disabled={busy}
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
          <button type="submit" className="ui-btn is-primary" disabled={busy}>
            提交投稿申诉
          </button>
        </>
      )}
      {status === 'approved' && (
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={busy}
          onClick={() => run(() => runCommand('submission.publish', input))}
        >
          确认重新提交已复核原稿
        </button>
      )}
      <button
        type="button"
        className="ui-btn is-plain"
        disabled={busy}
        onClick={() => run(() => runCommand('submission.withdraw', input))}
      >
        撤回此投稿
      </button>
    </form>
  )
}
