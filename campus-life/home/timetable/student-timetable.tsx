/*
 * Puts the student's timetable on the page, with its heading, notices, calendar, lesson details
 * and photo import. Lessons come from the workspace, unless a sample is held in state; the sample
 * then takes their place on screen and is never written. Selection is kept as an id and looked up
 * in the current lessons at each render, so open details follow refreshed data. The import reports
 * back through two callbacks that switch between sample and stored lessons.
 */
import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  Banner,
  dateLocale,
  Icon,
  icons,
  type Lesson,
  OutcomeLine,
  ownEntity,
  shanghaiDateKey,
  teachingWeekOf,
  translate,
  translateTemplate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { LessonDetails } from './lesson-details'
import { PhotoImport } from './photo-import'
import { TimetableBoard } from './timetable-board'
import { useTimetableImport } from './use-timetable-import'
import './timetable.css'

export interface TimetableData extends Record<string, unknown> {
  /**
   * Ids must be unique, as selecting and correcting a lesson both find it by id.
   */
  lessons: Lesson[]
  /** Of the photo it was read from. */
  fileName?: string
  /**
   * Chooses the advice above the correction form: with 'mis' it warns that the next school sync
   * overrides manual changes.
   */
  source: 'photo' | 'mis'
}

interface Props {
  /** Keeps the ids of two boards on one page apart. */
  idPrefix?: string
  /** The page has a title of its own. */
  embedded?: boolean
  /**
   * Read on mount only, like `origin`; a later change of the prop selects nothing.
   */
  initialLessonId?: string
  /** Nothing but the details of one lesson. */
  detailOnly?: boolean
  /**
   * Called after a successful correction too, not just when the drawer is closed by hand.
   */
  onCloseDetails?: () => void
  /** Where the details grow from. */
  origin?: DOMRect | null
  /** Stands in until the workspace has been read. */
  initialWorkspace?: WorkspaceSnapshot
}

/** The student's own lessons. */
export function StudentTimetable({
  idPrefix = 'timetable',
  embedded = false,
  initialLessonId,
  detailOnly = false,
  onCloseDetails,
  origin: initialOrigin,
  initialWorkspace,
}: Props) {
  useUiLanguage()
  useWithoutStudyParameter()
  const live = useWorkspace()
  const data = live.data ?? initialWorkspace
  // Undefined means that there is no timetable yet, which is not the same as one with no lessons:
  // heading, footnote and import dialog depend on the difference.
  const table = ownEntity(data, 'timetable') as WorkspaceEntity<TimetableData> | undefined
  const [selected, setSelected] = useState(initialLessonId)
  const [origin, setOrigin] = useState(initialOrigin)
  const [status, setStatus] = useState('')
  const [sample, setSample] = useState<Lesson[] | null>(null)

  const importing = useTimetableImport({
    refresh: live.refresh,
    accountId: data?.account.id ?? '',
    table,
    // The selection is dropped because its id belongs to the list that is being replaced.
    onSample(lessons) {
      setSample(lessons)
      setSelected(undefined)
      setStatus('正在查看示例课表，未读取照片，也未写入你的个人课表。')
    },
    // Without clearing the sample, it would go on covering the timetable just imported.
    onImported() {
      setSample(null)
      setSelected(undefined)
      setStatus('课表已导入。请核对课程及周次，必要时点击课程修正。')
    },
  })

  // Only null gives way here, so even an empty sample hides the stored lessons.
  const lessons = sample ?? table?.data.lessons ?? []
  // An id that matches nothing leaves the details closed.
  const lesson = lessons.find(({ id }) => id === selected)
  // `from` is null when no lesson button was clicked, as from the review note.
  function select(id: string, from: typeof origin) {
    setStatus('')
    setOrigin(from)
    setSelected(id)
  }
  function closeDetails() {
    setSelected(undefined)
    onCloseDetails?.()
  }
  const details = lesson && (
    <LessonDetails
      lesson={lesson}
      source={sample ? 'sample' : (table?.data.source ?? 'photo')}
      origin={origin}
      onClose={closeDetails}
      onSaved={() => {
        closeDetails()
        setStatus('课程信息已更新。')
      }}
    />
  )
  // Stands below the hooks, which must run in the same order in both modes. Without a matching
  // lesson nothing is drawn.
  if (detailOnly) return details

  return (
    <div className="student-timetable">
      <Heading
        embedded={embedded}
        count={table?.data.lessons.length}
        onUpload={() => {
          setStatus('')
          importing.open()
        }}
      />
      <OutcomeLine tone="good" text={status} />
      {!lesson && !importing.isOpen && <Banner tone="bad" text={live.error} />}
      {!sample && <ReviewNote lessons={lessons} onReview={(id) => select(id, null)} />}
      {sample && (
        <Banner text="示例模式 · 以下课程为虚构内容。">
          <button
            type="button"
            onClick={() => {
              setSample(null)
              setStatus('')
              setSelected(undefined)
            }}
          >
            {translate('退出示例')}
          </button>
        </Banner>
      )}
      <TimetableBoard
        lessons={lessons}
        preferences={ownEntity(data, 'preferences')?.data}
        idPrefix={idPrefix}
        onSelect={select}
      />
      <Footnote table={sample ? undefined : table} isSample={sample !== null} />
      {details}
      {importing.isOpen && <PhotoImport importing={importing} live={live} hasTable={table !== undefined} />}
    </div>
  )
}

