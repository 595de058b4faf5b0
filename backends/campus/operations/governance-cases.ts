/*
 * Runs the desk where reviewers list moderation cases, claim them and decide them. A case points
 * to one saved version of a note, and a lease with a secret token says who is working on it.
 * Claiming hands out the token, and deciding demands it back together with the case's current
 * version number. The listing presents cases with their lease, title and queue figures, or a
 * single case with its body, media and history. Every step on a lease raises the version and adds
 * a history entry.
 */
import { z } from 'zod'
import type { CaseHistoryEntry, CaseQuery, ModerationCase } from '../../../contracts/moderation'
import { fail } from '../../core/refusal'
import type { Account, Campus, Role } from '../campus'
import { isReviewer, shownName } from '../community/people'
import type { NoteEntity } from '../community/records'
import { selection } from '../community/selection'
import { isOpen, leaseOf } from '../governance/cases'
import { decide } from '../governance/decisions'
import { cancelJobs, jobOf } from '../governance/jobs'
import { checkReason, checkViolation } from '../governance/reasons'
import { governance, type StoredCase, tellDesks } from '../governance/state'
import { versionsOf } from '../governance/versions'
import { command, type OperationsModule, route } from '../operations'
import { pageAfter } from '../page-after'

const reviewers = { roles: ['reviewer', 'superadmin'] as Role[] }
const rowsOnPage = 20
/**
 * Ten minutes in milliseconds. Renewing counts them afresh from now and does not add them to the
 * time left.
 */
const leaseTime = 10 * 60_000

const isSuperadmin = ({ roles }: Account) => roles.includes('superadmin')
const nameOf = (campus: Campus, id = '') =>
  campus.accounts.get(id)?.name ?? shownName(campus.accounts.get(id))

/**
 * The note may have been deleted while its case remains, so callers must cope with undefined.
 */
const noteOf = (campus: Campus, { targetId }: StoredCase) =>
  campus.entities.get(targetId) as NoteEntity | undefined

/**
 * The token goes only to the lease's own reviewer; others see the name and the expiry. Without a
 * note the content version falls back to the saved revision, and then to 0.
 */
function present(campus: Campus, account: Account, one: StoredCase): ModerationCase {
  const { lease } = one
  const version = governance(campus).versions.get(one.versionId)
  const isOwn = lease?.reviewerId === account.id
  return {
    id: one.id,
    title: version?.title ?? '',
    createdAt: one.createdAt,
    status: one.status,
    ...(one.resolvedBy && { resolvedByName: nameOf(campus, one.resolvedBy) }),
    subjectRevision: version?.revision ?? 0,
    contentVersion: noteOf(campus, one)?.version ?? version?.revision ?? 0,
    ...(lease && {
      lease: {
        owned: isOwn,
        reviewerName: nameOf(campus, lease.reviewerId),
        expiresAt: lease.expiresAt,
        ...(isOwn && { token: lease.token }),
      },
    }),
    version: one.version,
  }
}

function presentWhole(campus: Campus, account: Account, one: StoredCase): ModerationCase {
  const version = governance(campus).versions.get(one.versionId)
  // Images are addressed by their place in the saved version, so the first of two ends in
  // /images/0 and the second in /images/1.
  const address = `/api/admin/community/content-versions/${one.versionId}`
  return {
    ...present(campus, account, one),
    bodySource: version ? 'saved' : 'unavailable',
    body: version?.body ?? '',
    images: (version?.images ?? []).map((_, index) => `${address}/images/${index}`),
    unavailableImageCount: 0,
    ...(version?.videoId && { videoUrl: `${address}/video` }),
    unavailableVideo: false,
  }
}

/**
 * The cursor is an offset into the history, newest first. With 45 entries the first answer holds
 * 20 and returns '20', the next returns '40', and the last holds 5 and no cursor. Text that is not
 * a number starts from 0.
 */
function historyOf(campus: Campus, one: StoredCase, cursor = '') {
  const all = one.history.toReversed()
  const from = Number(cursor) || 0
  const history = all.slice(from, from + rowsOnPage).map(
    ({ actorId, assigneeId, ...entry }): CaseHistoryEntry => ({
      ...entry,
      actorName: actorId ? nameOf(campus, actorId) : '系统',
      ...(assigneeId && { assigneeName: nameOf(campus, assigneeId) }),
    }),
  )
  const next = from + rowsOnPage
  return { history, ...(all.length > next && { nextHistoryCursor: String(next) }) }
}

/**
 * Days are counted at UTC+8, so each begins at 16:00 UTC on the day before.
 */
const startOf = (day: string) => Date.parse(`${day}T00:00:00+08:00`)

