/*
 * Lays out the operators' mail workspace: one polled workspace feeds four views, and the query
 * parameter `view` picks the visible one. Single changes go through its mutate, with success told
 * in `status` and failure in live.error, while a batch goes through saveInBatch, which sends one
 * command and reads the workspace back for each entry. `opened` holds just a record id and an
 * index; the drawer's mail is looked up in the loaded data at each render.
 */
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import {
  Banner,
  ErrorLine,
  entitiesOf,
  LoadingText,
  mailWorkspaceStore,
  OutcomeLine,
  orReadAgain,
  PageHeader,
  runCommand,
  StaffTabs,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { ActivityFilesPanel } from '../files/activity-files-panel'
import { IntakeActivityList } from './activity-list'
import { CoverReplacement } from './cover-replacement'
import { IMPORTED, ImportView } from './import-view'
import { MailResolution } from './mail-resolution'
import type { VisibilityInput } from './publish-batch'
import { RecordDrawer } from './record-drawer'
import { RecordList } from './record-list'
import { MailWorkerPanel } from './worker-panel'
import './intake.css'

/**
 * The ids are also the values of `view` in the address, so renaming one makes existing links fall
 * back to the first view.
 */
const VIEWS = [
  { id: 'activities', label: '活动展示' },
  { id: 'records', label: '邮件记录' },
  { id: 'import', label: '导入活动' },
  { id: 'worker', label: '收信状态' },
] as const

/** Where operators turn the school's mails into activities. */
export function AdminMailActivities() {
  useUiLanguage()
  const live = useWorkspace(30_000, mailWorkspaceStore)
  const { data, busy, mutate, refresh } = live
  const [query, setQuery] = useSearchParams()
  // A missing or unknown value gives 'activities'. Choosing that tab clears the query instead of
  // writing the default into it.
  const view = VIEWS.find(({ id }) => id === query.get('view'))?.id ?? 'activities'

  const [opened, setOpened] = useState<{ recordId: string; index?: number } | null>(null)
  const [status, setStatus] = useState('')

  // False until the data is there, as no role can match yet; the banner about missing rights
  // therefore waits for `data`.
  const canOperate = ['operator', 'superadmin'].some((role) => data?.account.roles.includes(role))
  const entities = data?.entities ?? []
  const mails = entitiesOf(data, 'mail')
  const unsettled = mails.filter((one) => !one.data.resolvedAs)
  // Searched among the unsettled mails only, so the drawer gets the latest version after a refresh
  // and vanishes once its mail has resolvedAs, even if `opened` is still set.
  const selected = opened && unsettled.find((one) => one.data.record.id === opened.recordId)

  function open(recordId: string, index?: number) {
    setOpened({ recordId, index })
    setStatus('')
    if (live.error) void refresh() // it was said of another record
  }

  /** The mail of a job may have been settled since: then what it became is opened. */
  function openJob(jobId: string) {
    const found = mails.find((one) => one.data.autoKey === jobId)
    // The target of a correction comes first, and an empty id falls through to the first child of
    // a split. With childMailIds ['c1', 'c2'] and no target, 'c1' is the mail whose record opens.
    const heir = found?.data.targetMailId || found?.data.childMailIds?.[0]
    const record = found?.data.resolvedAs ? mails.find(({ id }) => id === heir) : found
    if (record) open(record.data.record.id)
    else setStatus('记录可能已拆分或归档，请在活动识别记录中搜索。')
  }

  async function retry(jobId: string) {
    setStatus('')
    // A falsy result leaves the status empty, so no success is claimed beside the line for
    // live.error.
    if (await mutate('mail.retry', { jobId })) {
      setStatus('重试请求已提交，收信服务运行时会处理；请刷新查看结果。')
    }
  }

  async function save(input: VisibilityInput) {
    setStatus('')
    // The shape of the input picks the command: with a candidateIndex the id is that of a mail,
    // without one it is that of an activity.
    const isDone =
      'candidateIndex' in input
        ? await mutate('mail.candidate.visibility', input)
        : await mutate('activity.admin.visibility', input)
    if (isDone) setStatus(input.publish ? '已展示' : '未展示')
    return isDone
  }

  // Shown on the page or handed to the drawer while a record is open, so the same outcome doesn't
  // appear twice.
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
      {data && (
        // hidden, it keeps what was typed
        <div hidden={view !== 'import'}>
          <ImportView
            readsPictures={data.capabilities?.activityScreenshotOcr === 'configured'}
            canOperate={canOperate}
            onRead={async (recordId) => {
              // The refresh has to come first: the drawer finds its mail in the loaded data, and
              // the new record isn't there yet.
              await refresh()
              open(recordId)
              // Set after open, which empties the status.
              setStatus(IMPORTED)
            }}
          />
        </div>
      )}
      {data && view === 'worker' && canOperate && (
        <MailWorkerPanel
          entities={entities}
          configured={data.capabilities?.activityMailbox === 'configured'}
          busy={busy}
          onRefresh={refresh}
          onRetry={retry}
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
              {canOperate && <CoverReplacement mailId={selected.id} busy={busy} />}
            </>
          }
          resolution={
            canOperate &&
            selected.data.purpose === 'revision' && (
              <MailResolution
                source={selected}
                mails={mails}
                onSaved={() => {
                  // The refresh is returned so that the resolution's own run waits for it.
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
  // The 30 seconds start here and count for the whole entry: if the command is called again, it
  // uses the same signal. The read at the end isn't given it.
  const signal = AbortSignal.timeout(30_000)
  const command = () =>
    'candidateIndex' in input
      ? runCommand('mail.candidate.visibility', input, undefined, signal)
      : runCommand('activity.admin.visibility', input, undefined, signal)
  await orReadAgain(command, mailWorkspaceStore.refresh)
  // From here on the command has gone through, so a failed read gets its own message, which asks
  // for a check before another try. An error from the command itself passes on unchanged.
  try {
    // The next entry of the batch needs these entities, since this change may have raised a
    // version or split a mail into children.
    return (await mailWorkspaceStore.refresh()).entities ?? []
  } catch {
    throw new Error('操作已提交，结果未读回，请刷新核对后重试。')
  }
}
