// stays Chinese: as the tools
import { useEffect, useRef, useState } from 'react'
import type { AIAnalysisEvidence, PreparedImageInfo } from '../../../../../contracts/moderation'
import { ErrorLine } from '../../../../core'
import {
  checkEvidenceImage,
  type EvidenceRegion,
  imageIndexOf,
  type MediaContext,
  noOriginal,
} from './check-evidence-image'

/**
 * Milliseconds for one whole check: both requests, the download and the digest share it.
 */
const timeLimit = 20_000
const sizeLimit = 12 * 1024 * 1024
/**
 * Both the reason given to abort and the words shown. check compares the signal's reason with it
 * to tell a timeout from a check that was replaced or unmounted.
 */
const tooLate = '图片读取超时，请重试。'
/**
 * The session's cookies go along, and no-store keeps the pictures out of the browser's HTTP cache.
 */
const privately = { credentials: 'same-origin', cache: 'no-store' } as const

async function sha256(bytes: ArrayBuffer) {
  const digest = await crypto.subtle.digest('SHA-256', bytes)
  // Each byte becomes two lowercase digits, 10 giving 0a. Without the padding a digest with a
  // small byte would come out short and never equal the recorded one.
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** The picture that was analysed, if every trace of it agrees, with the region that was found. */
async function readImage(evidence: AIAnalysisEvidence, context: MediaContext, signal: AbortSignal) {
  // The index stays text, so picture 0 is '0', which is truthy and passes the test below.
  const index = imageIndexOf(evidence.sourceId)
  if (!context.contentVersionId || !index) throw new Error(noOriginal)
  const version = encodeURIComponent(context.contentVersionId)
  const address = `/api/admin/community/content-versions/${version}/prepared-images/${index}`
  const about = await fetch(`${address}/info`, { ...privately, signal })
  if (!about.ok) throw new Error('无法读取原稿图片，请核对权限或稍后重试。')
  // The record is checked before the picture is requested, so a mismatch costs no download. The
  // region returned carries the digest that the bytes must have.
  const region = checkEvidenceImage(evidence, (await about.json()) as PreparedImageInfo, context)
  const picture = await fetch(address, { ...privately, signal })
  if (!picture.ok || picture.headers.get('content-type') !== 'image/png') {
    throw new Error('原稿图片读取失败。')
  }
  const bytes = await picture.arrayBuffer()
  if (bytes.byteLength > sizeLimit) throw new Error('图片超过预览大小限制。')
  // Ties the downloaded bytes to the record just checked; a region is only meaningful on exactly
  // that picture.
  if ((await sha256(bytes)) !== region.hash) throw new Error('图片内容校验失败，不能显示证据区域。')
  return { region, bytes }
}

export function EvidenceImageViewer({
  evidence,
  context,
  index,
}: {
  evidence: AIAnalysisEvidence
  context: MediaContext
  index: number
}) {
  // Region and address are set and cleared together, so a box is never drawn over the picture of
  // another check.
  const [shown, setShown] = useState<{ region: EvidenceRegion; address: string } | null>(null)
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)
  const checking = useRef<AbortController>(undefined)
  // Kept in a ref because the cleanup below runs with the first render's closure and would not see
  // a later state. Each object URL holds its bytes in memory until it is revoked.
  const address = useRef('')
  const number = index + 1

  function drop(words = '') {
    URL.revokeObjectURL(address.current)
    setShown(null)
    setError(words)
  }
  useEffect(
    () => () => {
      checking.current?.abort()
      URL.revokeObjectURL(address.current)
    },
    [],
  )

  async function check() {
    checking.current?.abort()
    const mine = new AbortController()
    checking.current = mine
    // The reason is a plain string, so what gets thrown on a timeout is not an Error; the handling
    // below allows for that.
    const timer = setTimeout(() => mine.abort(tooLate), timeLimit)
    setBusy(true)
    drop()
    try {
      const { region, bytes } = await readImage(evidence, context, mine.signal)
      // Hashing does not listen to the signal. If the panel closed meanwhile, going on would
      // create an object URL after the cleanup had already run.
      mine.signal.throwIfAborted()
      address.current = URL.createObjectURL(new Blob([bytes], { type: 'image/png' }))
      setShown({ region, address: address.current })
    } catch (failure) {
      // Another press, or the end of the panel: what is shown is no longer this check's.
      if (mine.signal.aborted && mine.signal.reason !== tooLate) return
      const words = failure instanceof Error && !mine.signal.aborted ? failure.message : ''
      setError(mine.signal.aborted ? tooLate : words || '图片定位失败。')
    } finally {
      clearTimeout(timer)
    }
    // Placed after the try and not in finally, because the early return for a replaced check must
    // skip it: busy then belongs to the newer check. The timer is cleared in both cases.
    setBusy(false)
  }

  const region = shown?.region
  return (
    <section aria-label={`图片证据 ${number}`}>
      {shown && region && (
        <>
          <figure>
            <img
              src={shown.address}
              alt={`证据 ${number} 对应原稿图片`}
              onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
                // The region is in fractions and its box in percent, 0.5 becoming 50%, so a
                // picture of other dimensions would still show a plausible box. Hence the
                // comparison with the recorded size.
                const isSame = naturalWidth === region.imageWidth && naturalHeight === region.imageHeight
                if (!isSame) drop('图片尺寸与准备记录不符。')
              }}
              onError={() => drop('图片无法显示，请重试。')}
            />
            <i
              style={{
                left: `${region.x * 100}%`,
                top: `${region.y * 100}%`,
                width: `${region.width * 100}%`,
                height: `${region.height * 100}%`,
              }}
            />
          </figure>
          <p className="ui-small ui-soft">
            框选区域来自分析记录，请人工核对；原件核验不代表模型已查看或结论成立。
          </p>
        </>
      )}
      <ErrorLine text={error} />
      <button type="button" className="ui-btn is-small" disabled={busy} onClick={check}>
        {busy ? '正在核验图片…' : shown ? '重新核验图片' : `查看图片证据 ${number}`}
      </button>
    </section>
  )
}
