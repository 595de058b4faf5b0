/** Something that a student has planned. */
export type PersonalPlan = {
  title: string
  location: string
  startAt: string
  endAt: string
  notes: string
  status: string
}

export interface ScheduleEntities {
  personalSchedule: PersonalPlan
}
