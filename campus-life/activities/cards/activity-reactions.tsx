/*
 * Draws the like and save buttons of one activity, for students only, over either of two stores.
 * With a workspace, a press sends a mutation, and whether a button is on is read from the
 * relations in the workspace data. Without one, a press rewrites the local state through
 * toggleLocalActivityMark. The hook puts both behind one shape, so the component draws and handles
 * a press the same way for either store.
 */
import {
  type ActivityRecord,
  icons,
  type LiveWorkspace,
  translate,
  translateTemplate,
  useLocalState,
  useUiLanguage,
} from '../../core'
import { ContinuityIcon } from '../continuity-icon'
import { type MarkList, toggleLocalActivityMark } from './local-marks'

const STORAGE_FAILED = '本机保存失败，请检查浏览器存储空间。'

const kinds = { likedActivities: 'like', savedActivities: 'save' } as const

/** What the account has marked: by the workspace, or by this browser for a screen without one. */
function useActivityMarks(id: string, live: LiveWorkspace | undefined) {
  // Called ahead of the branch on live, so the order of hooks holds if a workspace comes or goes
  // between renders.
  const { state, setState, persistenceError } = useLocalState()
  if (live) {
    const { data, busy, error, mutate } = live
    // Missing data or relations count as unmarked.
    const has = (list: MarkList) =>
      !!data?.relations?.some((one) => one.kind === kinds[list] && one.entityId === id)
    return {
      isStudent: !!data?.account.roles.includes('student'),
      busy,
      has,
      // Sends the wanted state, not a flip: pressing twice before the data changes asks for the
      // same thing twice.
      toggle: (list: MarkList) => void mutate('relation.set', { id, kind: kinds[list], enabled: !has(list) }),
      note: error || '点赞与收藏保存到澜汀舍后台，不影响参与标记。',
    }
  }
  const has = (list: MarkList) => !!state[list]?.includes(id)
  return {
    isStudent: state.role === 'student',
    busy: false,
    has,
    // The wanted state is worked out from the state given to the updater, not from the one last
    // rendered.
    toggle: (list: MarkList) =>
      setState((current) => toggleLocalActivityMark(current, id, list, !(current[list] ?? []).includes(id))),
    note: persistenceError ? STORAGE_FAILED : '点赞与收藏保存在本机，不影响参与标记。',
  }
}

/** Likes and saves of one activity. They show what the backend holds, so a press is seen once it has been read back. */
export function ActivityReactions({
  item,
  compact = false,
  only,
  live,
  showNote = true,
}: {
  item: ActivityRecord
  /** On a card: signs without words. */
  compact?: boolean
  only?: MarkList
  live?: LiveWorkspace
  showNote?: boolean
}) {
  useUiLanguage()
  const { isStudent, busy, has, toggle, note } = useActivityMarks(item.id, live)
  if (!isStudent) return null

  const button = (list: MarkList) => {
    const on = has(list)
    const isLike = list === 'likedActivities'
    // The spoken word names what a press does, the label below what holds now: a liked activity is
    // read out as 取消点赞 and shows 已点赞.
    const word = isLike ? (on ? '取消点赞' : '点赞') : on ? '取消收藏' : '收藏'
    const label = isLike ? (on ? '已点赞' : '点赞') : on ? '已收藏' : '收藏'
    const marked = isLike ? 'is-liked' : 'is-saved'
    return (
      <button
        type="button"
        className={on ? marked : undefined}
        aria-pressed={on}
        aria-busy={busy || undefined}
        aria-label={translateTemplate`${translate(word)}活动：${item.title}`}
        title={isLike ? translate('点赞标记仅反映本人状态') : undefined}
        disabled={busy || item.local.status === 'draft'}
        onClick={() => toggle(list)}
      >
        <ContinuityIcon icon={isLike ? icons.heart : icons.bookmark} active={on} size={compact ? 16 : 18} />
        {compact ? isLike && <span>{on ? 1 : 0}</span> : translate(label)}
      </button>
    )
  }

  return (
    <>
      <div className={compact ? 'activity-discovery-reactions' : 'activity-detail-reactions'}>
        {only !== 'savedActivities' && button('likedActivities')}
        {only !== 'likedActivities' && button('savedActivities')}
      </div>
      {!compact && showNote && <small className="ui-small ui-soft">{translate(note)}</small>}
    </>
  )
}
