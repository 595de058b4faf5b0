// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { CampusApiError, mainStore } from '../../core'
import { type ComposerServices, createComposer } from './composer'
import type { PendingDraftSave } from './draft-saver'
import { DraftMismatch } from './drafts'
import { moveImage } from './photos'

/**
 * A plain error, as from a dropped connection: the sender can't tell whether the save arrived. A
 * `CampusApiError` stands for a definite refusal instead.
 */
const lost = () => Promise.reject(new Error('网络连接中断，请检查网络后重试。'))
let saves: PendingDraftSave[]
/**
 * A queue of answers, one used up by each save. Once it is empty, `store` answers.
 */
let outcomes: ((save: PendingDraftSave) => Promise<{ id: string; version: number }>)[]
let published: object[]
let services: ComposerServices

/**
 * The save is recorded before this runs, so the number in a new id counts it: a second save
 * without an id gets 'draft-2'. Versions start at 1.
 */
const store = async ({ input }: PendingDraftSave) => ({
  id: input.id ?? `draft-${saves.length}`,
  version: (input.version ?? 0) + 1,
})

beforeEach(() => {
  // Automatic saves wait on timers, which the tests advance by hand.
  vi.useFakeTimers()
  saves = []
  outcomes = []
  published = []
  services = {
    publish: async (_action, input) => {
      published.push(input)
      // The first submission isn't accepted, and later ones yield an id.
      return published.length > 1 ? 'note' : null
    },
    findSent: async () => undefined,
    saveDraft(save) {
      saves.push(save)
      return (outcomes.shift() ?? store)(save)
    },
    readDraft: async () => ({
      version: 4,
      data: { title: '湖', body: '雨', board: '生活', images: ['/old/picture'], videoId: null },
    }),
    readSource: async () => undefined,
    compress: async () => '',
    // `picture` and `copy` each put a prefix before the address, so an expected value shows which
    // of them an image went through.
    picture: (address) => ({ promise: Promise.resolve(`blob:${address}`), release() {} }),
    copy: async (address) => `data:${address}`,
    upload: async () => '',
    poster: async () => null,
  }
})
afterEach(() => vi.useRealTimers())

test('a save without an outcome goes out again as it was, and newer words follow', async () => {
  const composer = createComposer(services, {})
  composer.open()
  outcomes = [lost]
  composer.write({ body: '一' })
  await vi.advanceTimersByTimeAsync(1400)
  composer.write({ body: '一二' })
  // Newer words don't go out while the outcome of the earlier save is unknown.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(saves).toHaveLength(1)

  await composer.saveDraftNow()
  // The whole save is compared, request id included: a repeat must be the same request, not a new
  // one with newer words.
  expect(saves[1]).toEqual(saves[0])
  await vi.advanceTimersByTimeAsync(1400)
  // The repeat was the second save recorded, so its draft is 'draft-2' at version 1, and the newer
  // words build on that.
  expect(saves[2]!.input).toMatchObject({ body: '一二', id: 'draft-2', version: 1 })
  expect(saves[2]!.requestId).not.toBe(saves[0]!.requestId)
  expect(composer.canLeave()).toBe(true)
})

test('a draft that never matches what was saved is left alone after the second try', async () => {
  const composer = createComposer(services, {})
  composer.open()
  composer.write({ body: '雨' })
  const mismatch = () => Promise.reject(new DraftMismatch('草稿结果与预期版本不一致。'))
  // The first mismatch leaves the save unconfirmed, the second ends the attempts to confirm it.
  // The third save finds the queue empty and succeeds.
  outcomes = [mismatch, mismatch]
  await composer.saveDraftNow()
  expect(composer.getSnapshot().isUnconfirmed).toBe(true)
  await composer.saveDraftNow()
  expect(composer.getSnapshot()).toMatchObject({ isUnconfirmed: false, isSeparate: true })
  expect(await composer.saveDraftNow()).toBe(true)
})

test('a draft that changed elsewhere leaves these words and pictures as a draft of their own', async () => {
  const composer = createComposer(services, { draftId: 'draft' })
  composer.open()
  // Advancing by nothing still lets the promise that reads the draft settle.
  await vi.advanceTimersByTimeAsync(0)
  outcomes = [() => Promise.reject(new CampusApiError(409, '内容已被更新，请刷新后再试。'))]
  composer.write({ body: '雨停了' })
  await composer.saveDraftNow()
  // A 409 is a definite answer, so there is nothing to confirm.
  expect(composer.getSnapshot()).toMatchObject({ save: 'error', isUnconfirmed: false })

  await composer.saveDraftNow()
  const [refused, own] = saves.map(({ input }) => input)
  expect([refused!.id, refused!.version, refused!.images]).toEqual(['draft', 4, ['/old/picture']])
  // The separate draft has no id and carries a copy of the picture: '/old/picture' became
  // 'blob:/old/picture' when shown and got 'data:' when copied.
  expect([own!.id, own!.images]).toEqual([undefined, ['data:blob:/old/picture']])
})

