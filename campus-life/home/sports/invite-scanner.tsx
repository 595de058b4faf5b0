/*
 * Reads an invitation out of camera pictures. One effect owns the camera for as long as the dialog
 * is mounted: it builds a detector, asks for the stream, plays it in the video element, then reads
 * a picture, waits and reads again until a code turns up. The text found passes through
 * parseInviteCode, so the parent's onCode gets a bare code. Cleanup and a failed start both end in
 * release, which lowers isOpen; the asynchronous steps look at that flag before they go on.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { ErrorLine, messageOf, TrappedModal, translate } from '../../core'
import { createQrDetector } from './qr-detector'
import { parseInviteCode } from './sports-addresses'

const PAUSE_MS = 300

function cameraFailure(error: unknown) {
  // A thrown value may be null or undefined, and destructuring that would throw again.
  const { name } = (error ?? {}) as { name?: string }
  if (name === 'NotAllowedError') return '相机权限被拒绝。请允许相机权限，或返回输入邀请码。'
  if (name === 'NotFoundError') return '没有找到可用相机，请返回输入邀请码。'
  return messageOf(error, '无法打开相机，请返回输入邀请码。')
}

/** Looks through the camera until it sees an invitation. */
export function InviteScanner({
  sportsOrigin,
  onCode,
  onClose,
}: {
  sportsOrigin: string
  onCode: (code: string) => void
  onClose: () => void
}) {
  const picture = useRef<HTMLVideoElement>(null)
  const [error, setError] = useState('')
  // The effect runs once per mount, yet through these two it calls the newest props.
  const found = useEffectEvent((text: string) => onCode(parseInviteCode(text, sportsOrigin)))
  const close = useEffectEvent(onClose)

  useEffect(() => {
    const video = picture.current!
    let isOpen = true
    let timer: number | undefined
    let stream: MediaStream | undefined

    function release() {
      isOpen = false
      clearTimeout(timer)
      for (const track of stream?.getTracks() ?? []) track.stop()
      video.srcObject = null
    }

    async function start() {
      const detector = await createQrDetector()
      if (!isOpen) return
      stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: { ideal: 'environment' } },
        audio: false,
      })
      // Closing while the permission question was open ran release with no stream yet, so the
      // tracks that came late are stopped here.
      if (!isOpen) return release()
      video.srcObject = stream
      await video.play()

      async function look() {
        try {
          const [code] = await detector.detect(video)
          if (!isOpen) return
          // For a QR code that is no invitation parseInviteCode throws; the catch below shows why,
          // and the looking goes on.
          if (code?.rawValue) return found(code.rawValue)
        } catch (failure) {
          if (isOpen) setError(messageOf(failure, '暂时无法识别二维码。'))
        }
        // The next look is planned after this one has ended, so two readings never overlap.
        if (isOpen) timer = window.setTimeout(look, PAUSE_MS)
      }
      if (isOpen) void look()
    }

    start().catch((failure) => {
      if (!isOpen) return
      release()
      setError(cameraFailure(failure))
    })
    const onHidden = () => document.hidden && close()
    document.addEventListener('visibilitychange', onHidden)
    return () => {
      release()
      document.removeEventListener('visibilitychange', onHidden)
    }
  }, [])

  return (
    <TrappedModal title="扫描入班二维码" onClose={onClose}>
      <div className="ui-sheet-body sport-scanner">
        <div className="sport-finder">
          <video ref={picture} muted playsInline />
        </div>
        <ErrorLine text={error} />
        <p>{translate('请将老师提供的二维码放入画面中；识别后再确认班级。')}</p>
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn" onClick={onClose}>
          {translate('返回输入邀请码')}
        </button>
      </div>
    </TrappedModal>
  )
}
