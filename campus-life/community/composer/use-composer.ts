/*
 * Ties one composer to React and the backend. `servicesOf` answers the composer's needs with
 * requests and helpers from core, bound to the account present when it was created. `useComposer`
 * creates the composer once, opens it in an effect and passes on its view after each change.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import type { CommunityFeedPage, CommunityPost } from '../../../contracts/community'
import {
  apiRequest,
  compressCommunityImage,
  isUnanswered,
  loadPrivateImage,
  mainStore,
  pathTo,
  useResource,
} from '../../core'
import { ownNotePath } from '../feed-path'
import type { CommunityBackend } from '../use-community-backend'
import { type ComposerServices, createComposer } from './composer'
import type { PendingDraftSave } from './draft-saver'
import { readDraft, readSource, sendDraft } from './drafts'
import { captureVideoPoster, uploadCommunityVideo } from './video'

const DAY = 24 * 60 * 60_000

const signedIn = () => mainStore.session.getSnapshot().data?.account?.id ?? ''

async function copy(address: string) {
  const picture = await (await fetch(address)).blob()
  // When this throws, `startAfresh` keeps the picture's old address.
  if (!picture.type.startsWith('image/')) throw new Error('图片不可用')
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = reject
    reader.readAsDataURL(picture)
  })
}

function servicesOf({ account, mutate }: CommunityBackend): ComposerServices {
  const writer = account.id || signedIn()
  return {
    publish: mutate,
    async findSent(action, input) {
      if (!isUnanswered(action, input)) return
      const { title, body } = input
      const { posts } = await apiRequest<CommunityFeedPage>(ownNotePath(writer, title), undefined, {
        force: true,
      })
      // The same words of an earlier day are another note.
      const isIt = ({ id, date, version }: CommunityPost) =>
        'id' in input ? id === input.id && version > input.version : Date.now() - Date.parse(date) < DAY
      // An update sent with version 4 has arrived if the note shows 5 or more; a new note must be
      // less than 24 hours old.
      return posts.find((post) => post.title === title && post.body === body && isIt(post))
    },
    async saveDraft(save: PendingDraftSave, signal: AbortSignal) {
      // `writer` stays as it was at creation, so a change of account stops the save before
      // anything is sent.
      if (!writer || writer !== signedIn()) throw new Error('账号状态已变化，请重新打开编辑器。')
      return sendDraft(save, signal)
    },
    readDraft,
    readSource,
    compress: compressCommunityImage,
    picture: loadPrivateImage,
    copy,
    upload: uploadCommunityVideo,
    poster: captureVideoPoster,
  }
}

/** The note that is being written, for as long as the editor is open. */
export function useComposer(live: CommunityBackend, opening: { post?: CommunityPost; draftId?: string }) {
  // Later values of `live` and `opening` are ignored; another note needs a new mount.
  const [composer] = useState(() => createComposer(servicesOf(live), opening))
  const note = useSyncExternalStore(composer.subscribe, composer.getSnapshot)
  const { data: system } = useResource(pathTo('GET /api/system/status'), { interval: 10_000, quiet: true })
  useEffect(() => composer.open(), [composer])
  // What a maintenance kept from being saved is saved once it is over.
  useEffect(() => {
    // The save state is read here rather than listed as a dependency: otherwise each failure would
    // start the next try at once.
    if (system?.mode === 'NORMAL' && composer.getSnapshot().save === 'error') void composer.saveDraftNow()
  }, [composer, system])
  return { composer, note }
}
