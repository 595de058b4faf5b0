import type { WorkspaceEntity } from './workspace'

/** Something that a student has planned. */
export type PersonalPlan = {
  title: string
  location: string
  /** As it was sent, with the offset of the campus. */
  startAt: string
  endAt: string
  notes: string
  status: string
}

export interface ScheduleEntities {
  personalSchedule: PersonalPlan
}

type PlanWords = Omit<PersonalPlan, 'status'>

export interface ScheduleCommands {
  /** With an id it changes a plan, in the version that was seen. */
  'schedule.save': {
    input: PlanWords & { id?: string; expectedVersion?: number }
    answer: WorkspaceEntity<PersonalPlan>
  }
  'schedule.delete': { input: { id: string; expectedVersion: number }; answer: { id: string } }
}
