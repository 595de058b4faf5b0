import type { ExerciseSessionMirror } from './session'

/** The way back into a running exercise, above the tabs of the home screen. */
export const renderExerciseReturn = (_session: ExerciseSessionMirror | null, _owner: string) => ''
