/*
 * Lists the sources of an answer as numbered cards inside a details element. Each source is joined
 * by its id with an entity of the workspace, if there is one, which decides the card's label, its
 * target and whether a place is shown. The cards' ids are built from the answer and the number, so
 * that a citation in the text can find its card. If a source is a timetable, the remaining courses
 * follow below the cards, read from the current workspace rather than from the answer.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import type { AnswerSource } from '../../../../contracts/assistant'
import type { WorkspaceSnapshot } from '../../../../contracts/workspace'
import {
  Icon,
  icons,
  OutwardLink,
  splitTodayAgenda,
  timeOfDay,
  translate,
  useUiLanguage,
} from '../../../core'
import { safeAnswerLink } from './inline'
import { cardId, numberOf } from './numbers'

interface Props {
  sources: AnswerSource[]
  answerId: string
  workspace: WorkspaceSnapshot | null
}

/**
 * Kinds without an entry here are labelled by their address: '官方资料' for https:, otherwise '平台资料'.
 */
const kindLabels: Record<string, string> = {
  organization: '社团资料',
  activity: '校园活动',
  timetable: '我的课表',
}

/** What an answer was drawn from; closed at first. */
export function AnswerSources({ sources, answerId, workspace }: Props) {
  useUiLanguage()
  if (sources.length === 0) return null
  // Undefined for a source without an id, without a workspace, or when the workspace doesn't hold
  // the entity; the card then rests on the source's own fields.
  const entityOf = ({ id }: AnswerSource) =>
    id ? workspace?.entities?.find((one) => one.id === id) : undefined
  return (
    <details className="ai-sources ui-more">
      <summary>
        <span>
          <b>{translate('参考来源')}</b> {sources.length}
        </span>
      </summary>
      <div>
        {sources.map((source, place) => {
          const number = numberOf(source, place)
          const entity = entityOf(source)
          const isActivity = entity?.kind === 'activity'
          const isOfficial = source.source.startsWith('https:')
          // Only a string location is drawn; anything else counts as none.
          const location = isActivity && typeof entity.data.location === 'string' ? entity.data.location : ''
          return (
            <SourceCard
              key={place}
              id={cardId(answerId, number)}
              target={
                isActivity ? `/v2/activities/${encodeURIComponent(entity.id)}` : safeAnswerLink(source.source)
              }
              number={number}
              label={kindLabels[entity?.kind ?? ''] ?? (isOfficial ? '官方资料' : '平台资料')}
            >
              <b>{source.title}</b>
              {location && (
                <small>
                  <Icon of={icons.pin} size={13} />
                  {location}
                </small>
              )}
            </SourceCard>
          )
        })}
        {sources.some((source) => entityOf(source)?.kind === 'timetable') && (
          <RemainingCourses workspace={workspace} />
        )}
      </div>
    </details>
  )
}

function SourceCard({
  id,
  target,
  number,
  label,
  children,
}: {
  id: string
  target: string | undefined
  number: number
  label: string
  children: ReactNode
}) {
  const isInside = target?.startsWith('/')
  const content = (
    <>
      <span>
        <i>{number}</i>
        {translate(label)}
        <Icon of={isInside ? icons.next : icons.external} size={14} />
      </span>
      {children}
    </>
  )
  // No target passed the link check, so the card leads nowhere. tabIndex -1 still lets focus()
  // reach it when a citation is pressed; links can take focus by themselves.
  if (!target) {
    return (
      <div className="ai-source" id={id} tabIndex={-1}>
        {content}
      </div>
    )
  }
  return isInside ? (
    <Link className="ai-source" id={id} to={target}>
      {content}
    </Link>
  ) : (
    <OutwardLink className="ai-source" id={id} to={target}>
      {content}
    </OutwardLink>
  )
}

function RemainingCourses({ workspace }: Pick<Props, 'workspace'>) {
  // Three at most; an empty result gets its own sentence below.
  const courses = splitTodayAgenda(workspace).remainingCourses.slice(0, 3)
  return (
    <section className="ai-today">
      <h3>
        <Icon of={icons.calendar} size={18} />
        {translate('接下来的已选课程')}
        <small>{translate('实时课表')}</small>
      </h3>
      {courses.map(({ id, path, startAt, title, location }) => (
        <Link key={id} to={path}>
          <time>{timeOfDay(startAt ?? '')}</time>
          <span className="ui-clip">{title}</span>
          <small>{translate(location)}</small>
        </Link>
      ))}
      {courses.length === 0 && <p>{translate('今天已无待上课程，可到完整课表查看其他日期。')}</p>}
    </section>
  )
}