test('a note that wasn’t accepted takes along the draft that was saved since', async () => {
  const composer = createComposer(services, {})
  composer.open()
  composer.write({ title: '湖', body: '雨' })
  // Not awaited yet, so that the message below is set in the middle of the submission. It must be
  // gone once the result is in.
  const refused = composer.publish()
  composer.say('正在提交，请等待结果。')
  expect(await refused).toBeUndefined()
  expect(composer.getSnapshot().message).toBe('')
  await vi.advanceTimersByTimeAsync(1400)
  expect(composer.getSnapshot().hasDraft).toBe(true)

  expect(await composer.publish()).toBe('note')
  // The same content goes out again, now with the id of the draft saved in between.
  expect(published[1]).toEqual({ ...published[0], draftId: 'draft-1' })
  expect(composer.canLeave()).toBe(true)
})

test('what the end of a session interrupts goes on in the next editor of the same note, for its writer alone', async () => {
  vi.stubGlobal('fetch', lost) // whoever signs in has the own profile read ahead
  const { session } = mainStore
  const enter = (id: string) => session.seed({ account: { id, roles: ['student'] } })
  const begin = (opening = {}) => {
    const composer = createComposer(services, opening)
    return { composer, close: composer.open() }
  }
  const body = () => begin().composer.getSnapshot().body
  // The order matters: the session ends first and the editor closes after it. Closing while still
  // signed in counts as the writer's own decision, as `second.close()` shows below.
  const interrupt = ({ close }: ReturnType<typeof begin>) => {
    session.reset({ account: null })
    close()
  }

  enter('lin-yushi')
  const first = begin()
  // Never settles, so the picture is still being processed when the session ends.
  services.compress = () => new Promise(() => {})
  first.composer.addImages([new File(['lake'], 'lake.png', { type: 'image/png' })])
  first.composer.write({ body: '雨' })
  outcomes = [lost]
  await first.composer.saveDraftNow()
  interrupt(first)

  enter('lin-yushi')
  services.compress = async () => 'data:lake'
  // An editor opened for another draft must not receive the interrupted words.
  expect(begin({ draftId: 'another' }).composer.getSnapshot().body).toBe('')
  const second = begin()
  expect(second.composer.getSnapshot()).toMatchObject({ body: '雨', isLocked: false })
  await vi.advanceTimersByTimeAsync(6000)
  expect(saves[1]).toEqual(saves[0])
  // The last save continues the draft confirmed by the repeat, with the picture that the second
  // editor compressed.
  expect(saves.at(-1)!.input).toMatchObject({ id: 'draft-2', images: ['data:lake'] })

  second.close()
  expect(body(), 'closed by its writer').toBe('')

  const left = begin()
  left.composer.write({ body: '雪' })
  outcomes = [() => Promise.reject(new CampusApiError(403, '完成认证后即可参与校园互动。'))]
  await left.composer.saveDraftNow()
  left.close()
  const before = saves.length
  // Here the session goes on, but the refused save left words that are stored nowhere, so they are
  // kept for the next editor.
  expect(body(), 'a link led away').toBe('雪')
  await vi.advanceTimersByTimeAsync(6000)
  // The next editor shows those words without sending them again by itself.
  expect(saves, 'refused again').toHaveLength(before)

  const third = begin()
  third.composer.write({ body: '雨停了' })
  interrupt(third)
  enter('wen-xi')
  expect(body()).toBe('')
  enter('lin-yushi')
  // Once another account has opened the editor, the words are gone for their writer too.
  expect(body()).toBe('')
})

// The moved photograph takes the index of its target: A lands on C's index 2, D on B's index 1.
// Moving forward thus places it after the target, moving back before it.
test.each([
  ['A', 'C', 'BCAD'],
  ['D', 'B', 'ADBC'],
])('%s moved onto %s gives %s', (id, onto, order) => {
  const images = [...'ABCD'].map((one) => ({ id: one }))
  const moved = moveImage(images, id, onto).map((image) => image.id)
  expect(moved.join('')).toBe(order)
})