/** Old links carry one. */
function useWithoutStudyParameter() {
  const [query, setQuery] = useSearchParams()
  // As a boolean it changes just once when the parameter goes, so the effect's own update does not
  // set it off again.
  const hasStudy = query.has('study')
  useEffect(() => {
    if (!hasStudy) return
    // Other parameters stay: '?study=1&tab=a' becomes '?tab=a'. Replacing the history entry keeps
    // the back button from returning to the old address.
    setQuery(
      (old) => {
        const next = new URLSearchParams(old)
        next.delete('study')
        return next
      },
      { replace: true },
    )
  }, [hasStudy, setQuery])
}

/**
 * `count` is that of the stored timetable, even while a sample is on screen. Zero still counts as
 * having one.
 */
function Heading({
  embedded,
  count,
  onUpload,
}: {
  embedded: boolean
  /** Without a timetable there is none. */
  count?: number
  onUpload(): void
}) {
  // The week of today by the school calendar, whatever week the board shows or calendar the
  // student has set.
  const week = teachingWeekOf(shanghaiDateKey())
  const summary =
    count === undefined
      ? translate('上传课表照片或截图，提取本人课程安排。')
      : translateTemplate`已收录 ${count} 项课程安排`
  return (
    <header className="tt-head">
      <Icon of={icons.table} />
      <div className="ui-grow">
        {!embedded && <h2 className="ui-head">{translate('我的课表')}</h2>}
        <p>
          {summary}
          {week && <small>{translateTemplate`学校校历 · 第 ${week} 周`}</small>}
        </p>
      </div>
      <button type="button" className="ui-btn is-small" onClick={onUpload}>
        {translate(count === undefined ? '上传课表截图' : '重新上传课表')}
      </button>
    </header>
  )
}

function ReviewNote({ lessons, onReview }: { lessons: Lesson[]; onReview(id: string): void }) {
  // The button opens the first open lesson. Saving it clears its mark, so the next one moves up
  // and the note vanishes after the last.
  const open = lessons.filter(({ needsReview }) => needsReview)
  const [first] = open
  if (!first) return null
  return (
    <p className="tt-review">
      {translateTemplate`有 ${open.length} 项课程信息待核对；未标明周次时按学校校历安排。`}
      <button type="button" onClick={() => onReview(first.id)}>
        {translate('核对课程信息')}
      </button>
    </p>
  )
}

/**
 * The sample needs its own flag, since `table` is undefined for it as well as for a student
 * without a timetable.
 */
function Footnote({ table, isSample }: { table?: WorkspaceEntity<TimetableData>; isSample: boolean }) {
  const general = translate('课程以学校最新安排为准。')
  if (isSample)
    return (
      <p className="tt-foot">
        {translate('示例课程仅供体验，不会保存。')}
        {general}
      </p>
    )
  if (!table) {
    return (
      <p className="tt-foot">
        {translate('图片中的未知信息会保留待核对，请以学校课表为准。')}
        {general}
      </p>
    )
  }
  const { fileName } = table.data
  // The time zone is fixed, so the same update reads the same on a device set to another zone.
  const updated = new Intl.DateTimeFormat(dateLocale(), {
    dateStyle: 'long',
    timeStyle: 'short',
    timeZone: 'Asia/Shanghai',
  }).format(new Date(table.updatedAt))
  return (
    <p className="tt-foot">
      {translateTemplate`${fileName ? `${fileName} · ` : ''}更新于 ${updated}`} · {general}
    </p>
  )
}
