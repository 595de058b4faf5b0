// stays Chinese: this page speaks Chinese in both languages
import { useRef, useState } from 'react'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { ErrorLine, Icon, icons, SharedMediaLink, translate, useRelation } from '../../core'
import { WordSearch } from '../word-search'
import { categoryIcon } from './organization-icons'
import { ALL, categoriesOf, findOrganizations, type OrganizationRecord, pageOf } from './organizations'

interface Props {
  workspace: WorkspaceSnapshot
  /**
   * All clubs that may be shown, before any choice; the category buttons are made from these, so
   * they don't vanish when a search finds less.
   */
  organizations: OrganizationRecord[]
  /** Only those that one follows. */
  following: boolean
  words: string
  /** Without it, the words come from elsewhere. */
  onWords?(words: string): void
  category: string
  /**
   * Without it, the category buttons are left out.
   */
  onCategory?(category: string): void
  /**
   * The page asked for, which may lie beyond the end of what is found.
   */
  page: number
  onPage(page: number): void
}

/**
 * Narrows the clubs in steps: first to the followed ones if wanted, then by category and words,
 * and last to one page. The words, the category and the page belong to the parent; this only
 * reports changes.
 */
export function OrganizationList({
  workspace,
  organizations,
  following,
  words,
  onWords,
  category,
  onCategory,
  page: wantedPage,
  onPage,
}: Props) {
  const start = useRef<HTMLParagraphElement>(null)
  // Relations of other kinds are skipped, and a snapshot without relations counts as following
  // nobody.
  const followed = new Set(
    (workspace.relations ?? []).filter(({ kind }) => kind === 'follow').map(({ entityId }) => entityId),
  )
  const listed = following ? organizations.filter(({ id }) => followed.has(id)) : organizations
  const found = findOrganizations(listed, category, words)
  // Page is the number after the limit was applied. The buttons count from it: if page 3 was asked
  // for and only 2 are left, back leads to 1, not to 2 again.
  const { page, count, items } = pageOf(found, wantedPage)
  // Looks at the clubs before the search, so following nobody and finding nothing among the
  // followed get different words.
  const followsNone = following && listed.length === 0

  /** The next page is read from its start, by eyes and by keyboard. */
  function turnTo(next: number) {
    onPage(next)
    // The count stands above the cards, so its place doesn't hang on which page is already drawn.
    start.current?.scrollIntoView({ block: 'start' })
    // The paragraph can take focus from code because of its tabIndex of -1. Without preventScroll
    // the focus could move the page once more.
    start.current?.focus({ preventScroll: true })
  }

  // The search and the categories appear only with their handlers, and the pager only from two
  // pages on. Its buttons are disabled at the ends, so turnTo gets numbers from 1 to count.
  return (
    <>
      {onWords && (
        <WordSearch
          label="搜索社团"
          placeholder="搜索社团、英文名或兴趣"
          clearLabel="清除搜索词"
          words={words}
          onWords={onWords}
        />
      )}
      {onCategory && (
        <div className="club-kinds" role="group" aria-label="社团分类">
          {categoriesOf(organizations).map((name) => (
            <button
              key={name}
              type="button"
              aria-pressed={name === category}
              onClick={() => onCategory(name)}
            >
              <Icon of={categoryIcon(name)} size={22} />
              {name}
            </button>
          ))}
        </div>
      )}
      <p className="club-count" ref={start} tabIndex={-1}>
        {found.length} 个组织 · 学校公开资料，具体招新以社团公告为准。
      </p>
      <div className="club-grid">
        {items.map((organization) => (
          <OrganizationCard
            key={organization.id}
            organization={organization}
            workspace={workspace}
            following={following}
          />
        ))}
      </div>
      {found.length === 0 && (
        <div className="ui-empty">
          <Icon of={categoryIcon(ALL)} size={26} />
          <b>{followsNone ? '暂无关注的组织' : '没有匹配的社团'}</b>
          <p>{followsNone ? '关注的组织会显示在这里。' : '试试其他类别或关键词。'}</p>
        </div>
      )}
      {count > 1 && (
        <nav className="campus-pager" aria-label="社团分页">
          <button
            type="button"
            className="ui-btn is-small"
            disabled={page === 1}
            onClick={() => turnTo(page - 1)}
          >
            上一页
          </button>
          <span>
            第 {page} / {count} 页
          </span>
          <button
            type="button"
            className="ui-btn is-small"
            disabled={page === count}
            onClick={() => turnTo(page + 1)}
          >
            下一页
          </button>
        </nav>
      )}
    </>
  )
}

/**
 * One club in the grid. The follow button stands beside the link, not in it, so a click on it
 * doesn't open the club.
 */
function OrganizationCard({
  organization,
  workspace,
  following,
}: {
  organization: OrganizationRecord
  workspace: WorkspaceSnapshot
  following: boolean
}) {
  // The card prefers the short summary to the description; the club's own page prefers the
  // description.
  const { id, name, englishName, supplement, description } = organization
  const follow = useRelation(workspace, 'follow', id)
  // Carries the view along, so the club's page knows which list it was opened from. An id of "a b"
  // among the followed gives view=following&id=a%20b.
  const address = `/v2/organizations?${following ? 'view=following&' : ''}id=${encodeURIComponent(id)}`
  return (
    <article className="club">
      <SharedMediaLink transitionKey={`organization:${id}`} resetScroll to={address}>
        <OrganizationCover organization={organization} />
        <b>{name}</b>
        <small className="ui-clip">{englishName || '校园组织'}</small>
        <p>{supplement?.summary || description}</p>
      </SharedMediaLink>
      <button
        type="button"
        className="ui-icon-btn"
        aria-label={`${follow.on ? '取消关注' : '关注'}${name}`}
        aria-pressed={follow.on}
        onClick={() => follow.set(!follow.on)}
      >
        <Icon of={icons.heart} size={18} filled={follow.on} />
      </button>
      <ErrorLine text={follow.error} />
    </article>
  )
}

/**
 * The picture of a card, or the name on a plain cover where there is none. Both forms carry the
 * shared key, so the link's transition key has its counterpart either way.
 */
function OrganizationCover({ organization }: { organization: OrganizationRecord }) {
  const { id, name, category, image, imageSource } = organization
  // Remembers which address failed, so another image for the same club is tried again.
  const [failed, setFailed] = useState('')
  const shared = `organization:${id}`
  // Takes in both a club without an image, whose address is empty, and an image that couldn't be
  // loaded.
  if (!image || failed === image) {
    return (
      <span className="club-cover is-none" data-shared-media={shared}>
        <Icon of={categoryIcon(ALL)} size={30} />
        <strong>{name}</strong>
        {translate('社团照片待补充')}
        <i>{category}</i>
      </span>
    )
  }
  // Posters get a class of their own, and the category lies on the cover in both forms.
  return (
    <span
      className={`club-cover${imageSource?.kind === 'poster' ? ' is-poster' : ''}`}
      data-shared-media={shared}
    >
      <img
        src={image}
        alt={imageSource?.caption || `${name} 公开资料配图`}
        loading="lazy"
        decoding="async"
        onError={() => setFailed(image)}
      />
      <i>{category}</i>
    </span>
  )
}
