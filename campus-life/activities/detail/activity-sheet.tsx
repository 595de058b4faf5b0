/*
 * Lays out one activity or piece of news in a detail sheet. The sheet works out from the workspace
 * data what this reader gets: facts and the map need an event, the participation button needs an
 * event and a student, and management needs the owner. Presses on these two go through mutate, and
 * no copy of their outcome is kept here: the buttons change when the item or the relations they
 * are drawn from do.
 */
import { type ReactNode, type SyntheticEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { formatEventTimeRange, NoteDetailSheet, NotePhoto } from '../../community'
import {
  type ActivityRecord,
  Avatar,
  CampusLocationLink,
  ErrorLine,
  Icon,
  icons,
  isActivityExpired,
  isNewsOrInformation,
  type LiveWorkspace,
  translate,
  translateTemplate,
  useDevicePreferences,
} from '../../core'
import { ActivityReactions } from '../cards/activity-reactions'
import { isClubMember } from '../featured/use-discover'
import { ActivityFilesPanel } from '../files/activity-files-panel'
import { ActivityBodySection } from './activity-body'
import { ActivityCampusMapPanel } from './campus-map-panel'

/**
 * Item is what is shown; live brings the account's data and the mutate function that the buttons
 * call.
 */
interface Props {
  item: ActivityRecord
  live: LiveWorkspace
}

/** One activity, or one piece of news, to read and to act upon. */
export function ActivitySheet({ item, live, onClose }: Props & { onClose(): void }) {
  const { id, title, host, category, tags, subtitle, image, isDefaultCover, location, local } = item
  const { data, error } = live
  // Needs data to be there, as destructuring undefined would throw. ActivityPage looks the item up
  // in records read from this same data before it draws the sheet.
  const { account, relations, entities } = data!
  const isEvent = !isNewsOrInformation(item)
  const isStudent = account.roles.includes('student')
  // Without relations the reader counts as not taking part.
  const participates = !!relations?.some((one) => one.kind === 'participate' && one.entityId === id)
  // Brings the version and the deferred flag for the body section. If no entity has this id, the
  // version is 0 and the text is taken from the item.
  const entity = entities?.find((one) => one.id === id)
  // Used only for a default cover, as its alternative text and its caption; other pictures are
  // described by the title.
  const cover = isEvent ? '活动主题文字封面' : '内容主题文字封面'

  return (
    <NoteDetailSheet
      className="activity-detail"
      transitionKey={`activity:${id}`}
      title={title}
      onClose={onClose}
      identity={
        <div className="activity-who">
          <Avatar name={host || title} />
          <span className="ui-grow">
            <b className="ui-clip">{host}</b>
            <small>{`${translate(isEvent ? '主办方' : '发布方')} · ${translate(category)}`}</small>
          </span>
        </div>
      }
      media={
        <div className={isDefaultCover ? 'activity-photo is-generated' : 'activity-photo'}>
          <NotePhoto
            key={id}
            src={image}
            alt={isDefaultCover ? translate(cover) : translateTemplate`${title}封面`}
            caption={isDefaultCover ? translate(cover) : undefined}
          />
        </div>
      }
      actions={
        <>
          <ErrorLine text={error} />
          <ActivityReactions live={live} item={item} showNote={false} />
          {isStudent && isEvent && <Participation item={item} live={live} on={participates} />}
        </>
      }
    >
      {subtitle && <p className="ui-small ui-soft">{translate(subtitle)}</p>}
      <ul className="activity-labels" aria-label={translate('活动标签')}>
        {[...new Set([category, ...tags])].map((label) => (
          <li key={label}>{label}</li>
        ))}
      </ul>
      {isEvent && <Facts item={item} />}
      <ActivityBodySection
        key={account.id + id}
        id={id}
        accountId={account.id}
        version={entity?.version ?? 0}
        deferred={entity?.data.detailDeferred === true}
        description={item.description}
        originalBody={item.mailOriginalBody}
        information={!isEvent}
        conditions={local.conditions}
      />
      {local.mailSourceId && <ActivityFilesPanel activityId={id} />}
      {isStudent && isEvent && (
        <p className="activity-mark-note" role="status">
          {translate(participates ? '已保存参与标记。' : '标记不占用活动名额。')}
        </p>
      )}
      {isEvent && location && (
        <Fold key={id} title="校园位置">
          <ActivityCampusMapPanel location={location} />
        </Fold>
      )}
      {local.ownerId === account.id && <Management item={item} live={live} />}
    </NoteDetailSheet>
  )
}

function Participation({ item, live, on }: Props & { on: boolean }) {
  const { busy, mutate } = live
  // Being closed bars only a new mark. For an expired activity, on = false disables the button,
  // while on = true makes !on && isClosed false, so the mark can still be taken back.
  const isClosed = item.local.status === 'draft' || isActivityExpired(item)
  return (
    <button
      type="button"
      className={on ? 'ui-btn' : 'ui-btn is-primary'}
      aria-pressed={on}
      disabled={busy || (!on && isClosed)}
      onClick={() => void mutate('relation.set', { id: item.id, kind: 'participate', enabled: !on })}
    >
      {translate(on ? '取消参与标记' : '标记参与')}
    </button>
  )
}

function Facts({ item: { startAt, location, capacity, local } }: { item: ActivityRecord }) {
  const { endAt, mailSourceId } = local
  // Keeps an empty list from being drawn. Only a null capacity counts as absent: 0 passes this
  // check and gets a row that says 未提供 for an activity from mail or 未限定 for others, while 30 reads
  // as 30 人.
  if (!startAt && !endAt && !location && capacity === null) return null
  return (
    <dl className="activity-facts">
      {(startAt || endAt) && (
        <div>
          <dt>
            <Icon of={icons.calendar} size={18} />
            {translate('时间')}
          </dt>
          <dd className="ui-num">{formatEventTimeRange(startAt, endAt)}</dd>
        </div>
      )}
      {location && (
        <div>
          <dt>
            <Icon of={icons.pin} size={18} />
            {translate('地点')}
          </dt>
          <dd>
            {location}
            <CampusLocationLink place={location} />
          </dd>
        </div>
      )}
      {capacity !== null && (
        <div>
          <dt>
            <Icon of={icons.users} size={18} />
            {translate('人数上限')}
          </dt>
          <dd className="ui-num">
            {capacity ? translateTemplate`${capacity} 人` : translate(mailSourceId ? '未提供' : '未限定')}
          </dd>
        </div>
      )}
    </dl>
  )
}

/** What it holds is there only while it is looked at: the map costs much. Opened at the window's edge, it comes in. */
function Fold({ title, children }: { title: string; children: ReactNode }) {
  const { reducedMotion } = useDevicePreferences()
  // Starts closed. The map's fold is keyed by activity id, so going on to another activity closes
  // it again.
  const [open, setOpen] = useState(false)
  // The browser has already opened or closed the element when this runs; the state follows it and
  // doesn't steer it.
  function toggle({ currentTarget: fold }: SyntheticEvent<HTMLDetailsElement>) {
    // The children have to be in the document before the next line. With an ordinary state update
    // the scroll would measure the fold without its content and could stop short of it.
    flushSync(() => setOpen(fold.open))
    // With "nearest" a fold that is already in full view doesn't move. Closing doesn't scroll.
    if (fold.open) fold.scrollIntoView({ block: 'nearest', behavior: reducedMotion ? 'instant' : 'smooth' })
  }
  return (
    <details className="activity-place ui-more" onToggle={toggle}>
      <summary>{translate(title)}</summary>
      {open && children}
    </details>
  )
}

/**
 * Drawn for the owner only. A draft can be put on show only by a club member, whereas an activity
 * in another state can be switched without that.
 */
function Management({ item: { id, local }, live: { data, mutate } }: Props) {
  // Whatever isn't published counts as not shown: the button then reads 重新展示 and sends publish as
  // true. For a published one it reads 结束展示 and sends false.
  const isShown = local.status === 'published'
  return (
    <Fold title="管理活动">
      <div className="activity-manage">
        <p>{translate('我主办的活动')}</p>
        <button
          type="button"
          className="ui-btn"
          disabled={local.status === 'draft' && !isClubMember(data)}
          onClick={() => void mutate('activity.visibility', { id, publish: !isShown })}
        >
          {translate(isShown ? '结束展示' : '重新展示')}
        </button>
      </div>
    </Fold>
  )
}
