/*
 * Plays the part of a background mail worker with a queue of delayed tasks that belongs to the
 * campus. Imports and retries put closures into it, each due five seconds after it was queued, and
 * nothing runs until work is called and finds them due. The main task shows the activities of a
 * pending mail that have not ended; a retry first marks its job as running and then, in a second
 * task, brings a sample letter and shows it in the same way.
 */
import type { MailJob } from '../../../contracts/school-mail'
import { beijingDay } from '../../core/clock'
import type { Campus } from '../campus'
import { showCandidate, splitMail } from './display'
import { readLetter } from './letters'
import { candidatesOf, createMail, hasEnded, type Mail } from './records'

const round = 600_000

/** It looks into the mailbox every ten minutes. */
export function collectionTimes({ clock }: Campus) {
  // Rounds down to a full ten minutes: at 10:07 the last look was at 10:00 and the next is at
  // 10:10. No look is recorded anywhere; both times follow from the clock.
  const last = Math.floor(clock.now() / round) * round
  return {
    lastCollectedAt: new Date(last).toISOString(),
    nextCollectionAt: new Date(last + round).toISOString(),
  }
}

/** How long the worker takes over one thing, in ms. */
const pace = 5000

interface Task {
  at: number
  run(): void
}

const tasks = (campus: Campus) => campus.own('mail worker', () => ({ waiting: [] as Task[] }))

/**
 * The due time is fixed when the task is queued; how late it really runs depends on when work is
 * next called.
 */
const later = (campus: Campus, run: Task['run']) =>
  void tasks(campus).waiting.push({ at: campus.clock.now() + pace, run })

/** Shows what has a title and hasn't ended yet; the rest waits for an operator. */
export function showCurrent(campus: Campus, mail: Mail) {
  const { record, resolvedAs, purpose } = mail.data
  // These are checked when the task runs, so a mail that was resolved or decided in the meantime
  // is left alone.
  if (resolvedAs || purpose === 'revision' || record.status !== 'pending') return
  const candidates = candidatesOf(mail)
  // A missing end has to be ruled out here, because hasEnded takes an activity without one as
  // still going on.
  const isCurrent = ({ title, endAt }: (typeof candidates)[number]) =>
    title.trim() && endAt && !hasEnded(campus, { endAt })
  if (!candidates.some(isCurrent)) return
  const reason = '未结束的活动自动展示'
  // One current activity is enough to split the whole mail. Those that have ended get mails too,
  // but the loop below passes over them and they stay for an operator.
  const mails = candidates.length > 1 ? splitMail(campus, mail, candidates, reason) : [mail]
  for (const one of mails) {
    if (isCurrent(candidatesOf(one)[0]!)) showCandidate(campus, one, 0, reason)
  }
  campus.changeAside(mail, { autoManagedAt: campus.clock.iso() })
}

/** What was just imported is shown some seconds later. */
export const showSoon = (campus: Campus, { id }: Mail) =>
  later(campus, () => {
    // Only the id was held while waiting, so the mail is read as it is now and skipped if it has
    // gone.
    const mail = campus.entities.get(id)
    if (mail) showCurrent(campus, mail as unknown as Mail)
  })

/**
 * The job is searched for in each worker's list. Lists are rebuilt and not edited in place, and an
 * undefined in the change clears a field, as the retry does with the old error.
 */
function changeJob(campus: Campus, jobId: string, change: Partial<MailJob>) {
  for (const worker of campus.ofKind('mailWorker')) {
    const jobs = worker.data.jobs.map((job) =>
      job.id === jobId ? { ...job, ...change, updated_at: campus.clock.iso() } : job,
    )
    campus.change(worker, { jobs })
  }
}

/** The letter that a job brings when it is tried again. */
function bringLetter(campus: Campus, autoKey: string) {
  const day = beijingDay(campus.clock.now(), 6)
  const body = [
    '活动名称：湖边晨读',
    '活动介绍：带一本正在读的书，读三页给大家听。',
    `活动开始时间：${day} 07:30`,
    `活动结束时间：${day} 08:30`,
    '活动地点：湖心亭',
    '主办方：文学社',
  ].join('\n')
  const messageId = `<${autoKey}@mail.kolu.example>`
  const source = { messageId, subject: '【通知】湖边晨读', sender: '文学社 <office@kolu.example>', body }
  return createMail(campus, 'he-qing', { source, candidates: readLetter(body), autoKey })
}

/** Takes a request to try a job again; this time it comes through. */
export const retrySoon = (campus: Campus, requestId: string, { id, attempts }: MailJob) =>
  later(campus, () => {
    campus.change(campus.find(requestId, 'mailRetry'), { status: 'taken' })
    // The first task ends with the job running; only the second, another five seconds later,
    // publishes it, so both states can be seen from outside.
    changeJob(campus, id, { status: 'running', attempts: attempts + 1, error: undefined })
    later(campus, () => {
      showCurrent(campus, bringLetter(campus, id))
      changeJob(campus, id, { status: 'published' })
    })
  })

export function work(campus: Campus) {
  const state = tasks(campus)
  const now = campus.clock.now()
  const due = state.waiting.filter(({ at }) => at <= now)
  if (due.length === 0) return
  // Due tasks leave the queue before they run, so one that throws is not tried again. What they
  // queue themselves is due five seconds later and waits for another call.
  state.waiting = state.waiting.filter(({ at }) => at > now)
  for (const { run } of due) run()
}
