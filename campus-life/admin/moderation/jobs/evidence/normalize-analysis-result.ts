// stays Chinese: as the tools
/** What a model answered, read with the doubt that any member may be missing or of another type. */

type Unsure = Record<string, unknown>

/**
 * Gives an empty object for null and plain values, so members can be read without a test each
 * time; they are then undefined and fall to a default. An array passes as an object too, but has
 * none of the named members.
 */
const objectOf = (value: unknown) => (typeof value === 'object' && value !== null ? value : {}) as Unsure
const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : [])
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
const textsOf = (value: unknown) => listOf(value).filter((one) => typeof one === 'string')

export type SourceField = 'title' | 'body' | 'board'
export interface Snapshot {
  title: string
  body: string
  board?: string
}

/**
 * Either problem is empty and field names the text to mark, or problem has words and field is
 * null. Only in the first case are start and end usable; otherwise they may be NaN.
 */
export interface Evidence {
  index: number
  kind: string
  sourceId: string
  quote: string
  explanation: string
  field: SourceField | null
  start: number
  end: number
  problem: string
}

const protections = [
  'dailyVenting',
  'reasonableCriticism',
  'complaintOrFeedback',
  'quotationOrReporting',
  'satireOrIrony',
] as const

/** Between the two halves of one character. */
const splits = (text: string, offset: number) =>
  /[\uD800-\uDBFF]/.test(text[offset - 1] ?? '') && /[\uDC00-\uDFFF]/.test(text[offset] ?? '')

function isExact(text: string, quote: string, start: unknown, end: unknown) {
  // Offsets sent as text are refused, not converted: '6' does not count as 6.
  if (!Number.isInteger(start) || !Number.isInteger(end)) return false
  const [from, to] = [start as number, end as number]
  // Checked before slicing, since slice accepts offsets that are negative or too large and quietly
  // adjusts them. An empty range is refused too, so an empty quote is never located.
  const isWithin = from >= 0 && from < to && to <= text.length
  // Equality alone is not enough: a quote that starts with the second half of an emoji can match
  // its slice, yet marking it would break the character in two.
  return isWithin && !splits(text, from) && !splits(text, to) && text.slice(from, to) === quote
}

function readEvidence(value: unknown, index: number, snapshot: Snapshot): Evidence {
  const item = objectOf(value)
  const kind = typeof item.kind === 'string' ? item.kind : 'text'
  const sourceId = textOf(item.sourceId)
  const quote = textOf(item.quote)
  // Title and body are always known, even when empty; the board counts only if the snapshot has
  // one.
  const isKnown = sourceId === 'title' || sourceId === 'body' || (sourceId === 'board' && !!snapshot.board)
  const field = isKnown ? (sourceId as SourceField) : null
  const { startOffset, endOffset } = item
  let problem = ''
  // The first reason that applies is kept. An entry without a kind was read as text above, so only
  // a stated other kind ends here.
  if (kind !== 'text') problem = '该媒体证据尚无可读取的原件关联，无法在此定位。'
  else if (!field) problem = '未保存这份来源文本，无法定位。'
  else if (!isExact(snapshot[field] ?? '', quote, startOffset, endOffset)) {
    problem = '引用或位置与已保存原稿不符，不能定位；请核对分析记录。'
  }
  return {
    index,
    kind,
    sourceId,
    quote,
    explanation: textOf(item.explanation),
    field: problem ? null : field,
    start: Number(startOffset),
    end: Number(endOffset),
    problem,
  }
}

export function normalizeAnalysisResult(value: unknown, snapshot: Snapshot = { title: '', body: '' }) {
  const result = objectOf(value)
  const coverage = objectOf(result.evidenceCoverage)
  const uncertainty = objectOf(result.uncertainty)
  const expression = objectOf(result.legitimateExpression)
  // Nothing is filtered out, so positions stay those of the model's answer, which its rules refer
  // to by index. The list also has to be ready before the rules, whose indexes are limited by its
  // length.
  const evidence = listOf(result.evidence).map((item, index) => readEvidence(item, index, snapshot))
  // Flags count only when they are exactly true, so a 'true' sent as text does not make the
  // coverage complete. Violations that cannot be read stay in the list under a placeholder code
  // and do not vanish.
  return {
    evidence,
    complete: coverage.complete === true,
    inspected: textsOf(coverage.inspectedSourceIds),
    missing: textsOf(coverage.missingSourceIds),
    uncertain: uncertainty.present === true,
    uncertaintyReasons: textsOf(uncertainty.reasons),
    protectedContexts: protections.filter((name) => expression[name] === true),
    summary: textOf(result.summary),
    recommendation: textOf(result.recommendation),
    rules: listOf(result.violations)
      .map(objectOf)
      .map((rule) => ({
        code: typeof rule.ruleCode === 'string' ? rule.ruleCode : '未知规则',
        explanation: textOf(rule.explanation),
        evidenceIndexes: listOf(rule.evidenceIndexes).filter(
          (one): one is number => Number.isInteger(one) && Number(one) >= 0 && Number(one) < evidence.length,
        ),
      })),
  }
}
