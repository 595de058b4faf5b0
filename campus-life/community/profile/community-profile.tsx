import type { SocialProfile } from '../../../contracts/community'
import { Avatar, translate, useUiLanguage } from '../../core'

export interface CommunityProfileHeaderProps {
  profile: SocialProfile
  busy: boolean
  /** Asks for the opposite of the present state; tells whether it was accepted. */
  onFollow(): Promise<boolean>
  onList(list: 'following' | 'followers' | 'appreciations'): void
}

/** Will hold cover, actions and the rest of a person's head. */
export function CommunityProfileHeader({ profile, busy, onFollow, onList }: CommunityProfileHeaderProps) {
  useUiLanguage()
  const { id, name, avatar, bio, self, isFollowing, blocked } = profile
  return (
    <div className="ui-page">
      <span data-shared-target={`avatar:${id}`}>
        <Avatar name={name} avatar={avatar} personId={id} className="is-l" />
      </span>
      <h1 className="ui-title">{name}</h1>
      <p>{bio}</p>
      <p>
        {(
          [
            ['following', '关注'],
            ['followers', '粉丝'],
            ['appreciations', '获赞与收藏'],
          ] as const
        ).map(([list, label]) => (
          <button key={list} type="button" className="ui-btn is-plain" onClick={() => onList(list)}>
            {profile[list]} {translate(label)}
          </button>
        ))}
      </p>
      {!self && (
        <button type="button" className="ui-btn is-primary" disabled={busy || blocked} onClick={onFollow}>
          {translate(isFollowing ? '已关注' : '关注')}
        </button>
      )}
    </div>
  )
}
