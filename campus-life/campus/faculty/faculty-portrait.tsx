/*
 * Draws a teacher's photo, or a placeholder when there is none or it fails to load, and the tags
 * derived from the research text. List, comparison and profile share both parts.
 */
import { useState } from 'react'
import { Icon, icons, translate } from '../../core'
import { researchTags } from './rules'
import { type FacultyPortraits, type FacultySummary, SNAPSHOT_FOLDER } from './snapshot'

export function FacultyPortrait({
  person,
  portraits,
  priority = false,
}: {
  person: Pick<FacultySummary, 'id' | 'name'>
  portraits: FacultyPortraits
  /** Loads at once, for what is seen first. */
  priority?: boolean
}) {
  const src = portraits[person.id]?.src
  // Remembers which address failed instead of a plain flag. If the component is given another
  // photo, src no longer equals broken and the new one gets its own try.
  const [broken, setBroken] = useState<string>()
  if (!src || src === broken) {
    return (
      <span className="faculty-portrait is-none">
        <Icon of={icons.user} />
        <span>{translate('照片暂不可用')}</span>
      </span>
    )
  }
  return (
    <img
      className="faculty-portrait"
      src={SNAPSHOT_FOLDER + src}
      width={120}
      height={156}
      alt={person.name}
      decoding="async"
      loading={priority ? 'eager' : 'lazy'}
      onError={() => setBroken(src)}
    />
  )
}

export function FacultyTags({ person }: { person: Pick<FacultySummary, 'research'> }) {
  const tags = researchTags(person.research)
  // Without tags no list is drawn, so no empty one is announced.
  if (tags.length === 0) return null
  return (
    <ul className="faculty-tags">
      {tags.map((tag) => (
        <li key={tag} title={tag}>
          {tag}
        </li>
      ))}
    </ul>
  )
}
