/*
 * Turns labeled decisions into reviewed samples and gathers those into frozen datasets. Staff list
 * samples and download the verified ones, reviewers verify or exclude them, and superadmins
 * freeze, withdraw and export datasets. The rules for samples and datasets sit in the learning
 * module; the code here checks the shape of the input, filters, pages and picks what is shown. A
 * dataset names its members by sample id, so an export joins them with the samples as they are at
 * that moment, after a fresh check that it may be exported.
 */
import { z } from 'zod'
import { csvOf } from '../../core/csv'
import { fail } from '../../core/refusal'
import type { Campus, Role } from '../campus'
import {
  checkDataset,
  datasets,
  freezeDataset,
  presentDataset,
  samples,
  verifySample,
} from '../governance/learning'
import { checkReason, reasonTaxonomy } from '../governance/reasons'
import { tellDesks } from '../governance/state'
import { command, FileAnswer, type OperationsModule, route } from '../operations'

const staff = { roles: ['operator', 'reviewer', 'superadmin'] as Role[] }
const reviewers = { roles: ['reviewer', 'superadmin'] as Role[] }
/**
 * Datasets are closed to the other roles even for reading, unlike samples, which all staff may
 * list.
 */
const superadmins = { roles: ['superadmin'] as Role[] }
const page = z.coerce.number<number>().int().min(1).optional()
const rowsOnPage = 20

/**
 * Used by the sample list and its CSV. The CSV takes no notice of the page.
 */
const sampleQuery = z.object({
  page,
  q: z.string().max(100).optional(),
  from: z.string().optional(),
  to: z.string().optional(),
})

/**
 * The text search looks at the reason alone, not at the title or body of a sample. Both callers
 * get the bare samples; the creation time serves the date filter and is then dropped.
 */
function samplesFor(campus: Campus, { q = '', from, to }: z.output<typeof sampleQuery>) {
  const words = q.trim().toLocaleLowerCase()
  const startOf = (day: string) => Date.parse(`${day}T00:00:00+08:00`)
  return samples(campus)
    .filter(({ createdAt, sample }) => {
      const at = Date.parse(createdAt)
      // Both days are included in full, in UTC+8. The last one ends just before the next begins:
      // 23:59 on that day is in, 00:00 on the following day is out.
      const isWithin = (!from || at >= startOf(from)) && (!to || at < startOf(to) + 86_400_000)
      return isWithin && sample.reasonText.toLocaleLowerCase().includes(words)
    })
    .map(({ sample }) => sample)
}

function pageOf<Item>(all: Item[], number = 1) {
  // With 41 entries, page 3 starts at index 40, holds one entry and has no more after it.
  const from = (number - 1) * rowsOnPage
  return { items: all.slice(from, from + rowsOnPage), hasMore: all.length > from + rowsOnPage }
}

/**
 * Gives the stored dataset itself, which the withdraw command relies on when it changes the fields
 * in place.
 */
const datasetOf = (campus: Campus, id = '') =>
  datasets(campus).get(id) ?? fail(404, 'NOT_FOUND', '数据集不存在。')

const labelOf = new Map(reasonTaxonomy.entries.map(({ code, label }) => [code, label]))
/**
 * The rows of the CSV are plain arrays, so their cells must keep to this order.
 */
