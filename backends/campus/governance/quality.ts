import type { Campus } from '../campus'
import type { NoteEntity } from '../community/records'

interface QualityMark {
  value: 'low_quality' | 'clear'
  /** The words that it is about. */
  contentVersion: number
  revision: number
  reason: string
}

export const qualityMarks = (campus: Campus) =>
  campus.own('quality marks', () => new Map<string, QualityMark>())

/** Such a note comes after the others on the home page. A mark of older words says nothing. */
export function isLowQuality(campus: Campus, { id, version }: NoteEntity) {
  const mark = qualityMarks(campus).get(id)
  return mark?.value === 'low_quality' && mark.contentVersion === version
}
