/*
 * Sets the given teachers side by side in a modal, one column each, in the order received. It
 * holds no state: the list decides who is compared and when the dialog closes.
 */
import { Icon, icons, OutwardLink, TrappedModal, translate } from '../../core'
import { FacultyPortrait, FacultyTags } from './faculty-portrait'
import type { FacultyPortraits, FacultySummary } from './snapshot'

export const CompareDialog = ({
  people,
  portraits,
  onClose,
}: {
  /**
   * The list passes at most the last three saved people. Nothing here shortens the array, so the
   * sentence about three teachers relies on that caller.
   */
  people: FacultySummary[]
  portraits: FacultyPortraits
  onClose(): void
}) => (
  <TrappedModal title="导师对比" className="faculty-compare" onClose={onClose}>
    <div className="ui-sheet-body">
      <p className="ui-small ui-soft">{translate('对比最近收藏的三位导师；收藏仅保留在本次浏览中。')}</p>
      <div className="faculty-columns">
        {people.map((person) => (
          <article key={person.id}>
            <FacultyPortrait person={person} portraits={portraits} priority />
            <h3>{person.name}</h3>
            <p>{person.title || person.administrativeTitle}</p>
            <p>{person.units.join(' · ')}</p>
            <FacultyTags person={person} />
            <h4>{translate('研究方向')}</h4>
            <p className="research">{person.research || translate('官网暂未提供')}</p>
            <OutwardLink className="ui-way" to={person.source}>
              {translate('KOLU 官方主页')}
              <Icon of={icons.external} />
            </OutwardLink>
          </article>
        ))}
      </div>
    </div>
  </TrappedModal>
)
