/*
 * Turns a timetable photo into lessons by posting it to a recognition endpoint, or plays the same
 * phases over a built-in sample. The real path checks the file, then the endpoint, and only then
 * uses the network; the answer goes through the parser that also builds the sample. Both paths
 * report progress through onPhase and stop on the caller's signal.
 */
import { pause } from '../data/attempts'
import { type Lesson, parseRecognizedLessons } from './lesson'
import { SAMPLE_LESSONS } from './sample-lessons'

const PHASES = ['preparing', 'recognizing', 'organizing'] as const
export type RecognitionPhase = (typeof PHASES)[number]

const REFUSALS: Record<number, string> = {
  401: '登录状态已失效，请重新登录后识别。',
  403: '登录状态已失效，请重新登录后识别。',
  413: '图片过大，请缩小后重新上传。',
  422: '未能完整识别课程与星期，请上传清晰、完整的周课表或 Sections 明细，原课表已保留。',
  429: '课表识别次数较多，请稍后再试，原课表已保留。',
}

export function validateTimetablePhoto(file: Blob): void {
  if (!['image/jpeg', 'image/png', 'image/webp'].includes(file.type)) {
    throw new Error('请上传 JPG、PNG 或 WebP 格式的课表照片。')
  }
  // The limit is inclusive: exactly 10,485,760 bytes pass, one more is refused.
  if (file.size === 0 || file.size > 10 * 1024 * 1024) {
    throw new Error('图片不能为空，大小不能超过 10 MB。')
  }
}

/** Sends a photo of a timetable and returns the lessons on it. Its errors carry the text to show. */
export async function recognizeTimetablePhoto(
  file: Blob,
  signal: AbortSignal,
  onPhase: (phase: RecognitionPhase) => void,
  endpoint = '',
): Promise<Lesson[]> {
  validateTimetablePhoto(file)
  if (!endpoint) throw new Error('课表识别服务尚未接入，当前照片未上传。可先查看示例课表。')
  // Only a path on the own origin passes, because the request carries cookies; a protocol-relative
  // address fails at its second slash.
  if (!/^\/api\/[\w/-]+$/.test(endpoint)) throw new Error('识别接口配置无效。')

  onPhase('preparing')
  const body = new FormData()
  body.append('image', file)
  onPhase('recognizing')
  const answer = await fetch(endpoint, { method: 'POST', body, credentials: 'same-origin', signal })
  // fetch resolves on 4xx and 5xx too, so the status has to be checked here.
  if (!answer.ok) throw new Error(REFUSALS[answer.status] ?? '课表识别服务暂时不可用，请稍后重试。')
  if (!answer.headers.get('content-type')?.includes('application/json')) {
    throw new Error('课表识别接口尚未正确接入。')
  }
  onPhase('organizing')
  return parseRecognizedLessons(await answer.json())
}

/** Walks through the same phases and shows a sample, without sending anything. */
export async function recognizeSampleTimetable(
  signal: AbortSignal,
  onPhase: (phase: RecognitionPhase) => void,
): Promise<Lesson[]> {
  for (const phase of PHASES) {
    // A signal aborted beforehand ends the walk before the first phase is reported.
    if (signal.aborted) throw cancelled()
    onPhase(phase)
    await pause(550, signal, cancelled)
  }
  return SAMPLE_LESSONS
}

const cancelled = () => new DOMException('已取消', 'AbortError')
