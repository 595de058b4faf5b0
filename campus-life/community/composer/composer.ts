import type {
  CommunityCommands,
  CommunityDraft,
  CommunityPost,
  NoteContent,
} from '../../../contracts/community'
import { CampusApiError, messageOf, newId, unfinished } from '../../core'
import { type DraftReceipt, DraftSaver, type PendingDraftSave, withDraftTimeout } from './draft-saver'
import { DraftMismatch } from './drafts'
import { type ComposerImage, moveImage, refusePhotos } from './photos'
import { validateCommunityVideo } from './video'

type Publishing = 'post.create' | 'post.update'
type Publication = CommunityCommands[Publishing]['input']

/** What the editor needs from outside. */
export interface ComposerServices {
  /** Answers the note's id, or nothing when it was not accepted. */
  publish<Action extends Publishing>(
    action: Action,
    input: CommunityCommands[Action]['input'],
  ): Promise<string | null>
  /** The note that a publication has become, though its answer got lost. */
  findSent(action: Publishing, input: Publication): Promise<CommunityPost | undefined>
  saveDraft(save: PendingDraftSave, signal: AbortSignal): Promise<DraftReceipt>
  readDraft(id: string, signal: AbortSignal): Promise<CommunityDraft | null>
  readSource(id: string, signal: AbortSignal): Promise<CommunityPost | undefined>
  compress(file: File): Promise<string>
  /** Fetches a stored picture; it stays at hand until it is released. */
  picture(address: string): { promise: Promise<string>; release(): void }
  /** Turns a fetched picture into a data address. */
  copy(address: string): Promise<string>
  upload(file: File, signal: AbortSignal, onProgress: (percent: number) => void): Promise<string>
  poster(file: File): Promise<string | null>
}

export interface ComposerVideo {
  file: File
  /** Where it is played from, before anything has gone. */
  src: string
  status: 'uploading' | 'ready' | 'error'
  progress: number
  error: string
}

interface State {
  /** The note that changes; none for a new one. */
  editing?: CommunityPost
  title: string
  body: string
  board: string
  images: readonly ComposerImage[]
  videoId: string | null
  video: ComposerVideo | null
  videoFailed: boolean
  load: 'loading' | 'ready' | 'error'
  save: 'idle' | 'saving' | 'saved' | 'error'
  saveError: string
  /** The draft went its own way elsewhere; the next save makes another one. */
  isSeparate: boolean
  /** About pictures, the video or reading the draft. */
  message: string
  /** Counts the changes; `savedRevision` is the newest one that a draft holds. */
  revision: number
  savedRevision: number
  isSubmitting: boolean
}

interface Interrupted {
  state: State
  saver: DraftSaver
}

const stored = (src: string): ComposerImage => ({ id: newId(), src, status: 'ready' })

/** A draft that was saved or deleted elsewhere refuses everything from now on. */
const isTaken = (error: unknown) => error instanceof CampusApiError && [404, 409].includes(error.status)

/**
 * One note while it is written. It keeps itself as a draft, prepares its pictures one after the other and sends its
 * video; nothing that arrives after `close` changes anything.
 */
