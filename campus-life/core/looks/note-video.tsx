import { useState } from 'react'
import { translate } from '../words/language'
import { ErrorLine } from './feedback'
import { useUiLanguage } from './use-device-preferences'

/** The video of a note; another address starts over. */
export function NoteVideo({ src, poster }: { src: string; poster?: string }) {
  return <Player key={src} src={src} poster={poster} />
}

function Player({ src, poster }: { src: string; poster?: string }) {
  useUiLanguage()
  const [failed, setFailed] = useState(false)
  return (
    <>
      {/* biome-ignore lint/a11y/useMediaCaption: members upload their videos without captions */}
      <video
        src={src}
        poster={poster}
        controls
        playsInline
        preload="none"
        aria-label={translate('笔记视频')}
        onError={() => setFailed(true)}
      />
      {failed && <ErrorLine text="视频暂时无法播放，请刷新页面重试，或检查浏览器是否支持该视频编码。" />}
    </>
  )
}
