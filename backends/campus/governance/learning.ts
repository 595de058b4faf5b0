/*
 * Turns moderation decisions into checked learning samples and freezes chosen samples into
 * datasets. A sample is not stored as such: it is built from a decision and the verification kept
 * under the decision's id. A frozen dataset holds the revision of each sample and a hash of its
 * members. Whenever it is presented, checkDataset compares both with the samples of that moment
 * and adds an event if the outcome differs from the last one.
 */
import { createHash } from 'node:crypto'
import type {
  DatasetDetail,
  DatasetImpactEvent,
  DatasetMember,
  LearningSample,
  SampleEvidence,
} from '../../../contracts/moderation'
import { fail } from '../../core/refusal'
import type { Campus, Entity } from '../campus'
import type { StoredDecision } from '../community/records'

/**
 * The latest verification of a decision. Each new one replaces it whole and raises the revision by
 * 1; a decision without any counts as revision 0.
 */
interface SampleState {
  revision: number
  /** The labels that it was checked with. */
  labelRevision: number
  status: 'verified' | 'excluded'
  input: { title: string; body: string }
  explanation: string
}

export interface StoredDataset {
  id: string
  name: string
  policyVersion: string
  status: 'frozen' | 'withdrawn'
  version: number
  manifestHash: string
  members: (DatasetMember & { sampleRevision: number })[]
  checkedAt?: string
  events: DatasetImpactEvent[]
}

const states = (campus: Campus) => campus.own('learning samples', () => new Map<string, SampleState>())
export const datasets = (campus: Campus) => campus.own('datasets', () => new Map<string, StoredDataset>())

type Decision = Entity<StoredDecision>
const prefix = 'sample-'

/** Made from what people decided with a reason; to tidy up, or to delete one's own, teaches nothing. */
const teaches = ({ data }: Decision) =>
  data.labelRevision > 0 &&
  data.reviewerId !== undefined &&
  ['violation', 'approved', 'restored'].includes(data.disposition)

/**
 * Gives the reason why a decision cannot become a verified sample, or undefined if it can. It does
 * not stop anyone from marking the sample as excluded.
 */
function ineligibility({ data }: Decision) {
  if (!data.body) return '原始内容快照缺失，不能核验。'
  if ((data.images?.length ?? 0) > 0 || data.videoId) return '含图片或视频，须另行完成媒体脱敏。'
}

function present(campus: Campus, decision: Decision): LearningSample {
  const { id, data } = decision
  const state = states(campus).get(id)
  // A verification counts only for the labels it was made with: checked at label revision 1 while
  // the decision is now at 2, the sample shows as 'superseded', whatever was stored.
  const isCurrent = state?.labelRevision === data.labelRevision
  return {
    recordId: id,
    targetId: data.targetId,
    sampleId: prefix + id,
    labelRevision: data.labelRevision,
    sampleRevision: state?.revision ?? 0,
    disposition: data.disposition,
    reasonTags: data.reasonTags ?? [],
    reasonText: data.reason,
    status: state ? (isCurrent ? state.status : 'superseded') : 'unverified',
    ineligibility: ineligibility(decision),
    sourceInput: { title: data.title, body: data.body },
    ...(state?.status === 'verified' && {
      modelInput: state.input,
      supervision: { reason: state.explanation },
    }),
  }
}

export const samples = (campus: Campus) =>
  campus
    .ofKind('contentDecision')
    .filter(teaches)
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    .map((decision) => ({ createdAt: decision.createdAt, sample: present(campus, decision) }))

interface Verification {
  recordId: string
  targetId: string
  expectedLabelRevision: number
  expectedSampleRevision: number
  status: 'verified' | 'excluded'
  input: { title: string; body: string }
  explanation: string
  isRedacted: boolean
  evidence: SampleEvidence[]
}

/**
 * Positions are those of slice, with the end left out: in 'abcdef', 2 to 4 has to quote 'cd'. An
 * empty quote is refused because an empty range would match it anywhere.
 */
const isExact = (text: string, start: number, end: number, quote: string) =>
  quote !== '' && text.slice(start, end) === quote

export function verifySample(campus: Campus, given: Verification) {
  const decision = campus.find(given.recordId, 'contentDecision')
  if (decision.data.targetId !== given.targetId || !teaches(decision)) {
    fail(404, 'NOT_FOUND', '样本不存在或已失效。')
  }
  const sample = present(campus, decision)
  // Both revisions must be the ones the person saw. A first verification expects sample revision 0
  // and is stored as 1; someone else who still sends 0 is then refused instead of overwriting it.
  if (
    sample.labelRevision !== given.expectedLabelRevision ||
    sample.sampleRevision !== given.expectedSampleRevision
  ) {
    fail(409, 'VERSION_CONFLICT', '标签或样本刚刚有了新版本，请核对后再保存。')
  }
  // An exclusion skips these checks, so it needs neither redacted words nor evidence.
  if (given.status === 'verified') checkVerified(sample, given)
  states(campus).set(given.recordId, {
    revision: sample.sampleRevision + 1,
    labelRevision: sample.labelRevision,
    status: given.status,
    input: given.input,
    explanation: given.explanation,
  })
}

