/*
 * Builds the records of simulated exercises and keeps them in the browser's storage. The evidence
 * goes through simulatedProof first, simulatedRecord then joins it with the exercise, and
 * keepSimulatedRecord stores the list. A blob is written into the record as a data address, so it
 * can be shown after a reload, but it takes up storage with its whole content.
 */
import type { ExerciseRecordView, RecordProof } from './api'
import { uuid } from './api/uuid'
import { browserStorage } from './browser-storage'
import type { ProofDraft } from './checkin/media/checkin-drafts'
import type { LiveExercise } from './checkin/session'
import { SPORT_OPTIONS } from './checkin/sports-catalog'
import { tx } from './i18n'

const KEY = 'quelmaris.sports.demo.records.v1'
const MOST = 20

type SimulatedProof = RecordProof & { name: string; source: string }

/** A record of the simulation, with its evidence in it. It differs from the real ones in what nobody reviewed. */
export type SimulatedCheckinRecord = Omit<
  ExerciseRecordView,
  'sessionId' | 'hours' | 'teacherPublicFeedback' | 'proofFiles'
> & { sessionId: null; hours: null; teacherPublicFeedback: null; proofFiles: SimulatedProof[] }

/** The screens read both alike: a credit that isn't a number is shown as none. */
export const asRecords = (records: SimulatedCheckinRecord[]) => records as unknown as ExerciseRecordView[]

/**
 * Checks just the fields named here; the others are taken as stored. A null entry gives undefined
 * for its id and is dropped.
 */
const isRecord = (one: Partial<SimulatedCheckinRecord> | null) =>
  typeof one?.id === 'string' && typeof one.sportType === 'string' && Array.isArray(one.proofFiles)

/**
 * No storage, no entry, broken JSON and anything but an array all give an empty list. A single odd
 * entry is left out without losing the rest.
 */
export function readSimulatedRecords(): SimulatedCheckinRecord[] {
  try {
    const stored = JSON.parse(browserStorage()?.getItem(KEY) ?? '[]')
    return Array.isArray(stored) ? stored.filter(isRecord) : []
  } catch {
    return []
  }
}

/** The list with the new record in front, once the browser has kept it; throws when there is no room. */
export function keepSimulatedRecord(record: SimulatedCheckinRecord, records: SimulatedCheckinRecord[]) {
  // With 20 records kept, the new one goes in front and the last falls out. The caller's list
  // stays as it was.
  const kept = [record, ...records].slice(0, MOST)
  const storage = browserStorage()
  if (!storage) throw new Error('No storage')
  // A full storage throws here and the error is passed on. If it were swallowed, the student would
  // see a record that is gone after a reload.
  storage.setItem(KEY, JSON.stringify(kept))
  return kept
}

const dataAddress = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(new Error())
    reader.readAsDataURL(blob)
  })

export async function simulatedProof({
  type,
  fileName,
  blob,
  url,
  durationSeconds,
}: ProofDraft): Promise<SimulatedProof> {
  const name = fileName || tx('运动凭证', 'Workout evidence')
  // Without a blob the draft's url is kept as it is. A blob that can't be read rejects the whole
  // proof.
  return { name, fileName: name, type, durationSeconds, source: blob ? await dataAddress(blob) : url }
}

const two = (part: number) => String(part).padStart(2, '0')
/**
 * Put together from local parts, since toISOString gives the date in UTC: at 01:30 on 5 March in
 * UTC+8 that would still be 4 March. Months count from 0, hence the 1 added.
 */
const localDate = (at: Date) => [at.getFullYear(), two(at.getMonth() + 1), two(at.getDate())].join('-')
const localTime = (at: Date) => [at.getHours(), at.getMinutes(), at.getSeconds()].map(two).join(':')

/**
 * The template comes first and the fields after it win, so what isn't set here keeps the
 * template's value. An exercise without an end ends now, and 90,999 milliseconds count as 90 full
 * seconds. An empty custom name falls back to the catalog's Chinese name, then to the code.
 */
export function simulatedRecord(
  template: ExerciseRecordView,
  { details, startedAt, endedAt, activeDurationMillis, accumulatedMs }: LiveExercise,
  description: string,
  proofFiles: SimulatedProof[],
  now = new Date(),
): SimulatedCheckinRecord {
  const { sportType: code, customSportName, creditType } = details
  const count = (kind: RecordProof['type']) => proofFiles.filter(({ type }) => type === kind).length
  return {
    ...template,
    id: uuid(),
    businessDate: localDate(now),
    sessionId: null,
    sportCode: code,
    serverStatus: 'SUBMITTED',
    reviewResult: null,
    reviewPublicComment: '本机模拟记录，未送交审核',
    teacherPublicFeedback: null,
    hours: null,
    creditType,
    sportType: customSportName || (SPORT_OPTIONS.find(({ value }) => value === code)?.zh ?? code),
    submittedAt: `${localDate(now)} ${localTime(now)}`,
    startTime: new Date(startedAt).toISOString(),
    endTime: new Date(endedAt ?? now).toISOString(),
    actualDurationSeconds: Math.floor((activeDurationMillis ?? accumulatedMs) / 1000),
    note: description,
    proofFiles,
    proofPhotoCount: count('image'),
    proofVideoCount: count('video'),
    proofSummary: '本机模拟凭证',
  }
}
