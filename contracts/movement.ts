export interface SportsDashboard {
  courses: {
    current: boolean
    progress?: { courseSeconds: number; generalSeconds: number; totalTargetSeconds: number } | null
  }[]
}

export interface MovementState {
  /** Whether the sports platform knows the student. */
  state: 'existing' | 'new'
  /** Every address and message of the platform is checked against it. */
  sportsOrigin: string
  localAcceptance: boolean
}

/** Exercise that belongs to no course. */
export interface PersonalExerciseSession {
  id: string
  /** Sent back with every change. */
  version: number
  sport: string
  status: 'active' | 'paused' | 'finished'
  /** Milliseconds before the present run. */
  elapsedMs: number
  /** When the present run began, in milliseconds by the backend's clock. */
  runningSince?: number
  startedAt: string
}

export interface PersonalExerciseList {
  /** The newest first. */
  sessions: PersonalExerciseSession[]
  /** The backend's clock when it answered, in milliseconds. */
  serverNow: number
}

type Nothing = Record<string, never>
interface PersonalChange {
  input: { id: string; version: number }
  answer: PersonalExerciseList
}

/** What the sports platform and the exercise clock do. */
export interface MovementOperations {
  'sports.dashboard': { input: Nothing; answer: SportsDashboard }
  /** The address of the platform's own page, or of the one that joins a class. */
  launch: {
    input: { destination: 'sports' } | { destination: 'join'; invite: string }
    answer: { url: string }
  }
  'personal.list': { input: Nothing; answer: PersonalExerciseList }
  'personal.start': { input: { sport: string }; answer: PersonalExerciseList }
  'personal.pause': PersonalChange
  'personal.resume': PersonalChange
  'personal.finish': PersonalChange
}

export type MovementOperation = keyof MovementOperations

export interface MovementRoutes {
  'GET /api/movement': { answer: MovementState }
  'POST /api/movement/command': {
    body: {
      [Operation in MovementOperation]: {
        operation: Operation
        input: MovementOperations[Operation]['input']
      }
    }[MovementOperation]
    answer: MovementOperations[MovementOperation]['answer']
  }
}