export function createComposer(
  services: ComposerServices,
  { post, draftId }: { post?: CommunityPost; draftId?: string },
) {
  const listeners = new Set<() => void>()
  const form = `note ${post?.id ?? draftId ?? ''}`
  let state: State = {
    editing: post,
    title: post?.title ?? '',
    body: post?.body ?? '',
    board: post?.board ?? '校园',
    images: (post?.images ?? []).map(stored),
    videoId: post?.videoId ?? null,
    video: null,
    videoFailed: false,
    load: draftId ? 'loading' : 'ready',
    save: 'idle',
    saveError: '',
    isSeparate: false,
    message: '',
    revision: 0,
    savedRevision: 0,
    isSubmitting: false,
  }

  let editor = new AbortController()
  let saver = newSaver()
  let isSaving = false
  let isMismatch = false
  let isProcessing = false
  let mayLeave = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let upload: AbortController | null = null
  let uploads = 0
  let releases: (() => void)[] = []
  /** What was last sent to be published. */
  let sent: Publication | undefined
  let view = look()

  function newSaver(earlier?: DraftSaver) {
    return new DraftSaver(
      (save) => withDraftTimeout((signal) => services.saveDraft(save, signal), editor.signal),
      earlier,
    )
  }

  function look() {
    const { images, video, load, title, body } = state
    const isLocked = load !== 'ready' || state.isSubmitting
    const isMediaReady =
      images.every(({ status }) => status === 'ready') && (!video || video.status === 'ready')
    const isComplete = title.trim() !== '' && body.trim() !== ''
    const isUnconfirmed = saver.hasPending
    return {
      ...state,
      isDirty: state.revision !== state.savedRevision,
      isMediaReady,
      isLocked,
      isComplete,
      isUnconfirmed,
      hasDraft: saver.receipt !== null,
      canPublish: !isLocked && !isUnconfirmed && isMediaReady && state.save !== 'saving' && isComplete,
    }
  }

  const readyImages = ({ images }: State) => images.filter(({ status }) => status === 'ready')
  const isClosed = () => editor.signal.aborted

  function change(part: Partial<State>) {
    const before = state
    state = { ...state, ...part }
    view = look()
    if (occasion(before) !== occasion(state)) schedule()
    listeners.forEach((listener) => listener())
  }

  /** A change of what will be saved. */
  const edit = (part: Partial<State>) => change({ ...part, revision: state.revision + 1 })

  const changeImage = (id: string, part: Partial<ComposerImage>) => ({
    images: state.images.map((image) => (image.id === id ? { ...image, ...part } : image)),
  })

  const occasion = (of: State) =>
    [of.revision, of.savedRevision, of.load, of.save, of.isSubmitting, readyImages(of).length].join()

  /** A short while after the last change; after a failure only its writer asks for another try. */
  function schedule() {
    clearTimeout(timer)
    const rests = state.save === 'idle' || state.save === 'saved'
    if (isClosed() || !view.isDirty || view.isLocked || !rests) return
    timer = setTimeout(saveDraftNow, readyImages(state).length > 0 ? 2500 : 1400)
  }

  function content(): NoteContent {
    const { title, body, board, videoId } = state
    return { title, body, board, images: readyImages(state).map(({ src }) => src), videoId }
  }

  /** With `thenLeave` it goes on until nothing is left to save. */
  async function saveDraftNow(thenLeave = false): Promise<boolean> {
    if (isSaving || view.isLocked) return false
    isSaving = true
    change({ save: 'saving', saveError: '', isSeparate: false })
    try {
      await followSent().catch(() => {}) // the words are safe first
      do {
        const { editing, revision } = state
        const source = editing && { sourcePostId: editing.id, sourceVersion: editing.version }
        const savedRevision = await saver.save(content(), revision, source)
        if (isClosed()) return false
        isMismatch = false
        change({ savedRevision })
      } while (thenLeave && state.savedRevision !== state.revision)
      const hasAll = !thenLeave || view.isMediaReady // a picture may have been added meanwhile
      mayLeave ||= thenLeave && hasAll
      change({ save: 'saved' })
      return hasAll
    } catch (error) {
      if (isClosed()) return false
      // What doesn't match twice never will, and would keep back every later save.
      const isSeparate = isTaken(error) || (isMismatch && error instanceof DraftMismatch)
      isMismatch = !isSeparate && error instanceof DraftMismatch
      if (isSeparate) await startAfresh()
      const otherwise = '草稿保存失败，请重试。'
      change({ save: 'error', saveError: messageOf(error, otherwise) || otherwise, isSeparate })
      return false
    } finally {
      isSaving = false
    }
  }

  /** From now on these words are a draft of their own, and so are the pictures that only the old one had. */
  async function startAfresh() {
    saver = newSaver()
    const known = state.editing?.images ?? []
    const lost = readyImages(state).filter(({ src }) => !src.startsWith('data:') && !known.includes(src))
    await Promise.all(
      lost.map(async ({ id, src, shown = src }) => {
        const copy = await services.copy(shown).catch(() => src)
        if (!isClosed()) change(changeImage(id, { src: copy }))
      }),
    )
  }

  async function loadDraft() {
    if (!draftId) return
    const { signal } = editor
    change({ load: 'loading', message: '' })
    try {
      const draft = await services.readDraft(draftId, signal)
      if (!draft) throw new Error('草稿已失效')
      const { sourcePostId, sourceVersion, title, body, board, images, videoId } = draft.data
      const source = sourcePostId ? await services.readSource(sourcePostId, signal) : undefined
      if (signal.aborted) return
      saver.seed({ id: draftId, version: draft.version })
      change({
        editing: source && { ...source, version: sourceVersion ?? source.version },
        ...{ title, body, board, images: images.map(stored), videoId: videoId ?? null },
        ...{ revision: 0, savedRevision: 0, save: 'saved', load: 'ready' },
      })
      showStored()
    } catch (error) {
      if (!signal.aborted) change({ load: 'error', message: messageOf(error, '草稿读取失败') })
    }
  }

  function showStored() {
    for (const { id, src, file } of state.images) {
      if (file || src.startsWith('data:')) continue
      const { promise, release } = services.picture(src)
      releases.push(release)
      promise
        .catch(() => src)
        .then((shown) => {
          if (!isClosed()) change(changeImage(id, { shown }))
        })
    }
  }

  /** Goes on where the end of a session interrupted. Addresses of chosen files ended with their editor. */
  function resume({ state: { images, video, ...words }, saver: earlier }: Interrupted) {
    saver = newSaver(earlier)
    change({
      ...words,
      ...{ saveError: '', isSeparate: false, message: '', isSubmitting: false },
      save: earlier.receipt ? 'saved' : 'idle',
      images: images.map(({ id, src, file }) =>
        file ? { id, src: URL.createObjectURL(file), file, status: 'queued' } : { id, src, status: 'ready' },
      ),
      video: video && { ...video, src: URL.createObjectURL(video.file) },
    })
    if (words.save === 'error' && !saver.hasPending) clearTimeout(timer) // it would be refused again
    showStored()
    void processImages()
    if (state.video?.status === 'uploading') void uploadVideo(state.video.file, state.video.src)
  }

  async function processImages() {
    const next = state.images.find(({ status, file }) => status === 'queued' && file)
    if (isProcessing || !next?.file || isClosed()) return
    const { id, file, src: preview } = next
    isProcessing = true
    change(changeImage(id, { status: 'processing', error: undefined }))
    const outcome = await services.compress(file).then(
      (src) => ({ src, file: undefined, status: 'ready' as const }),
      (error) => ({ status: 'error' as const, error: messageOf(error, '图片处理失败，请重试') }),
    )
    isProcessing = false
    if (isClosed()) return
    if (state.images.some((image) => image.id === id)) {
      if (outcome.status === 'ready') {
        URL.revokeObjectURL(preview)
        edit(changeImage(id, outcome))
      } else change(changeImage(id, outcome))
    }
    void processImages()
  }

  async function uploadVideo(file: File, src: string) {
    uploads += 1
    const mine = uploads
    const sending = new AbortController()
    const isCurrent = () => !isClosed() && mine === uploads
    const show = (part: Partial<ComposerVideo>) => {
      if (isCurrent() && state.video) change({ video: { ...state.video, ...part } })
    }
    upload = sending
    const video: ComposerVideo = { file, src, status: 'uploading', progress: 0, error: '' }
    change({ video, videoFailed: false, message: '' })
    try {
      const videoId = await services.upload(file, sending.signal, (progress) => show({ progress }))
      if (!isCurrent()) return
      edit({ videoId, video: { ...video, status: 'ready', progress: 100 } })
      if (readyImages(state).length > 0) return
      const frame = await services.poster(file)
      if (frame && isCurrent() && state.images.length === 0) edit({ images: [stored(frame)] })
    } catch (error) {
      const cancelled = sending.signal.aborted && '上传已取消，可重试或移除。'
      show({ status: 'error', error: cancelled || messageOf(error, '视频上传失败，请重试。') })
    } finally {
      if (upload === sending) upload = null
    }
  }

  function publication(): Publication {
    const { editing } = state
    const draftId = saver.receipt?.id
    const source = editing && { id: editing.id, version: editing.version }
    return { ...source, ...content(), ...(draftId && { draftId }) }
  }

  const actionOf = (input: Publication) => ('id' in input ? 'post.update' : 'post.create')

  /**
   * When the answer to a publication got lost, the note may be there. What is written from then on is an edit of it,
   * or it would soon be there twice.
   */
  async function followSent() {
    const { draftId } = sent ?? {}
    const editing = sent && (await services.findSent(actionOf(sent), sent))
    if (!editing || isClosed()) return
    sent = undefined
    change({ editing })
    // Its draft went with it.
    if (saver.receipt?.id === draftId) await startAfresh()
  }

  /** Answers the id of the note, once it has been accepted. */
  async function publish() {
    if (!view.canPublish) return
    change({ isSubmitting: true, message: '' })
    try {
      // The same command again is known to the backend, should the answer to the first have got lost.
      if (JSON.stringify(publication()) !== JSON.stringify(sent)) await followSent()
    } catch (error) {
      if (!isClosed()) change({ isSubmitting: false, message: messageOf(error, '帖子详情读取失败。') })
      return
    }
    if (isClosed()) return
    const input = publication()
    sent = input
    const id = await services.publish(actionOf(input), input)
    if (isClosed()) return
    if (!id) return change({ isSubmitting: false, message: '' }) // whoever wanted to close was told to wait
    mayLeave = true
    return state.editing?.id ?? id
  }

  const forget = (image: ComposerImage) => image.file && URL.revokeObjectURL(image.src)

  return {
    getSnapshot: () => view,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
      }
    },

    /** Begins the work; the function returned ends it. */
    open() {
      editor = new AbortController()
      const interrupted = unfinished.take<Interrupted>(form)
      if (interrupted) resume(interrupted)
      else if (draftId) void loadDraft()
      else showStored()
      return () => {
        if (!mayLeave && state.revision > 0) {
          // A link, as the one to the certification, led away from words that nobody has saved or given up.
          const isLost = view.isDirty && !state.isSubmitting
          unfinished.keep(form, { state, saver } satisfies Interrupted, isLost)
        }
        editor.abort()
        upload?.abort()
        clearTimeout(timer)
        state.images.forEach(forget)
        if (state.video) URL.revokeObjectURL(state.video.src)
        for (const release of releases) release()
        releases = []
      }
    },

    loadDraft,
    saveDraftNow,
    publish,

    write: (part: Partial<Pick<State, 'title' | 'body' | 'board'>>) => edit(part),

    addImages(files: File[]) {
      const message = refusePhotos(files, state.images.length)
      if (message) return change({ message })
      const images = files.map(
        (file): ComposerImage => ({ id: newId(), src: URL.createObjectURL(file), file, status: 'queued' }),
      )
      edit({ message: '', images: [...state.images, ...images] })
      void processImages()
    },
    retryImage(id: string) {
      change(changeImage(id, { status: 'queued' }))
      void processImages()
    },
    moveImage(id: string, onto: string) {
      if (id !== onto) edit({ images: moveImage(state.images, id, onto) })
    },
    removeImage(id: string) {
      state.images.filter((image) => image.id === id).forEach(forget)
      edit({ images: state.images.filter((image) => image.id !== id) })
    },

    addVideo(file: File) {
      if (state.video || state.videoId) return
      try {
        validateCommunityVideo(file)
      } catch (error) {
        return change({ message: messageOf(error, '视频无效') })
      }
      edit({})
      void uploadVideo(file, URL.createObjectURL(file))
    },
    retryVideo() {
      if (state.video) void uploadVideo(state.video.file, state.video.src)
    },
    cancelUpload: () => upload?.abort(),
    removeVideo() {
      uploads += 1
      upload?.abort()
      if (state.video) URL.revokeObjectURL(state.video.src)
      edit({ video: null, videoId: null, videoFailed: false })
    },
    failVideo: () => change({ videoFailed: true }),

    /** Whether nothing would be lost. */
    canLeave: () =>
      mayLeave || (!view.isDirty && view.isMediaReady && state.save !== 'saving' && !state.isSubmitting),
    giveUp() {
      mayLeave = true
      upload?.abort()
    },
    say: (message: string) => change({ message }),
  }
}

export type Composer = ReturnType<typeof createComposer>
export type ComposerView = ReturnType<Composer['getSnapshot']>