function casesFor(campus: Campus, account: Account, query: CaseQuery) {
  const { status = 'open', assignment = 'all', createdFrom, createdThrough } = query
  const { visibility = 'all', resolution = 'all', handledBy = 'all' } = query
  // Uses the lease that leaseOf gives, not the stored field. What remains after 'mine' and
  // 'available' is 'all' or 'claimed', and 'claimed' asks for a lease of anyone's.
  const isAssigned = (one: StoredCase) => {
    const lease = leaseOf(campus, one)
    if (assignment === 'mine') return lease?.reviewerId === account.id
    if (assignment === 'available') return isOpen(one) && !lease
    return assignment === 'all' || lease !== undefined
  }
  // Any choice but 'all' drops cases that are not resolved. For 'unrecorded' the last line
  // compares false with false when resolvedBy is missing, so such a case is kept.
  const isHandled = ({ status: at, resolvedBy }: StoredCase) => {
    if (handledBy === 'all') return true
    if (at !== 'resolved') return false
    if (handledBy === 'me') return resolvedBy === account.id
    return (resolvedBy !== undefined) === (handledBy === 'recorded')
  }
  // The last day counts in full, because the upper bound is its start plus 86,400,000 ms. A case
  // whose note is gone has the visibility 'deleted'.
  return [...governance(campus).cases.values()].filter((one) => {
    const created = Date.parse(one.createdAt)
    return (
      (status === 'all' || (status === 'open' ? isOpen(one) : one.status === status)) &&
      isAssigned(one) &&
      isHandled(one) &&
      (!createdFrom || created >= startOf(createdFrom)) &&
      (!createdThrough || created < startOf(createdThrough) + 86_400_000) &&
      (visibility === 'all' || (noteOf(campus, one)?.data.status ?? 'deleted') === visibility) &&
      (resolution === 'all' || one.outcome === resolution)
    )
  })
}

function summary(campus: Campus) {
  const { cases, lastScan } = governance(campus)
  const waiting = campus.ofKind('post').filter(({ data }) => data.status === 'pending')
  const withCase = new Set([...cases.values()].map(({ versionId }) => versionId))
  // The first entry from versionsOf stands for the post's latest version, so a case on an older
  // version does not count for it.
  const latest = waiting.map(({ id }) => versionsOf(campus, id)[0])
  // A pending post is missing when it has no version at all, or when its version has neither a
  // case nor a job.
  const missing = latest.filter(
    (version) => !version || !(withCase.has(version.id) || jobOf(campus, version.id)),
  )
  // Sorted as text, which is also time order for ISO times of one format. With nothing waiting it
  // is undefined and the field is left out.
  const oldest = waiting.map(({ updatedAt }) => updatedAt).sort()[0]
  return {
    pendingCount: waiting.length,
    checkedAt: campus.clock.iso(),
    ...(oldest && { oldestPendingAt: oldest }),
    missingCount: missing.length,
    lastScan,
  }
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/community/cases': route({
    roles: ['operator', 'reviewer', 'superadmin'],
    query: z.object({
      status: z.enum(['open', 'all', 'resolved', 'superseded']).optional(),
      assignment: z.enum(['all', 'mine', 'available', 'claimed']).optional(),
      createdFrom: z.string().optional(),
      createdThrough: z.string().optional(),
      visibility: z.enum(['all', 'pending', 'visible', 'hidden', 'deleted']).optional(),
      resolution: z.enum(['all', 'visible', 'hidden', 'deleted']).optional(),
      handledBy: z.enum(['all', 'me', 'recorded', 'unrecorded']).optional(),
      cursor: z.string().optional(),
      id: z.string().optional(),
      historyCursor: z.string().optional(),
    }),
    run({ campus, account, query }) {
      const { id, historyCursor, status = 'open', cursor: place } = query
      if (id !== undefined) {
        // An unknown id gives empty lists and not a 404, so a page asking for a case that is gone
        // still gets an answer it can show.
        const one = governance(campus).cases.get(id)
        if (!one) return { items: [], history: [] }
        return { items: [presentWhole(campus, account, one)], ...historyOf(campus, one, historyCursor) }
      }
      // The total is taken from this full list, so it counts the matches on all pages.
      const all = casesFor(campus, account, query)
      // Whoever has waited longest comes first.
      const { rows, next } = pageAfter(all, { place, size: rowsOnPage, oldestFirst: status === 'open' })
      return {
        items: rows.map((one) => present(campus, account, one)),
        total: all.length,
        queueSummary: summary(campus),
        reviewers: [...campus.accounts.values()]
          .filter(isReviewer)
          .map((reviewer) => ({ id: reviewer.id, name: nameOf(campus, reviewer.id) })),
        canAssign: isSuperadmin(account),
        nextCursor: next,
      }
    },
  }),
}

/**
 * Both commands begin here. The version check stops someone acting on an old view: a case seen at
 * version 4 and claimed since stands at 5 and is refused.
 */
