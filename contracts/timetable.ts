import type { StateCommands } from './calls'
import type { WorkspaceEntity } from './workspace'

/** One weekly lesson of a student's timetable. */
export interface Lesson {
  id: string
  name: string
  /** 1 is Monday, 7 is Sunday. */
  weekday: number
  /** "HH:MM", or empty while unknown. */
  startTime: string
  endTime: string
  /** The numbers of its periods, as written. */
  period: string
  location: string
  teacher: string
  /** Teaching weeks, as written. */
  weeks: string
  note: string
  needsReview: boolean
}

export type Timetable = {
  lessons: Lesson[]
  fileName: string
  /** A photo that was read, or the school's own timetable. */
  source: 'photo' | 'mis'
  /** The school's name for the semester; a photo says nothing of it. */
  semester?: string
}

export interface TimetableEntities {
  timetable: Timetable
}

export interface TimetableCommands {
  'timetable.save': {
    /** What was there when the photo was read, or empty and 0: another timetable isn't replaced. */
    input: {
      lessons: Lesson[]
      fileName: string
      source: 'photo'
      expectedTableId: string
      expectedVersion: number
    }
    answer: WorkspaceEntity<Timetable>
  }
  'timetable.correct': {
    input: Omit<Lesson, 'id'> & { lessonId: string }
    answer: WorkspaceEntity<Timetable>
  }
}

export const timetableStates = {
  'timetable.correct': ['lessonId'],
} satisfies StateCommands<TimetableCommands>

export interface TimetableRoutes {
  /** The photo is the form's `image`. */
  'POST /api/timetable/recognize': { body: FormData; answer: { lessons: Omit<Lesson, 'id'>[] } }
}
