/*
 * Leads through the import of a timetable picture in one modal: pick a file, watch the
 * recognition, look through the result. The steps share the `importing` object, which holds the
 * state and does the work; what is drawn follows from its `phase` and `pending`. The live
 * workspace tells the first step whether recognition is configured and by which provider. Found
 * lessons are only shown until the student confirms them.
 */
import {
  Banner,
  Icon,
  icons,
  type Lesson,
  type LiveWorkspace,
  LoadingText,
  OutwardLink,
  type RecognitionPhase,
  TrappedModal,
  translate,
  translateTemplate,
  WEEKDAY_LABELS,
} from '../../core'
import type { TimetableImport } from './use-timetable-import'
import './photo-import.css'

/**
 * In order of progress: the position in this list decides which steps count as reached.
 */
const RECOGNITION_PHASES: { phase: RecognitionPhase; label: string }[] = [
  { phase: 'preparing', label: '准备图片' },
  { phase: 'recognizing', label: '识别课程信息' },
  { phase: 'organizing', label: '整理一周课表' },
]

/** A photo or a screenshot becomes a timetable: choose, read, look through, keep. */
export function PhotoImport({
  importing,
  live,
  hasTable,
}: {
  importing: TimetableImport
  live: LiveWorkspace
  /**
   * With a timetable already there, the picker warns that confirming will replace it.
   */
  hasTable: boolean
}) {
  // A running phase comes before a pending result, so the progress is shown when both are set.
  // With neither, the student is back at the picker.
  return (
    <TrappedModal title="上传课表照片或截图" className="timetable-import" onClose={importing.close}>
      {importing.phase ? (
        <Recognizing importing={importing} phase={importing.phase} />
      ) : importing.pending ? (
        <Preview importing={importing} lessons={importing.pending.lessons} />
      ) : (
        <Picker importing={importing} live={live} hasTable={hasTable} />
      )}
    </TrappedModal>
  )
}

/**
 * The sample run asks for neither a photo nor a configured service, so its button always works.
 * The real one waits for all three: the service, a photo, and the end of reading it.
 */
function Picker({
  importing,
  live,
  hasTable,
}: {
  importing: TimetableImport
  live: LiveWorkspace
  hasTable: boolean
}) {
  // `photo` gives the name and size, where 2,621,440 bytes read as 2.5 MB; `preview` is the source
  // of the picture.
  const { photo, preview, reading } = importing
  const capabilities = live.data?.capabilities
  // An error ends the loading state even without data. The capabilities are then unknown, which
  // counts as not configured, so the notice appears and the start button stays disabled.
  const isLoading = !live.data && !live.error
  const isConfigured = capabilities?.timetableRecognition === 'configured'
  // Has to match where the picture really goes, as the student agrees to it with the start button.
  // It is shown only while recognition is configured.
  const privacy =
    capabilities?.timetableRecognitionProvider === 'tencent'
      ? '开始识别后，所选图片将经服务器去除元数据并发送至腾讯云 OCR，用于提取课程。请先裁去姓名、学号等无关信息。原图不会存入平台档案。'
      : '开始识别后，所选图片将发送至已配置的课表识别服务。请先裁去姓名、学号等无关信息。原图不会存入平台档案。'

  return (
    <>
      <div className="ui-sheet-body import-picker">
        <p className="import-lead">
          {translate(
            '请选择包含星期、课程名和时间的完整课表。支持周课表及 Sections 课程明细，JPG、PNG、WebP，最大 10 MB。',
          )}
        </p>
        <label className="import-drop">
          {preview ? (
            <img src={preview} alt={translate('待识别的课表照片')} />
          ) : (
            <>
              <Icon of={icons.image} size={32} />
              <b>{translate('选择课表照片')}</b>
              <span>{translate('上传照片或课表截图')}</span>
            </>
          )}
          <input
            type="file"
            accept="image/jpeg,image/png,image/webp"
            aria-label={translate('选择课表照片')}
            onChange={(event) => {
              // Without a chosen file this passes undefined on. Nothing here waits for the
              // reading; `importing.reading` shows it instead.
              void importing.choose(event.target.files?.[0])
              // Lets the same file be picked again, as the browser reports no change for an
              // unchanged value. The file has to be taken out first, since this empties the input.
              event.target.value = ''
            }}
          />
        </label>
        {reading && (
          <p>
            <LoadingText value={translate('正在读取图片…')} />
          </p>
        )}
        {photo && (
          <p className="import-file">
            {photo.name} · {(photo.size / 1024 / 1024).toFixed(1)} MB
          </p>
        )}
        {hasTable && isConfigured && (
          <p className="ui-hint">
            {translate('确认导入后将替换当前课表；识别、预览或取消不会修改原有记录。')}
          </p>
        )}
        {isLoading && (
          <p>
            <LoadingText value={translate('正在读取课表识别能力…')} />
          </p>
        )}
        {!isLoading && !isConfigured && <Banner text="图片识别暂不可用，所选图片尚未上传，请稍后重试。" />}
        {isConfigured && (
          <p className="ui-hint">
            {translate(privacy)} <OutwardLink to="/v2/privacy">{translate('隐私说明')}</OutwardLink>
          </p>
        )}
        <details className="ui-more">
          <summary>{translate('查看示例')}</summary>
          <p className="ui-hint">{translate('示例仅用于了解课表样式，不会读取所选图片或写入个人课表。')}</p>
          <button type="button" className="ui-btn" onClick={() => importing.recognize('sample')}>
            {translate('体验示例识别流程')}
          </button>
        </details>
      </div>
      <div className="ui-sheet-foot">
        <Banner tone="bad" text={importing.error || live.error} />
        <button
          type="button"
          className="ui-btn is-primary ui-grow"
          disabled={!isConfigured || !photo || reading}
          onClick={() => importing.recognize('photo', '/api/timetable/recognize')}
        >
          {translate('同意并开始识别')}
        </button>
      </div>
    </>
  )
}