function openCaseFor(campus: Campus, id: string, expectedVersion: number) {
  const one = governance(campus).cases.get(id) ?? fail(404, 'NOT_FOUND', '案件已不可访问。')
  if (!isOpen(one)) fail(409, 'CASE_CLOSED', '这个案件已经处理完，请刷新列表。')
  if (one.version !== expectedVersion) {
    fail(409, 'VERSION_CONFLICT', '案件刚刚被认领或处理，请核对后再试。')
  }
  return one
}

/**
 * The reviewer alone is not enough, the token must match too. If one person claims the same case
 * in two windows, the second claim makes a new token and the first window loses its hold.
 */
function ownLease(campus: Campus, account: Account, one: StoredCase, token = '') {
  const lease = leaseOf(campus, one)
  if (lease?.reviewerId !== account.id || lease.token !== token) {
    fail(409, 'LEASE_LOST', '认领已过期或已转给他人，请重新认领。')
  }
}

export const commands: OperationsModule['commands'] = {
  'case.claim': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      operation: z.enum(['claim', 'renew', 'release', 'assign']),
      leaseToken: z.string().optional(),
      assigneeId: z.string().optional(),
      reason: z.string().max(1000).optional(),
    }),
    ({ campus, account, input }) => {
      const { id, expectedVersion, operation, leaseToken, assigneeId, reason = '' } = input
      const one = openCaseFor(campus, id, expectedVersion)
      // A lease held by the same reviewer does not block a claim, so claiming again simply starts
      // a new one.
      const holder = leaseOf(campus, one)?.reviewerId
      if (operation === 'claim' && holder && holder !== account.id) {
        fail(409, 'CASE_CLAIMED', '这个案件已由其他审核员认领。')
      }
      // Assigning needs no lease of one's own, which lets a superadmin take a case from whoever
      // holds it.
      if (operation === 'renew' || operation === 'release') ownLease(campus, account, one, leaseToken)
      if (operation === 'assign') {
        const assignee = campus.accounts.get(assigneeId ?? '')
        if (!isSuperadmin(account)) fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
        if (!assignee || !isReviewer(assignee)) fail(400, 'INVALID_ASSIGNEE', '请选择一位审核员。')
        checkReason(reason)
      }
      // The assertion holds because the branch above has already found an account under this id.
      const reviewerId = operation === 'assign' ? assigneeId! : account.id
      one.status = operation === 'release' ? 'waiting_human' : 'claimed'
      // Claiming, renewing and assigning each make a new token, so the caller must read the case
      // again before the next step. Releasing leaves no lease and puts the case back to
      // 'waiting_human'.
      one.lease =
        operation === 'release'
          ? undefined
          : { reviewerId, expiresAt: campus.clock.now() + leaseTime, token: campus.newId() }
      // Raised before the entry is written, so the history shows both sides of the step:
      // expectedVersion 4, resultVersion 5.
      one.version += 1
      one.history.push({
        id: campus.newId(),
        at: campus.clock.iso(),
        actorId: account.id,
        operation,
        ...(operation === 'assign' && { assigneeId }),
        reason,
        expectedVersion,
        resultVersion: one.version,
      })
      cancelJobs(campus, one.targetId, 'human_claimed')
      tellDesks(campus, 'cases')
      return { id }
    },
    reviewers,
  ),
  'case.decide': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      leaseToken: z.string(),
      status: z.enum(['visible', 'hidden']),
      reason: z.string().max(2000),
      mediaReviewed: z.boolean(),
      ...selection,
    }),
    ({ campus, account, input }) => {
      // What is left over are the fields of the selection, passed on to the violation check and
      // the decision.
      const { id, expectedVersion, leaseToken, status, reason, mediaReviewed, ...tags } = input
      const one = openCaseFor(campus, id, expectedVersion)
      ownLease(campus, account, one, leaseToken)
      const version = governance(campus).versions.get(one.versionId)
      const note = noteOf(campus, one) ?? fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      // A decision holds only for the text that was reviewed: a case on revision 2 is refused once
      // the note is at 3. A version that cannot be found fails here too, so the lines below can
      // rely on it.
      if (note.version !== version?.revision) fail(409, 'SUPERSEDED', '内容已有新版本，不能按旧版本裁决。')
      checkReason(reason)
      // Reasons are checked for both outcomes, but a violation only has to be chosen when the note
      // is hidden.
      if (status === 'hidden') checkViolation(tags)
      // A note without images or video passes whatever mediaReviewed says.
      if ((version.images.length > 0 || version.videoId) && !mediaReviewed) {
        fail(400, 'MEDIA_NOT_REVIEWED', '请先查看全部图片及视频。')
      }
      // Comes after all the checks, so a refused request has changed nothing.
      decide(campus, note, {
        action: 'case.decide',
        outcome: status,
        reason,
        reviewerId: account.id,
        ...tags,
      })
      return { id }
    },
    reviewers,
  ),
}
