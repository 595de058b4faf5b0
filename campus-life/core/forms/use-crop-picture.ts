/*
 * Reads a picture from a file, an address or a preset, decodes it and holds it for the editor. The
 * three loaders hand `load` a way to read, and `load` runs it in `take`, which numbers the turns.
 * The ref `current` owns the bitmap and the object URL that have to be released; the state shows
 * the same picture to React.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { messageOf } from '../data/errors'
import { COVER_PRESETS } from './cover-presets'

export interface CropPicture {
  url: string
  bitmap: ImageBitmap
  /** Set while it is a preset. */
  preset: string | null
  /**
   * True for an object URL made here, which has to be revoked; addresses that were passed in are
   * left alone.
   */
  isOwnUrl: boolean
}

const UNREADABLE = '图片无法读取，请重新选择。'
const UNREACHABLE = '封面图片暂时无法读取。'

function release(picture: CropPicture | null) {
  picture?.bitmap.close()
  if (picture?.isOwnUrl) URL.revokeObjectURL(picture.url)
}

/** The picture in the editor. One thing happens at a time, and what comes too late is dropped. */
export function useCropPicture() {
  const [picture, setPicture] = useState<CropPicture | null>(null)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  // Beside the state, so that `load` and the cleanup reach the latest picture while the callbacks
  // stay the same.
  const current = useRef<CropPicture | null>(null)
  const turn = useRef(0)

  /** Runs while the editor is busy with it. A later turn, or the editor's end, makes its result worthless. */
  const take = useCallback(async (work: (isCurrent: () => boolean) => Promise<void>, fallback: string) => {
    turn.current += 1
    const own = turn.current
    // If turn 2 starts while turn 1 is running, 1 no longer equals 2: the first one's error isn't
    // shown, and `busy` stays until the second ends.
    const isCurrent = () => own === turn.current
    setBusy(true)
    setError('')
    try {
      await work(isCurrent)
    } catch (failure) {
      if (isCurrent()) setError(messageOf(failure, fallback))
    }
    if (isCurrent()) setBusy(false)
  }, [])

  const load = useCallback(
    (read: () => Promise<{ blob: Blob; url?: string; preset?: string }>, message: string) =>
      take(async (isCurrent) => {
        const loaded = await read()
          .then(async ({ blob, ...rest }) => ({ blob, ...rest, bitmap: await createImageBitmap(blob) }))
          .catch(() => {
            throw new Error(message)
          })
        // Nobody else holds this bitmap yet, and no object URL has been made for it.
        if (!isCurrent()) return loaded.bitmap.close()
        // Released only now that the new one is decoded, so a failed load leaves the old picture
        // usable.
        release(current.current)
        current.current = {
          url: loaded.url ?? URL.createObjectURL(loaded.blob),
          bitmap: loaded.bitmap,
          preset: loaded.preset ?? null,
          isOwnUrl: !loaded.url,
        }
        setPicture(current.current)
      }, message),
    [take],
  )

  const loadFile = useCallback((file: Blob) => load(async () => ({ blob: file }), UNREADABLE), [load])
  const loadAddress = useCallback(
    (url: string) => load(async () => ({ blob: await (await fetch(url)).blob(), url }), UNREADABLE),
    [load],
  )
  const loadPreset = useCallback(
    (key: string) =>
      load(async () => {
        const url = COVER_PRESETS.find((preset) => preset.key === key)!.picture
        const answer = await fetch(url)
        // `fetch` also resolves for a 404, whose body is no picture.
        if (!answer.ok) throw new Error(UNREACHABLE)
        return { blob: await answer.blob(), url, preset: key }
      }, UNREACHABLE),
    [load],
  )

  useEffect(
    () => () => {
      // A load still running then finds itself outdated and closes its own bitmap.
      turn.current += 1
      release(current.current)
      current.current = null
    },
    [],
  )

  return { picture, busy, error, setError, take, loadFile, loadAddress, loadPreset }
}
