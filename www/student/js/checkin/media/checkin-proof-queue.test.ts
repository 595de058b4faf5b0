// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { UserFacingError } from '../../api'
import type { TransferState } from '../checkin-experience'
import type { PendingUpload, ProofDraft } from './checkin-drafts'
import {
  proofQueueFooterHtml,
  proofQueueRowHtml,
  proofQueueStage,
  proofQueueState,
  updateProofQueue,
} from './checkin-proof-queue'
import { proofStatusMark } from './proof-status-mark'

const draft = (further: Partial<ProofDraft> = {}): ProofDraft => ({
  id: 'd1',
  type: 'image',
  fileName: 'a.jpg',
  byteCount: 1,
  durationSeconds: null,
  url: '',
  ...further,
})
/**
 * The casts allow partial objects: they hold just the fields these tests rely on.
 */
const uploaded = { objectUploaded: true } as PendingUpload
const error = { message: 'cut off' } as UserFacingError
/**
 * Without a phase it is the turn of d1 but no progress has been reported yet; a percent of null
 * means the length is unknown.
 */
const sending = (phase?: string, percent?: number | null) =>
  ({
    drafts: [draft()],
    mediaNotice: null,
    finish: { submitting: true },
    uploadDraftId: 'd1',
    uploadProgress: phase ? { phase, percent } : null,
  }) as TransferState
const resting: TransferState = { ...sending(), finish: { submitting: false }, uploadDraftId: null }

// Dash and gap of a full ring add up to 56.5487, which is 2π × 9. At 25% the dash is a quarter of
// that, 14.1372. The waiting pair adds up to 7.0686, an eighth, so its pattern repeats eight times
// around. The rows also fix which fact wins: a mediaId over an old upload failure, a new try over
// that failure, and a refusal by the server over a running upload.
test.each<[string, Partial<ProofDraft>, TransferState, string, string, string]>([
  ['before a submission', {}, resting, 'waiting', '待提交', '2.1206 4.9480'],
  ['until its turn', {}, { ...sending(), uploadDraftId: 'd2' }, 'waiting', '等待上传', '2.1206 4.9480'],
  ['when its turn comes', {}, sending(), 'preparing', '准备中', '38.4531 18.0956'],
  ['on its way', {}, sending('UPLOADING', 25), 'uploading', '25%', '14.1372 42.4115'],
  ['on a way of unknown length', {}, sending('UPLOADING', null), 'uploading', '上传中', '38.4531 18.0956'],
  ['when it has arrived', {}, sending('CONFIRMING'), 'verifying', '确认中', '38.4531 18.0956'],
  ['arrived before a reload', { pendingUpload: uploaded }, resting, 'verifying', '确认中', '38.4531 18.0956'],
  [
    'verified at last',
    { mediaId: 'm', uploadFailure: { code: 'X' } },
    resting,
    'verified',
    '已验证',
    '56.5487 0.0000',
  ],
  ['after a failure', { uploadFailure: { code: 'X' } }, resting, 'failed', '需重试', '56.5487 0.0000'],
  [
    'when it is tried again',
    { uploadFailure: { code: 'X' } },
    sending(),
    'preparing',
    '准备中',
    '38.4531 18.0956',
  ],
  [
    'refused for good',
    { processingFailure: { mediaId: 'm', code: 'X' } },
    sending(),
    'failed',
    '校验失败',
    '56.5487 0.0000',
  ],
])('a file %s', (_name, further, ui, state, label, dash) => {
  const status = proofQueueState(draft(further), ui)
  expect(status).toMatchObject({ state, label })
  expect(proofStatusMark(status).dash).toBe(dash)
})

test('the steps of a submission go from uploading to verifying to submitting', () => {
  // No drafts at all still count as uploading. At 100 percent the stage is already verifying,
  // though the phase still says UPLOADING.
  const stages = [
    { ...sending(), drafts: [] },
    sending('UPLOADING', 99),
    sending('UPLOADING', 100),
    sending('SUBMITTING'),
  ]
  expect(stages.map(proofQueueStage)).toEqual([0, 0, 1, 2])
})

test('progress is written into the page as it stands; what does not fit there changes nothing', () => {
  const ui = sending('UPLOADING', 40)
  const parts = { media: '', title: '现场照片 1', metadata: '' }
  // The row is drawn at 40 percent inside the wrapper of a running submission; the updates below
  // work on this markup without drawing it again.
  document.body.innerHTML = `<div class="checkin-finished is-submitting"><ul>${proofQueueRowHtml(ui.drafts[0]!, ui, parts)}</ul>${proofQueueFooterHtml(ui)}</div>`
  const fill = document.querySelector<HTMLElement>('.proof-queue-track > i')!

  expect(updateProofQueue(document.body, sending('UPLOADING', 70))).toBe(true)
  expect(fill.style.width).toBe('70%')
  // PROCESSING carries no percent, yet the bar has to end up full.
  expect(updateProofQueue(document.body, sending('PROCESSING'))).toBe(true)
  expect(fill.style.width).toBe('100%')
  expect(document.querySelector('[aria-current]')?.textContent).toContain('确认凭证')

  const before = document.body.innerHTML
  // Three changes that need a new drawing: a second file without a row, an error of the whole
  // submission, and a file refused for good.
  const more = { ...sending(), drafts: [draft(), draft({ id: 'd2' })] }
  const failed = { ...sending(), finish: { submitting: true, error } }
  const refused = { ...sending(), drafts: [draft({ processingFailure: { mediaId: 'm', code: 'X' } })] }
  expect([more, failed, refused].map((one) => updateProofQueue(document.body, one))).toEqual([
    false,
    false,
    false,
  ])
  // A refused update must not leave half of its changes behind, so the markup is compared as a
  // whole.
  expect(document.body.innerHTML).toBe(before)

  // This row was drawn with a failure. Progress alone would not take its error away, so the update
  // has to return false even though the draft's id matches.
  const failedRow = proofQueueRowHtml(draft({ uploadFailure: { code: 'X' } }), resting, parts)
  document.querySelector('ul')!.innerHTML = String(failedRow)
  expect(updateProofQueue(document.body, sending('UPLOADING', 10)), 'its error would stay').toBe(false)
})
