/*
 * Turns picked files into documents for the form, together with a line that tells the student what
 * happened. Nothing is added to the form here: the caller gets an Intake and puts its proofs in.
 * Files are prepared first and validated after that. Room is passed as a function because
 * preparing takes time and the number of free places can change meanwhile, so it is asked again
 * after the last wait.
 */
import { validateApplicationProofFile } from '../checkin/media/proofs'
import { tx } from '../i18n'
import { type FormProof, MAX_EXEMPTION_MEDIA_ITEMS } from './application-form'
import { prepareApplicationFile } from './material-files'

/** What became of picked files: new documents of the form, and the line that tells of them. */
export interface Intake {
  proofs: FormProof[]
  /** Something was left out. */
  refused: boolean
  notice: string
}

const entry = (id: string, file: File, captureSource: string): FormProof => ({
  id,
  name: file.name,
  size: file.size,
  file,
  captureSource,
})

const refusal = (notice: string): Intake => ({ proofs: [], refused: true, notice })

export async function takePhoto(picked: File, room: () => number): Promise<Intake> {
  let file: File
  try {
    file = await prepareApplicationFile(picked)
  } catch (error) {
    return refusal((error as Error).message)
  }
  // The file is judged as it will be sent: preparing may have changed both its size and its type.
  const verdict = validateApplicationProofFile(file)
  if (!verdict.ok) {
    return refusal(
      verdict.error === 'size'
        ? tx('图片不能超过 10 MB。', 'Images must not exceed 10 MB.')
        : tx(
            '材料仅支持 PDF、JPEG、PNG 或 WebP 文件。',
            'Supporting material must be a PDF, JPEG, PNG or WebP file.',
          ),
    )
  }
  if (room() === 0) {
    return refusal(
      tx(
        `已达到 ${MAX_EXEMPTION_MEDIA_ITEMS} 个凭证上限。`,
        `Maximum of ${MAX_EXEMPTION_MEDIA_ITEMS} proof items reached.`,
      ),
    )
  }
  return {
    proofs: [entry(`proof-${Date.now()}`, file, 'IN_APP_CAMERA')],
    refused: false,
    notice: tx('已拍摄 1 张凭证照片。', 'Captured 1 proof photo.'),
  }
}

/** As many as fit, in the order in which they were chosen. */
export async function takeChosen(chosen: File[], room: () => number): Promise<Intake> {
  const prepared: File[] = []
  // The first cut only saves work: of five files with room for three, the last two aren't even
  // prepared.
  for (const one of chosen.slice(0, room())) {
    const file = await prepareApplicationFile(one).catch(() => null)
    if (file && validateApplicationProofFile(file).ok) prepared.push(file)
  }
  // If one of those three fails and room is still three, two are kept and three count as rejected:
  // the failed one and the two cut off earlier.
  const kept = prepared.slice(0, room())
  const rejected = chosen.length - kept.length
  if (kept.length === 0) {
    return refusal(
      tx(
        '材料仅支持不超过 10 MB 的 PDF、JPEG、PNG 或 WebP 文件。',
        'Supporting material must be a PDF, JPEG, PNG or WebP file up to 10 MB.',
      ),
    )
  }
  // Several ids can fall into the same millisecond, so a random ending tells them apart; padding
  // keeps it at four characters.
  const id = () => `proof-${Date.now()}-${Math.random().toString(36).slice(2, 6).padEnd(4, '0')}`
  const others =
    rejected > 0
      ? tx(
          `，另有 ${rejected} 个文件因格式、大小或数量限制未添加`,
          `; ${rejected} file(s) were rejected by format, size, or count limits`,
        )
      : ''
  return {
    proofs: kept.map((file) => entry(id(), file, 'FILE_PICKER')),
    refused: rejected > 0,
    notice: `${tx(`已添加 ${kept.length} 个文件`, `Added ${kept.length} file(s)`)}${others}${tx('。', '.')}`,
  }
}
