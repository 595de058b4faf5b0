/*
 * Takes a chosen picture through decoding, recognition and confirmation, then saves the lessons
 * together with the id and version of the timetable they are meant to replace. Choosing,
 * recognizing and discarding each take a new turn, an AbortController in a shared ref. Taking one
 * aborts the turn before it, and work that ends late checks its turn before it touches the state.
 * A recognized photo waits in `pending` until `confirm` stores it, while the sample goes straight
 * to `onSample` and is not stored here.
 */
import { useEffect, useRef, useState } from 'react'
import {
  CampusApiError,
  type Lesson,
  messageOf,
  type RecognitionPhase,
  recognizeSampleTimetable,
  recognizeTimetablePhoto,
  runCommand,
  useTask,
  validateTimetablePhoto,
} from '../../core'

const TIME_LIMIT = 60_000
/**
 * Given as the abort reason, so that `recognize` can tell a run that ran out of time from one that
 * failed or was replaced.
 */
const TIMED_OUT = 'timeout'

export interface PendingTimetableImport {
  lessons: Lesson[]
  fileName: string
  accountId: string
  /** The timetable that was there when the photo was read: the backend refuses to replace another. */
  replaces: StoredTable | undefined
}

interface StoredTable {
  id: string
  version: number
}

/** Proves that the browser can draw the picture. */
async function checkPhoto(file: File) {
  validateTimetablePhoto(file)
  // Decoding is the test itself. The bitmap is closed at once to free its memory, and a failed
  // decode becomes a message the student can read.
  await createImageBitmap(file).then(
    (picture) => picture.close(),
    () => {
      throw new Error('照片无法读取，请重新选择。')
    },
  )
}

/** Where a chosen photo can be seen until another takes its place. */
function usePreview(photo: File | null) {
  const [address, setAddress] = useState('')
  useEffect(() => {
    if (!photo) return setAddress('')
    const next = URL.createObjectURL(photo)
    setAddress(next)
    // An object URL keeps the file in memory until it is revoked, so each one is released when the
    // photo changes or the component goes.
    return () => URL.revokeObjectURL(next)
  }, [photo])
  return address
}

/** From a photo of a timetable to the stored one. Nothing is written before the student has confirmed it. */
export function useTimetableImport({
  refresh,
  accountId,
  table,
  onSample,
  onImported,
}: {
  /** Reads the workspace again. */
  refresh(): Promise<void>
  accountId: string
  table?: StoredTable
  onSample(lessons: Lesson[]): void
  onImported(): void
}) {
  const [isOpen, setOpen] = useState(false)
  const [photo, setPhoto] = useState<File | null>(null)
  const [reading, setReading] = useState(false)
  const [phase, setPhase] = useState<RecognitionPhase | null>(null)
  const [sample, setSample] = useState(false)
  const [pending, setPending] = useState<PendingTimetableImport | null>(null)
  const [overtaken, setOvertaken] = useState(false)
  const { busy, error, setError, run: save } = useTask()
  const preview = usePreview(photo)
  // The latest choice or run: what an earlier one brings is dropped.
  const latest = useRef(new AbortController())
  // Async work keeps the `accountId` of the render it began in; comparing it with this ref shows
  // whether the account has changed since.
  const account = useRef(accountId)

  function takeTurn() {
    latest.current.abort()
    latest.current = new AbortController()
    return latest.current
  }

  function discard() {
    // This comes first: running work loses its turn and cannot refill what is cleared below.
    takeTurn()
    setReading(false)
    setPhase(null)
    setSample(false)
    setPending(null)
    setPhoto(null)
    setError('')
    setOpen(false)
  }

  useEffect(() => {
    account.current = accountId
    return () => {
      latest.current.abort()
      latest.current = new AbortController()
      setPhase(null)
      setPending(null)
      setPhoto(null)
      setOpen(false)
    }
  }, [accountId])

  async function choose(file: File | undefined) {
    if (!file) return
    const turn = takeTurn()
    setError('')
    setPending(null)
    setPhoto(null)
    setReading(true)
    try {
      await checkPhoto(file)
      if (!turn.signal.aborted) setPhoto(file)
    } catch (reason) {
      if (!turn.signal.aborted) setError(messageOf(reason, '照片无法读取，请重新选择。'))
    }
    if (!turn.signal.aborted) setReading(false)
  }

  /** Reads the chosen photo, or walks through the sample. */
  async function recognize(source: 'photo' | 'sample', endpoint = '') {
    if (phase || (source === 'photo' && !photo)) return
    const run = takeTurn()
    // A timeout aborts the run but leaves it current, so its error is still shown. After a newer
    // turn or a change of account the run ends silently.
    const isCurrent = () => latest.current === run && account.current === accountId
    setReading(false)
    setPhase('preparing')
    setSample(source === 'sample')
    setError('')
    const timer = setTimeout(() => run.abort(TIMED_OUT), TIME_LIMIT)
    try {
      if (source === 'sample') {
        const lessons = await recognizeSampleTimetable(run.signal, setPhase)
        if (!isCurrent()) return
        // Discarding takes another turn, so the `finally` block no longer finds this run current;
        // the phase and the sample flag are already cleared here.
        discard()
        onSample(lessons)
      } else if (photo) {
        const lessons = await recognizeTimetablePhoto(photo, run.signal, setPhase, endpoint)
        if (isCurrent() && !run.signal.aborted) {
          setOvertaken(false)
          // `table` comes from the render in which reading began. If the timetable changes during
          // recognition, the save still names the older version.
          setPending({ lessons, fileName: photo.name, accountId, replaces: table })
        }
      }
    } catch (reason) {
      if (!isCurrent()) return
      const isLate = run.signal.reason === TIMED_OUT
      setError(isLate ? '识别超时，原课表已保留，请重试。' : messageOf(reason, '识别失败，请重试。'))
    } finally {
      clearTimeout(timer)
      if (latest.current === run) {
        setPhase(null)
        setSample(false)
      }
    }
  }

  async function store({ lessons, fileName, replaces }: PendingTimetableImport) {
    const expected = { expectedTableId: replaces?.id ?? '', expectedVersion: replaces?.version ?? 0 }
    try {
      await runCommand('timetable.save', { lessons, fileName, source: 'photo', ...expected })
    } catch (reason) {
      // The timetable has changed meanwhile. The student is told; who then confirms again replaces the new one.
      if (reason instanceof CampusApiError && reason.status === 409) {
        await refresh()
        setOvertaken(true)
      }
      // Thrown again even after a conflict, so that the steps after `store` in `confirm` are
      // skipped and the pending lessons stay for another try.
      throw reason
    }
  }

  async function confirm() {
    if (!pending || pending.accountId !== accountId) return
    await save(async () => {
      // After a conflict, `table` is the one from the latest render, so the second confirmation
      // names the version the refresh brought.
      await store(overtaken ? { ...pending, replaces: table } : pending)
      await refresh()
      if (account.current !== accountId) return
      discard()
      onImported()
    }, '导入失败，请重试。')
  }

  return {
    isOpen,
    photo,
    preview,
    reading,
    phase,
    sample,
    pending,
    error,
    busy,
    open() {
      setError('')
      setOpen(true)
    },
    // While a save is running, closing does nothing.
    close: () => !busy && discard(),
    choose,
    recognize,
    confirm,
    /** Back to the photo that was read. */
    again() {
      setPending(null)
      setError('')
    },
  }
}

export type TimetableImport = ReturnType<typeof useTimetableImport>
