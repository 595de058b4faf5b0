/*
 * Shows one picture with an optional caption, or a line of text where the picture is missing or
 * failed to load.
 */
import { useState } from 'react'
import { translate, useUiLanguage } from '../../core'

/** A picture with its caption. */
export function NotePhoto({ src, alt, caption }: { src?: string; alt: string; caption?: string }) {
  useUiLanguage()
  // Holds the failed address, so a new `src` is tried again.
  const [failed, setFailed] = useState<string>()
  return (
    <figure className="note-photo">
      {src && src !== failed ? (
        <img src={src} alt={alt} decoding="async" onError={() => setFailed(src)} />
      ) : (
        <p>{translate('图片暂不可用')}</p>
      )}
      {caption && <figcaption>{caption}</figcaption>}
    </figure>
  )
}
