/*
 * Renders the top of a profile in the community hub. Someone's page gets a back arrow, a title and
 * a header with a follow control; under that come the tabs and, for the reader's own profile,
 * buttons for drafts and composing. With ownContent the header part is dropped and the "more"
 * button moves into the tab row. Profile data is read from social and following goes through live,
 * while panel, switchView and compose hand every other action back to the parent, so no state is
 * kept here.
 */
import { useLocation } from 'react-router'
import { Icon, icons, SharedMediaLink, translate, useBackTarget, useUiLanguage } from '../../core'
import { CommunityProfileHeader } from '../profile/community-profile'
import type { CommunityBackend } from '../use-community-backend'
import type { useCommunitySocial } from '../use-community-social'
import { preloadComposer } from './composer-layer'
import { Retry } from './retry'
import type { FeedView, HubAddress } from './use-hub-address'
import type { HubPanelState } from './use-panel'

/**
 * The path has to end, or its query begin, right after the section name: "/v2/community?q=a"
 * matches, "/v2/community/7" and "/v2/menu" don't.
 */
const hosts = /^\/v2\/(activities|community|me)(\?|$)/

/** Where the arrow of a person's page leads: to the cards it was opened from, if they say so. */
function useReturnPath() {
  const { target } = useBackTarget()
  const { state } = useLocation()
  // History state is untyped and is null on a page opened directly, so the value is checked to be
  // a string before the pattern sees it.
  const path = (state as { profileReturnTo?: unknown } | null)?.profileReturnTo
  return typeof path === 'string' && hosts.test(path) ? path : target
}

/** The head of a person's notes, or of one's own. */
export function ProfileView({
  address,
  live,
  social,
  panel,
  ownContent,
  switchView,
  compose,
}: {
  address: HubAddress
  live: CommunityBackend
  social: ReturnType<typeof useCommunitySocial>
  panel: HubPanelState
  ownContent: boolean
  switchView(view: FeedView): void
  compose(): void
}) {
  const language = useUiLanguage()
  const returnPath = useReturnPath()
  const profile = social.data?.profile
  // Until social has answered, profile is undefined, so one's own page reached by a person link
  // shows the single visitor tab first.
  const isSelf = ownContent || profile?.self === true

  async function follow() {
    if (!profile) return false
    // Sends the state that is wanted, not a bare toggle.
    const enabled = !profile.isFollowing
    const isDone = Boolean(await live.mutate('social.follow', { targetId: profile.id, enabled }))
    // After a failure the profile is read again, so the button shows the stored state and not an
    // assumed one.
    if (!isDone) social.refresh()
    return isDone
  }

  const more = (
    <button
      type="button"
      className="ui-icon-btn"
      aria-label={translate('更多选项')}
      aria-expanded={panel.name === 'more'}
      onClick={() => panel.open('more')}
    >
      <Icon of={icons.more} />
    </button>
  )
  // The empty view stands for the notes. Being falsy it gets no lock icon, and it also counts as
  // pressed for a view without a tab here, such as "following".
  const tabs: [FeedView, string][] = isSelf
    ? [
        ['', '笔记'],
        ['saved', language === 'en' ? 'Saved' : '收藏'],
        ['liked', '赞过'],
      ]
    : [['', '笔记']]

  return (
    <>
      {!ownContent && (
        <>
          <header className="community-person-top">
            <SharedMediaLink
              className="ui-icon-btn"
              transitionKey={`avatar:${profile?.id ?? address.person}`}
              reverse
              to={returnPath}
              aria-label={translate('返回')}
            >
              <Icon of={icons.back} />
            </SharedMediaLink>
            <h2>{translate(isSelf ? '我的社区主页' : '用户主页')}</h2>
            {more}
          </header>
          <Retry error={social.error} onRetry={social.refresh} />
          {profile ? (
            <CommunityProfileHeader
              profile={profile}
              busy={live.busy}
              onFollow={follow}
              onList={panel.open}
            />
          ) : (
            !social.error && <p role="status">{translate('正在读取主页…')}</p>
          )}
        </>
      )}
      <div className="ui-tabs profile-tabs" role="group" aria-label={translate('主页内容')}>
        {tabs.map(([view, name]) => (
          <button
            key={view}
            type="button"
            aria-pressed={view === '' ? !['saved', 'liked'].includes(address.view) : view === address.view}
            onClick={() => switchView(view)}
          >
            {translate(name)}
            {view && <Icon of={icons.lock} className="is-s" />}
          </button>
        ))}
        {ownContent && more}
      </div>
      {isSelf && (
        <div className="profile-shortcuts">
          <button type="button" className="ui-btn" onClick={() => panel.open('drafts')}>
            {translate('草稿箱')}
            <span className="ui-num">{social.data?.draftCount || ''}</span>
          </button>
          {ownContent && (
            <button
              type="button"
              className="ui-btn is-primary"
              onPointerDown={preloadComposer}
              onClick={compose}
            >
              <Icon of={icons.edit} />
              {translate('发布笔记')}
            </button>
          )}
        </div>
      )}
    </>
  )
}
