// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { SocialProfile } from '../../../contracts/community'
import { useFollow } from './use-follow'

let root: Root
/**
 * Replaced on each render of Follow, so read it again after every act.
 */
let shown: ReturnType<typeof useFollow>
/**
 * Settles the promise of the latest onFollow call, which lets a test choose when the backend
 * answers.
 */
let answer: (isAccepted: boolean) => void

/**
 * Makes a new object per call; the hook compares profiles by identity, so that counts as a fresh
 * read.
 */
const person = (id: string, isFollowing = false) => ({ id, isFollowing, blocked: false }) as SocialProfile

function Follow({ profile }: { profile: SocialProfile }) {
  shown = useFollow(profile, false, () => new Promise((resolve) => (answer = resolve)))
  return null
}
const show = (profile: SocialProfile) => act(() => root.render(<Follow profile={profile} />))
const state = () => [shown.isFollowing, shown.isWaiting]

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  root = createRoot(document.createElement('div'))
})
afterEach(() => act(() => root.unmount()))

// Acceptance alone keeps the wait, since the profile is still the old object; the second show ends
// it. The refusal afterwards falls back to the profile's true at once.
test('following shows at once and waits for the profile to say so', async () => {
  await show(person('lu-zhou'))
  act(() => void shown.follow())
  expect(state()).toEqual([true, true])
  await act(async () => answer(true))
  expect(state()).toEqual([true, true])
  await show(person('lu-zhou', true))
  expect(state()).toEqual([true, false])

  act(() => void shown.follow())
  await act(async () => answer(false))
  expect(state()).toEqual([true, false])
})

test('a late answer changes nothing for the next person', async () => {
  await show(person('lu-zhou'))
  act(() => void shown.follow())
  // Changing the id drops the wish during render, before the first person's answer arrives.
  await show(person('shen-qinghe'))
  expect(state()).toEqual([false, false])
  await act(async () => answer(true))
  expect(state()).toEqual([false, false])
})
