/*
 * Lists at most four public alumni who match the year and the words given in the props.
 */
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { translate, useUiLanguage } from '../../core'
import { publicAlumni } from './use-discover'

interface Props {
  /**
   * While this is null the list is empty too, but the message about no matches is held back.
   */
  data: WorkspaceSnapshot | null
  query: string
  year: string
}

export function AlumniStories({ data, query, year }: Props) {
  useUiLanguage()
  // An empty query becomes '', which every text includes, so it filters nothing.
  const words = query.trim().toLowerCase()
  // Both filters run before the cut to four; the other way round, matches further down would be
  // lost.
  const stories = publicAlumni(data)
    .filter(({ graduationYear }) => year === '全部' || String(graduationYear) === year)
    .filter(({ name, major, experience }) => `${name} ${major} ${experience}`.toLowerCase().includes(words))
    .slice(0, 4)
  return (
    <section className="ui-section" aria-label={translate('校友')}>
      <h2 className="ui-head">{translate('校友同行')}</h2>
      <p className="ui-soft">{translate('从校园里的经历出发，看看学长学姐分享的方向与故事。')}</p>
      <ul className="ui-list">
        {stories.map(({ id, name, graduationYear, major, experience }) => (
          <li key={id} className="ui-card discover-story">
            <b>{name}</b>
            <small className="ui-small ui-soft">
              {graduationYear} {translate('届 ·')} {major}
            </small>
            <p>{experience}</p>
          </li>
        ))}
      </ul>
      {data && !stories.length && <p className="ui-empty">{translate('没有匹配的公开校友资料。')}</p>}
    </section>
  )
}
