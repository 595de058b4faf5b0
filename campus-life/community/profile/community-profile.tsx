/*
 * Renders the head of a profile page: cover, portrait, counts and the actions open to the viewer.
 * The header holds the follow state through useFollow and hands it to the buttons, while the error
 * of a failed attempt is shown below them. The cover keeps its editor's state to itself. Own
 * profiles get editing links and buttons where other people's get following and messages.
 */
import { useRef, useState } from 'react'
import { Link } from 'react-router'
import type { SocialProfile } from '../../../contracts/community'
import {
  Avatar,
  ErrorLine,
  Icon,
  icons,
  ProfileCoverEditor,
  resolveCoverImage,
  SharedMediaLink,
  TrappedModal,
  translate,
  useUiLanguage,
} from '../../core'
import { useFollow } from './use-follow'
import './community-profile.css'

export interface CommunityProfileHeaderProps {
  profile: SocialProfile
  busy: boolean
  /** Asks for the opposite of the present state; tells whether it was accepted. */
  onFollow(): Promise<boolean>
  /**
   * The names double as the keys under which the profile holds its counts.
   */
  onList(list: 'following' | 'followers' | 'appreciations'): void
}

/** The head of a person's page: who it is, and what one can do with them. */
export function CommunityProfileHeader({ profile, busy, onFollow, onList }: CommunityProfileHeaderProps) {
  // Needed for one label only: 关注 is also the text of the follow button, so the count picks its
  // own English word before translate is called.
  const language = useUiLanguage()
  const { id, name, avatar, bio } = profile
  const [isLooking, setLooking] = useState(false)
  const follow = useFollow(profile, busy, onFollow)
  // "as const" keeps the first entries as literal names; as plain strings they could neither index
  // the profile nor be passed to onList.
  const counts = [
    ['following', language === 'en' ? 'Following' : '关注'],
    ['followers', '粉丝'],
    ['appreciations', '获赞与收藏'],
  ] as const

  // Without an avatar the enlarged portrait shows the first character of the name. Spreading the
  // string splits it by code point, so a character outside the basic plane isn't cut in half as
  // name[0] would do.
  return (
    <div className="profile-head">
      <Cover profile={profile} />
      <div className="profile-who">
        <button
          type="button"
          aria-label={translate('查看头像')}
          data-shared-target={`avatar:${id}`}
          onClick={() => setLooking(true)}
        >
          <Avatar name={name} avatar={avatar} personId={id} className="is-l" />
        </button>
        <div>
          <h1 className="ui-title">{name}</h1>
          <p>
            <Icon of={icons.leaf} className="is-s" />
            {translate('澜汀舍校园社区')}
          </p>
        </div>
      </div>
      <p className="profile-bio">{bio || translate('在校园里，记录与分享。')}</p>
      <div className="profile-counts">
        {counts.map(([list, label]) => (
          <button key={list} type="button" onClick={() => onList(list)}>
            <b>{profile[list]}</b>
            <span>{translate(label)}</span>
          </button>
        ))}
      </div>
      <Actions profile={profile} busy={busy} follow={follow} />
      <ErrorLine text={follow.error} />
      {isLooking && (
        <TrappedModal title="头像" className="profile-portrait" onClose={() => setLooking(false)}>
          <div className="ui-sheet-body">
            {avatar ? <img src={avatar} alt={name} /> : <span aria-hidden="true">{[...name][0]}</span>}
          </div>
        </TrappedModal>
      )}
    </div>
  )
}

function Cover({ profile: { id, cover, self } }: { profile: SocialProfile }) {
  const picture = useRef<HTMLDivElement>(null)
  // Width divided by height, handed to the editor; 3.2 serves until the cover has been measured.
  const [aspect, setAspect] = useState(3.2)
  const [isEditing, setEditing] = useState(false)

  // Measures before opening, so the editor gets the shape the cover has at this window size: 960
  // by 300 gives 3.2, and 390 by 195 gives 2.
  function edit() {
    const { width = 0, height = 0 } = picture.current?.getBoundingClientRect() ?? {}
    // An element without a box measures zero; the former ratio is kept then, since dividing would
    // give NaN or Infinity.
    if (width && height) setAspect(width / height)
    setEditing(true)
  }
  return (
    <div ref={picture} className="profile-cover community-profile-cover" data-shared-media={`profile:${id}`}>
      <img src={resolveCoverImage(cover)} alt={translate('校园主页背景')} />
      {/* stays Chinese: a mark, not a sentence */}
      <small>澜汀舍 · CAMPUS LIFE</small>
      {self && (
        <button type="button" onClick={edit}>
          <Icon of={icons.camera} size={14} />
          {translate('更换封面')}
        </button>
      )}
      {isEditing && (
        <ProfileCoverEditor
          aspect={aspect}
          ownerId={id}
          initial={cover || 'lakeside'}
          onClose={() => setEditing(false)}
        />
      )}
    </div>
  )
}

/**
 * A blocked person gets a disabled button in place of the message link, as a link has no disabled
 * state.
 */
function Actions({
  profile: { id, self, blocked },
  busy,
  follow: { isFollowing, isWaiting, follow },
}: {
  profile: SocialProfile
  busy: boolean
  /**
   * The hook's result comes from the header instead of a second call here, which would keep a
   * separate state and leave the header's error line empty.
   */
  follow: ReturnType<typeof useFollow>
}) {
  // The key is the same string as data-shared-media on the cover, built from the same id; keep the
  // two alike.
  if (self) {
    return (
      <div className="profile-actions">
        <SharedMediaLink className="ui-btn is-small" transitionKey={`profile:${id}`} to="/v2/me?tab=profile">
          {translate('编辑资料')}
        </SharedMediaLink>
      </div>
    )
  }
  // isFollowing already shows the wish while isWaiting is true, so label and icon change at once
  // and the button stays disabled until the wish is settled.
  return (
    <div className="profile-actions">
      <button
        type="button"
        className={isFollowing ? 'ui-btn' : 'ui-btn is-primary'}
        aria-busy={isWaiting || undefined}
        disabled={busy || blocked || isWaiting}
        onClick={follow}
      >
        <Icon of={isFollowing ? icons.check : icons.plus} size={17} />
        {translate(blocked ? '暂不可互动' : isFollowing ? '已关注' : '关注')}
      </button>
      {blocked ? (
        <button type="button" className="ui-btn" disabled>
          {translate('暂不可私信')}
        </button>
      ) : (
        <Link className="ui-btn" to={`/v2/messages?person=${encodeURIComponent(id)}`}>
          <Icon of={icons.chat} size={18} />
          {translate('私信')}
        </Link>
      )}
    </div>
  )
}
