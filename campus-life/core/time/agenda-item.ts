export interface AgendaItem {
  id: string
  kind: 'personal' | 'activity' | 'room' | 'coffee' | 'course'
  title: string
  /** When words say it better than an instant: what a team agreed on, the weeks of a course. */
  time: string
  startAt?: string
  endAt?: string
  location: string
  path: string
  label: string
  /** Course events only. */
  lessonId?: string
  /** Deadlines only. */
  learningType?: 'deadline'
  course?: string
}

export const isDeadlineItem = ({ learningType, label }: Pick<AgendaItem, 'learningType' | 'label'>) =>
  learningType === 'deadline' || label === 'DDL'
