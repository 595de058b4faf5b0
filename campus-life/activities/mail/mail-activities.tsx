import { useState } from 'react'
import { useSearchParams } from 'react-router'
import type { CommandInput } from '../../../contracts/campus-commands'
import type { MailPicture } from '../../../contracts/school-mail'
import {
  Banner,
  ErrorLine,
  entitiesOf,
  LoadingText,
  mailWorkspaceStore,
  messageOf,
  OutcomeLine,
  PageHeader,
  pathTo,
  runCommand,
  StaffTabs,
  translate,
  uploadFile,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { ActivityFilesPanel } from '../files/activity-files-panel'
import { IntakeActivityList } from './activity-list'
import { CoverReplacement } from './cover-replacement'
import { type ImportedMail, ImportView } from './import-view'
import { MailResolution } from './mail-resolution'
import { prepareAttachment } from './prepare-attachment'
import type { VisibilityInput } from './publish-batch'
import { RecordDrawer } from './record-drawer'
import { RecordList } from './record-list'
import { MailWorkerPanel } from './worker-panel'
import './intake.css'

const VIEWS = [
  { id: 'activities', label: '活动展示' },
  { id: 'records', label: '邮件记录' },
  { id: 'import', label: '导入活动' },
  { id: 'worker', label: '收信状态' },
] as const

const IMPORTED = '活动已导入，未结束的活动将自动展示。'
const LARGEST_SCREENSHOT = 5 * 2 ** 20
const emptyMail: ImportedMail = { messageId: '', subject: '', sender: '', body: '' }

type OperatorCommand = 'mail.import' | 'mail.cover' | 'mail.retry'

/** Where operators turn the school's mails into activities. */
export function AdminMailActivities() {
  useUiLanguage()
  const live = useWorkspace(30_000, mailWorkspaceStore)
  const { data, busy, mutate, refresh } = live
  const [query, setQuery] = useSearchParams()
  const view = VIEWS.find(({ id }) => id === query.get('view'))?.id ?? 'activities'

  const [opened, setOpened] = useState<{ recordId: string; index?: number } | null>(null)
  const [status, setStatus] = useState('')
  const [mail, setMail] = useState(emptyMail)
  const [cover, setCover] = useState<MailPicture>()
  const [coverReason, setCoverReason] = useState('')
  const [isReading, setReading] = useState(false)
  const [isPreparing, setPreparing] = useState(false)

  const canOperate = ['operator', 'superadmin'].some((role) => data?.account.roles.includes(role))
  const entities = data?.entities ?? []
  const mails = entitiesOf(data, 'mail')
  const unsettled = mails.filter((one) => !one.data.resolvedAs)
  const selected = opened && unsettled.find((one) => one.data.record.id === opened.recordId)

  function open(recordId: string, index?: number) {
    setOpened({ recordId, index })
    setCoverReason('')
    setStatus('')
  }

  /** The mail of a job may have been settled since: then what it became is opened. */
  function openJob(jobId: string) {
    const found = mails.find((one) => one.data.autoKey === jobId)
    const heir = found?.data.targetMailId || found?.data.childMailIds?.[0]
    const record = found?.data.resolvedAs ? mails.find(({ id }) => id === heir) : found
    if (record) open(record.data.record.id)
    else setStatus('记录可能已拆分或归档，请在活动识别记录中搜索。')
  }

  async function operate<Action extends OperatorCommand>(
    action: Action,
    input: CommandInput<Action>,
    done: string,
  ) {
    if (!canOperate) return setStatus('需要运营职责。')
    setStatus('')
    if (!(await mutate(action, input))) return
    setStatus(done)
    setCoverReason('')
  }

  async function save(input: VisibilityInput) {
    setStatus('')
    const isDone =
      'candidateIndex' in input
        ? await mutate('mail.candidate.visibility', input)
        : await mutate('activity.admin.visibility', input)
    if (isDone) setStatus(input.publish ? '已展示' : '未展示')
    return isDone
  }

  async function importScreenshot(file: File) {
    if (!/^image\/(png|jpeg)$/.test(file.type) || file.size > LARGEST_SCREENSHOT) {
      return setStatus('请选择不超过 5 MB 的 PNG 或 JPG 活动海报或通知截图。')
    }
    setStatus('')
    setReading(true)
    try {
      const form = new FormData()
      form.append('image', file)
      const answer = await uploadFile<{ data: { id: string } }>(
        pathTo('POST /api/activity/screenshot/import'),
        form,
        { otherwise: '截图识别失败', timeout: 0 },
      )
      await refresh()
      open(answer.data.id)
      setStatus(IMPORTED)
    } catch (error) {
      setStatus(messageOf(error, '截图识别失败'))
    } finally {
      setReading(false)
    }
  }

  async function withAttachment(file: File, use: (picture: MailPicture) => unknown) {
    setPreparing(true)
    try {
      await use(await prepareAttachment(file))
    } catch (error) {
      setStatus(messageOf(error, '图片读取失败'))
    } finally {
      setPreparing(false)
    }
  }

  function chooseCover(file: File) {
    return withAttachment(file, (picture) => {
      setCover(picture)
      setStatus('附件已选为活动封面。')
    })
  }

  function importMail() {
    if (Object.values(mail).some((text) => !text.trim())) {
      return setStatus('请填写邮件编号、主题、发件人和正文。')
    }
    const input = { ...mail, cover: cover?.data, coverName: cover?.name, publish: false }
    return operate('mail.import', input, IMPORTED)
  }

  const messages = (
    <>
      <ErrorLine text={live.error} />
      <OutcomeLine text={status} />
    </>
  )
  return (
    <div className="intake">
      <PageHeader eyebrow="SCHOOL EVENTS" title="学校活动" />
      <StaffTabs
        label={translate('活动管理')}
        value={view}
        items={VIEWS.map((one) => (one.id === 'records' && data ? { ...one, count: unsettled.length } : one))}
        onChange={(id) => setQuery(id === 'activities' ? {} : { view: id })}
      />
      {data && !canOperate && <Banner text="当前账号没有运营职责，不能导入或修改活动。" />}
      {!selected && messages}
      {!data && !live.error && <LoadingText value={translate('正在读取活动…')} />}
      {data && view === 'activities' && (
        <IntakeActivityList
          entities={entities}
          busy={busy}
          canOperate={canOperate}
          onSave={save}
          onOpen={open}
          onBatchSave={saveInBatch}
        />
      )}
      {data && view === 'records' && <RecordList mails={unsettled} onOpen={open} />}
      {data && view === 'import' && (
        <ImportView
          readsPictures={data.capabilities?.activityScreenshotOcr === 'configured'}
          canOperate={canOperate}
          busy={busy}
          isReading={isReading}
          isPreparing={isPreparing}
          mail={mail}
          cover={cover}
          onChange={setMail}
          onScreenshot={importScreenshot}
          onCover={chooseCover}
          onCoverRemoved={() => setCover(undefined)}
          onImport={importMail}
        />
      )}
      {data && view === 'worker' && canOperate && (
        <MailWorkerPanel
          entities={entities}
          configured={data.capabilities?.activityMailbox === 'configured'}
          busy={busy}
          onRefresh={refresh}
          onRetry={(jobId) =>
            operate('mail.retry', { jobId }, '重试请求已提交，收信服务运行时会处理；请刷新查看结果。')
          }
          onOpen={openJob}
        />
      )}
      {selected && (
        <RecordDrawer
          key={`${selected.id} ${opened.index}`}
          mail={selected}
          index={opened.index}
          canOperate={canOperate}
          busy={busy}
          messages={messages}
          onClose={() => setOpened(null)}
          onEdit={async (edit) => {
            setStatus('')
            // stays Chinese: the history keeps it
            const isDone = await mutate('mail.edit', { ...edit, reason: '管理员编辑活动内容' })
            if (isDone) setStatus('已保存')
            return isDone
          }}
          filesOf={
            <>
              <ActivityFilesPanel
                mailId={selected.id}
                entities={entities}
                busy={busy}
                onReview={canOperate ? (input) => mutate('mail.file.review', input) : undefined}
              />
              {canOperate && (
                <CoverReplacement
                  reason={coverReason}
                  busy={busy || isPreparing}
                  onReason={setCoverReason}
                  onPick={(file) =>
                    withAttachment(file, ({ name, data: picture }) => {
                      const input = { id: selected.id, cover: picture, coverName: name, reason: coverReason }
                      return operate('mail.cover', input, '活动封面已保存，并同步更新学生端。')
                    })
                  }
                />
              )}
            </>
          }
          resolution={
            canOperate &&
            selected.data.purpose === 'revision' && (
              <MailResolution
                source={selected}
                mails={mails}
                onSaved={() => {
                  setOpened(null)
                  return refresh()
                }}
              />
            )
          }
        />
      )}
    </div>
  )
}

/** One of a batch: its failure is told beside its row, and the next one needs to know what came of it. */
async function saveInBatch(input: VisibilityInput) {
  const signal = AbortSignal.timeout(30_000)
  if ('candidateIndex' in input) await runCommand('mail.candidate.visibility', input, undefined, signal)
  else await runCommand('activity.admin.visibility', input, undefined, signal)
  try {
    return (await mailWorkspaceStore.refresh()).entities ?? []
  } catch {
    throw new Error('操作已提交，结果未读回，请刷新核对后重试。')
  }
}
