// stays Chinese: this page speaks Chinese in both languages
import { type ReactNode, useState } from 'react'
import type { OrganizationPhoto } from '../../../contracts/organizations'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { ErrorLine, Icon, icons, OutwardLink, outwardAddress, TrappedModal, useRelation } from '../../core'
import { OrganizationGallery } from './organization-gallery'
import type { OrganizationRecord } from './organizations'
import { PhotoSourceCaption } from './photo-source-caption'

/** What a club says about itself. */
export function OrganizationPage({
  organization,
  workspace,
}: {
  organization: OrganizationRecord
  /**
   * May be null here, unlike in the list; it is only passed on to the relation.
   */
  workspace: WorkspaceSnapshot | null
}) {
  const { id, category, englishName, description, supplement, contact, directoryOnly } = organization
  // A club without a supplement gets empty lists and undefined texts, so the sections below need
  // no further checks. The defaults stand in for undefined only, not for null.
  const { introduction, introductionPoster, article, activityTypes = [], history = [] } = supplement ?? {}
  // The same kind and id as on the card in the list, so both buttons stand for one relation.
  const follow = useRelation(workspace, 'follow', id)

  // The supplement decides how much there is to read: introduction, poster and past events each
  // get a section only if they have content, while the contact section and the follow button are
  // there for every club. For a past event its own date wins; otherwise the date of the report is
  // shown and labelled as such, so the two can't be confused. Titles may repeat, so the key joins
  // the title and its source. The contact section also tells clubs known only from the school's
  // directory from those on the platform.
  return (
    <article className="club-page">
      <OrganizationGallery organization={organization} />
      <div className="club-about">
        <p className="club-names">
          <span className="ui-badge">{category}</span>
          <span>{englishName}</span>
        </p>
        <p className="ui-read">{description || supplement?.summary}</p>
        {introduction && (
          <section>
            <h2 className="ui-head">关于社团</h2>
            <p className="ui-read">{introduction}</p>
            <small>{article?.publishedAt} 社团介绍自述</small>
          </section>
        )}
        {introductionPoster && <IntroductionPoster poster={introductionPoster} />}
        {supplement && (
          <section>
            <ul className="club-types" aria-label="活动方向">
              {activityTypes.map((type) => (
                <li key={type}>{type}</li>
              ))}
            </ul>
            <OutwardLink className="ui-way" to={article?.url}>
              2026 社团介绍 {article?.publishedAt}
              <Icon of={icons.external} />
            </OutwardLink>
          </section>
        )}
        {history.length > 0 && (
          <section>
            <h2 className="ui-head">往期活动</h2>
            <ul className="club-history">
              {history.map(({ title, sourceUrl, eventDate, publishedAt }) => (
                <li key={title + sourceUrl}>
                  <Reference to={sourceUrl}>{title}</Reference>
                  <small>{eventDate ? `活动日期：${eventDate}` : `报道日期：${publishedAt ?? ''}`}</small>
                </li>
              ))}
            </ul>
            <small>历史记录，具体活动安排以新公告为准。</small>
          </section>
        )}
        <section className="club-contact">
          {contact && <p>{contact}</p>}
          <p>{directoryOnly ? '学校公开名录收录；入会与招新请通过学校公布渠道咨询。' : '平台入驻社团'}</p>
          {organization.sourceUrl && (
            <p>
              <Reference to={organization.sourceUrl}>{organization.sourceLabel}</Reference>
              <small>核对日期：{organization.sourceDate}</small>
            </p>
          )}
        </section>
        <div className="club-follow" data-corner="">
          <button
            type="button"
            className={`ui-btn${follow.on ? '' : ' is-primary'}`}
            aria-pressed={follow.on}
            onClick={() => follow.set(!follow.on)}
          >
            <Icon of={icons.heart} size={18} filled={follow.on} />
            {follow.on ? '已关注' : '关注社团'}
          </button>
          <ErrorLine text={follow.error} />
        </div>
      </div>
    </article>
  )
}

/** Words that lead to where they come from; an address that can't be followed leaves the words. */
const Reference = ({ to, children }: { to: string; children: ReactNode }) =>
  outwardAddress(to) ? (
    <OutwardLink className="ui-way" to={to}>
      {children}
      <Icon of={icons.external} />
    </OutwardLink>
  ) : (
    <span>{children}</span>
  )

/**
 * Shows the poster small, as a button that opens it large. The caller renders it only where there
 * is a poster, so the image is taken for granted, but its source may be missing.
 */
function IntroductionPoster({ poster: { image, source } }: { poster: OrganizationPhoto }) {
  // The modal is mounted only while this is true, and closing it is left to its onClose.
  const [open, setOpen] = useState(false)
  // Names the button, the modal and the large image. An empty caption counts as none, as in the
  // gallery.
  const caption = source?.caption || '社团介绍原图'
  // The small image has an empty alt because the button's label already says what it opens. The
  // notice on recruitment stays outside the button and shows with or without a source.
  return (
    <section>
      <h2 className="ui-head">社团介绍原图</h2>
      <button
        type="button"
        className="club-poster"
        aria-label={`放大阅读：${caption}`}
        onClick={() => setOpen(true)}
      >
        <img src={image} alt="" loading="lazy" />
        <span>
          放大阅读
          <Icon of={icons.expand} size={16} />
        </span>
      </button>
      {source && <PhotoSourceCaption source={source} />}
      <small>资料原图中的招新及联系方式请以最新官方公告为准。</small>
      {open && (
        <TrappedModal className="club-viewer" title={caption} gesture={false} onClose={() => setOpen(false)}>
          <div className="ui-sheet-body">
            <img src={image} alt={caption} />
          </div>
        </TrappedModal>
      )}
    </section>
  )
}