const columns = ['样本编号', '处理结论', '原因标签', '脱敏标题', '脱敏正文', '核验后的理由']

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/community/samples': route({
    ...staff,
    query: sampleQuery,
    run: ({ campus, query }) => pageOf(samplesFor(campus, query), query.page),
  }),
  'GET /api/admin/community/samples.csv': route({
    ...staff,
    query: sampleQuery,
    run({ campus, query }) {
      // Samples in any other status are left out without notice. If none remain, the request is
      // refused, so nobody receives a file with headings alone.
      const verified = samplesFor(campus, query).filter(({ status }) => status === 'verified')
      if (verified.length === 0) fail(404, 'NOTHING_VERIFIED', '这个范围里没有已核验的样本。')
      // Every disposition but a violation falls under one shared label. Unknown tags appear as
      // their code, and the model input and supervision may be missing, which leaves their cells
      // undefined.
      const rows = verified.map(({ sampleId, disposition, reasonTags, modelInput, supervision }) => [
        sampleId,
        disposition === 'violation' ? '违规处置' : '通过或复核恢复',
        reasonTags.map((tag) => labelOf.get(tag) ?? tag).join('、'),
        modelInput?.title,
        modelInput?.body,
        supervision?.reason,
      ])
      return new FileAnswer(csvOf(columns, rows), 'text/csv; charset=utf-8', '已核验样本-内部复核.csv')
    },
  }),
  'GET /api/admin/community/datasets': route({
    ...superadmins,
    query: z.object({ page, id: z.string().optional() }),
    run({ campus, query: { page: number, id } }) {
      // One route serves both uses: with an id it gives a single dataset in full, and otherwise a
      // page of summaries with just the number of members.
      if (id !== undefined) return presentDataset(campus, datasetOf(campus, id))
      // A Map keeps the order of insertion, so reversing puts the latest added first. The spread
      // makes a copy, and the Map itself is not disturbed.
      const all = [...datasets(campus).values()].reverse()
      const { items, hasMore } = pageOf(all, number)
      return {
        items: items.map((one) => ({
          id: one.id,
          name: one.name,
          status: one.status,
          count: one.members.length,
        })),
        hasMore,
      }
    },
  }),
  'GET /api/admin/community/datasets/export': route({
    ...superadmins,
    query: z.object({ id: z.string() }),
    run({ campus, query: { id } }) {
      const dataset = datasetOf(campus, id)
      // Checked again at each download, because samples can change after the dataset was frozen.
      if (!checkDataset(campus, dataset).exportable) {
        fail(409, 'NOT_EXPORTABLE', '清单里有失效样本或分组问题，当前不能下载。')
      }
      // Indexed by id once, so that members need no search through all samples.
      const known = new Map(samples(campus).map(({ sample }) => [sample.sampleId, sample]))
      const { name, policyVersion, manifestHash, members } = dataset
      return {
        name,
        policyVersion,
        manifestHash,
        purpose: '仅供内部复核',
        members: members.map(({ sampleId, group, split }) => {
          // Taking fields from a member with no known sample would throw, so this leans on the
          // exportable check above. It must stay ahead of the lookup.
          const { modelInput, supervision, reasonTags, disposition } = known.get(sampleId)!
          return { sampleId, group, split, input: modelInput, disposition, reasonTags, supervision }
        }),
      }
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'content.sample.verify': command(
    z.object({
      id: z.string(),
      labelRecordId: z.string(),
      expectedLabelRevision: z.number(),
      expectedSampleRevision: z.number(),
      status: z.enum(['verified', 'excluded']),
      note: z.string().max(1000),
      inputTitle: z.string().max(200),
      inputBody: z.string().max(20_000),
      explanation: z.string().max(2000),
      redactionConfirmed: z.boolean(),
      evidence: z
        .array(
          z.object({
            field: z.enum(['title', 'body']),
            start: z.number(),
            end: z.number(),
            quote: z.string(),
            sourceStart: z.number(),
            sourceEnd: z.number(),
            sourceQuote: z.string(),
          }),
        )
        .max(1),
    }),
    ({ campus, input }) => {
      // The note is required to pass the same check as a reason, whether the sample is verified or
      // excluded.
      checkReason(input.note)
      // Two revisions are handed over, one for the label and one for the sample, since either can
      // change between reading and saving.
      verifySample(campus, {
        recordId: input.labelRecordId,
        targetId: input.id,
        expectedLabelRevision: input.expectedLabelRevision,
        expectedSampleRevision: input.expectedSampleRevision,
        status: input.status,
        input: { title: input.inputTitle, body: input.inputBody },
        explanation: input.explanation,
        isRedacted: input.redactionConfirmed,
        evidence: input.evidence,
      })
      tellDesks(campus, 'review')
      return { id: input.id }
    },
    reviewers,
  ),
  'learning.dataset.freeze': command(
    z.object({
      name: z.string().max(120),
      policyVersion: z.string().max(100),
      groupingConfirmed: z.boolean(),
      members: z
        .array(
          z.object({
            sampleId: z.string(),
            sampleRevision: z.number(),
            group: z.string().regex(/^[\w-]{1,100}$/),
            split: z.enum(['train', 'validation', 'test']),
          }),
        )
        .min(1)
        .max(200),
    }),
    ({ campus, input: { groupingConfirmed, ...dataset } }) => {
      // The confirmation is a gate and no part of the dataset: it is split off from the input, and
      // freezeDataset receives only the name, policy version and members.
      if (!groupingConfirmed) fail(400, 'NOT_CONFIRMED', '请先核对系列、事件和近似改写的分组隔离。')
      const { id } = freezeDataset(campus, dataset)
      tellDesks(campus, 'review')
      return { id }
    },
    superadmins,
  ),
  'learning.dataset.withdraw': command(
    z.object({ id: z.string(), expectedVersion: z.number(), reason: z.string().max(1000) }),
    ({ campus, input: { id, expectedVersion, reason } }) => {
      const dataset = datasetOf(campus, id)
      // Only a frozen dataset can be withdrawn, and only in the version the caller saw. Repeating
      // the command fails, because the first run changed both.
      if (dataset.version !== expectedVersion || dataset.status !== 'frozen') {
        fail(409, 'VERSION_CONFLICT', '数据集状态已经变化，请核对后再试。')
      }
      // Has to come before the assignments below. They write straight to the stored dataset, so a
      // refusal after them would leave it half changed.
      checkReason(reason)
      dataset.status = 'withdrawn'
      dataset.version += 1
      // Runs after the status has changed, so the check sees the dataset as withdrawn. The desks
      // are told last, once all of this is in place.
      checkDataset(campus, dataset)
      tellDesks(campus, 'review')
      return { id }
    },
    superadmins,
  ),
}