/**
 * Also serves the sample run, which differs only in its title. Leaving is blocked while `busy` is
 * set, and the button then says that it is saving.
 */
function Recognizing({ importing, phase }: { importing: TimetableImport; phase: RecognitionPhase }) {
  // While 'recognizing', this is 1: the first step has a check, the second is reached but keeps
  // its number, the third is still plain. A phase missing from the list would give -1, with no
  // step reached and no label.
  const at = RECOGNITION_PHASES.findIndex((entry) => entry.phase === phase)
  return (
    <>
      <div className="ui-sheet-body import-run" aria-busy="true">
        <span className="loading-ring" aria-hidden="true" />
        <h3 className="ui-title">{translate(importing.sample ? '正在演示识别过程' : '正在识别课表')}</h3>
        <p role="status">{translate(RECOGNITION_PHASES[at]?.label ?? '')}…</p>
        <ol className="import-phases">
          {RECOGNITION_PHASES.map(({ phase: step, label }, index) => (
            <li key={step} className={index <= at ? 'is-reached' : undefined}>
              <i>{index < at ? <Icon of={icons.check} size={16} /> : index + 1}</i>
              {translate(label)}
            </li>
          ))}
        </ol>
        <p className="ui-hint">{translate('识别完成后先预览，确认导入后才替换原有课表。')}</p>
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn ui-grow" disabled={importing.busy} onClick={importing.close}>
          {translate(importing.busy ? '正在保存' : '取消识别')}
        </button>
      </div>
    </>
  )
}

/**
 * Lessons cannot be edited here; corrections come after the import, in the lesson details. Both
 * buttons wait while `busy` is set, so a confirmation cannot be sent twice or left halfway for
 * another picture.
 */
function Preview({ importing, lessons }: { importing: TimetableImport; lessons: Lesson[] }) {
  return (
    <>
      <div className="ui-sheet-body">
        <h3 className="ui-title">{translate('核对识别结果')}</h3>
        <p className="import-lead">{translateTemplate`识别出 ${lessons.length} 项课程安排，确认后导入。`}</p>
        <ol className="import-list">
          {lessons.map((lesson) => (
            <FoundLesson key={lesson.id} lesson={lesson} />
          ))}
        </ol>
      </div>
      <div className="ui-sheet-foot">
        <Banner tone="bad" text={importing.error} />
        <button type="button" className="ui-btn" disabled={importing.busy} onClick={importing.again}>
          {translate('重新选择图片')}
        </button>
        <button
          type="button"
          className="ui-btn is-primary ui-grow"
          disabled={importing.busy}
          onClick={importing.confirm}
        >
          {translate(importing.busy ? '正在导入…' : '确认导入')}
        </button>
      </div>
    </>
  )
}

/**
 * Shows gaps openly: a missing start time gets a placeholder, while a missing end or note is left
 * out.
 */
function FoundLesson({ lesson }: { lesson: Lesson }) {
  const { name, weekday, startTime, endTime, location, teacher, weeks, note, needsReview } = lesson
  // The placeholder for place and weeks appears only when all three are empty; a teacher alone is
  // enough to replace it.
  const facts = [location, teacher, weeks].filter(Boolean).join(' · ')
  // One reason at most, with missing weeks first: a lesson without weeks that also needs review
  // shows only the note on weeks. An empty text means no doubt, and neither the mark nor the
  // warning is drawn.
  const doubt = !weeks ? '未标明周次，按学校校历安排' : needsReview ? '部分信息待核对' : ''
  return (
    <li className={doubt ? 'is-open' : undefined}>
      <b>{name}</b>
      <span>
        {translate(WEEKDAY_LABELS[weekday - 1] ?? '')} · {startTime || <em>{translate('时间待核对')}</em>}
        {endTime && ` — ${endTime}`}
      </span>
      <span>{facts || <em>{translate('地点与周次待核对')}</em>}</span>
      {note && <span>{note}</span>}
      {doubt && (
        <em className="why">
          <Icon of={icons.alert} size={16} />
          {translate(doubt)}
        </em>
      )}
    </li>
  )
}
