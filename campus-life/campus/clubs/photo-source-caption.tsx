// stays Chinese: this page speaks Chinese in both languages
import type { OrganizationPhotoSource } from '../../../contracts/organizations'
import { Icon, icons, OutwardLink } from '../../core'
import { photoNote } from './organizations'

/** Where a picture comes from. */
export const PhotoSourceCaption = ({ source }: { source: OrganizationPhotoSource }) => (
  <p className="club-credit">
    <span>{[source.caption, photoNote(source)].filter(Boolean).join(' · ')}</span>
    <OutwardLink to={source.pageUrl}>
      {source.sourceLabel || '资料来源'}
      <Icon of={icons.next} size={12} />
    </OutwardLink>
  </p>
)
