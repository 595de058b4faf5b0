import { DEMO_ACTIVITIES, type LocalState } from '../../core'

export type MarkList = 'likedActivities' | 'savedActivities'

/** Marks of this browser, for a screen without a workspace. Only what is shown can be marked; taking back always works. */
export function toggleLocalActivityMark(
  state: LocalState,
  id: string,
  list: MarkList,
  wanted: boolean,
): LocalState {
  const marked = state[list] ?? []
  if (state.role !== 'student' || marked.includes(id) === wanted) return state
  if (!wanted) return { ...state, [list]: marked.filter((one) => one !== id) }
  const own = state.localEvents.find((event) => event.id === id)
  const isShown = own ? own.status === 'published' : DEMO_ACTIVITIES.some((demo) => demo.id === id)
  return isShown ? { ...state, [list]: [...marked, id] } : state
}