function checkVerified(sample: LearningSample, { input, explanation, isRedacted, evidence }: Verification) {
  if (sample.ineligibility) fail(409, 'INELIGIBLE', sample.ineligibility)
  if (!input.body.trim() || !explanation.trim()) fail(400, 'INCOMPLETE', '请填写脱敏正文和核验后的理由。')
  if (!isRedacted) fail(400, 'NOT_CONFIRMED', '请先核对脱敏、原文对应关系与结论。')
  // Only a violation has to bring evidence, but evidence given for other dispositions is checked
  // below all the same.
  if (sample.disposition === 'violation' && evidence.length === 0) {
    fail(400, 'EVIDENCE_REQUIRED', '违规样本需要在原文和脱敏文本中选中对应证据。')
  }
  for (const { field, start, end, quote, sourceStart, sourceEnd, sourceQuote } of evidence) {
    // Each piece is matched twice, in the redacted text and in the source, with separate positions
    // because redaction can shift or replace the words.
    const isTrue =
      isExact(input[field], start, end, quote) &&
      isExact(sample.sourceInput[field], sourceStart, sourceEnd, sourceQuote)
    if (!isTrue) fail(400, 'INVALID_EVIDENCE', '选中的证据与文本不符，请重新选择。')
  }
}

/** Words of one story in two parts would let a test know its answers. */
function isolationOf(members: DatasetMember[]) {
  const splits = new Map<string, string>()
  for (const { group, split } of members) {
    // A group met for the first time falls back to its own split and passes; the refusal comes at
    // the first later member that puts the same group elsewhere.
    if ((splits.get(group) ?? split) !== split) return `分组“${group}”同时在两个分区里，请放入同一分区。`
    splits.set(group, split)
  }
}

/**
 * The hash is taken over JSON text, so the order of the members and of their keys counts as well
 * as their values.
 */
const hashOf = (members: StoredDataset['members']) =>
  createHash('sha256').update(JSON.stringify(members)).digest('hex')

function invalidMembers(campus: Campus, members: StoredDataset['members']) {
  const known = new Map(samples(campus).map(({ sample }) => [sample.sampleId, sample]))
  // Names at most one reason for each member, and an empty list means that all hold. Being
  // verified is not enough: a sample frozen at revision 2 and verified again as 3 is reported,
  // since its words may differ.
  return members.flatMap(({ sampleId, sampleRevision }) => {
    const sample = known.get(sampleId)
    if (!sample) return { sampleId, reason: '来源记录已删除' }
    if (sample.status === 'superseded') return { sampleId, reason: '标签已修订，需要重新核验' }
    if (sample.status !== 'verified') return { sampleId, reason: '样本已不再是核验通过' }
    return sample.sampleRevision === sampleRevision ? [] : { sampleId, reason: '样本已有新版本' }
  })
}

/** Looks at what a dataset stands on, and writes down when that has changed. */
export function checkDataset(campus: Campus, dataset: StoredDataset) {
  const { members, status, events } = dataset
  const invalid = invalidMembers(campus, members)
  const isolationError = isolationOf(members)
  const manifestValid = hashOf(members) === dataset.manifestHash
  const exportable = status === 'frozen' && invalid.length === 0 && !isolationError && manifestValid
  dataset.checkedAt = campus.clock.iso()
  const state = { exportable, invalid, isolationError, manifestValid, status }
  const last = events.at(-1)
  // Only the fields from pick are compared, as the id, revision and time of an event differ
  // anyway. A field added to state must be added to pick too; otherwise the spread fills in
  // today's value and its changes go unnoticed.
  const known = last && JSON.stringify({ ...state, ...pick(last) })
  if (known !== JSON.stringify(state)) {
    // Without an earlier event, known is undefined and the first check writes revision 1.
    const revision = (last?.revision ?? 0) + 1
    events.push({ id: campus.newId(), revision, observedAt: dataset.checkedAt, ...state })
  }
  return { exportable, invalid, isolationError }
}

const pick = ({ exportable, invalid, isolationError, manifestValid, status }: DatasetImpactEvent) => ({
  exportable,
  invalid,
  isolationError,
  manifestValid,
  status,
})

/**
 * With 25 events, the answer holds numbers 25 down to 6 and says that there are more.
 */
const shownEvents = 20

export function presentDataset(campus: Campus, dataset: StoredDataset): DatasetDetail {
  const { id, name, status, version, manifestHash, members, events } = dataset
  // The order of these properties matters: checkDataset runs in the spread, before checkedAt and
  // events are read, so the answer includes what this very check has found.
  return {
    id,
    name,
    status,
    count: members.length,
    version,
    manifestHash,
    ...checkDataset(campus, dataset),
    impactState: dataset.checkedAt ? { checkedAt: dataset.checkedAt } : null,
    impactEvents: events.slice(-shownEvents).reverse(),
    hasMoreImpactEvents: events.length > shownEvents,
    manifest: { members: members.map(({ sampleId, group, split }) => ({ sampleId, group, split })) },
  }
}

export function freezeDataset(
  campus: Campus,
  { name, policyVersion, members }: Pick<StoredDataset, 'name' | 'policyVersion' | 'members'>,
) {
  if (!name.trim() || !policyVersion.trim()) fail(400, 'INCOMPLETE', '请填写数据集名称和规则版本参考。')
  if (new Set(members.map(({ sampleId }) => sampleId)).size < members.length) {
    fail(400, 'REPEATED', '同一条样本只能加入一次。')
  }
  // Compares with the revisions the caller sent, so a sample verified again in the meantime is
  // refused. Only the first problem is reported, and nothing is stored until every check has
  // passed.
  const [invalid] = invalidMembers(campus, members)
  if (invalid) fail(409, 'INVALID_SAMPLE', `有样本已失效：${invalid.reason}。请移出后再冻结。`)
  const isolationError = isolationOf(members)
  if (isolationError) fail(409, 'NOT_ISOLATED', isolationError)
  const dataset: StoredDataset = {
    id: campus.newId(),
    name,
    policyVersion,
    status: 'frozen',
    version: 1,
    manifestHash: hashOf(members),
    members,
    events: [],
  }
  datasets(campus).set(dataset.id, dataset)
  // Writes the first event, the state against which later checks are compared.
  checkDataset(campus, dataset)
  return dataset
}
