/*
 * Edits nickname, bio, avatar and cover of one's own profile. `StudentProfile` waits for the
 * workspace and then mounts `ProfileForm`, which keeps only the touched fields as a draft. For
 * display the draft lies over the values seen at mounting; on saving it lies over freshly read
 * ones, so changes made elsewhere to other fields survive. Cropped pictures join the same draft
 * and are sent with the rest on saving.
 */
import { type ChangeEvent, type FormEvent, useState } from 'react'
import type { Profile } from '../../../contracts/profiles'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { readOwnSocial } from '../../community'
import {
  Avatar,
  appWorkspaceStore,
  BackLink,
  ErrorLine,
  Field,
  Icon,
  ImageCropEditor,
  icons,
  type LiveWorkspace,
  LoadingText,
  ownEntity,
  resolveCoverImage,
  SharedMediaLink,
  TextArea,
  translate,
  useBackTarget,
  useUiLanguage,
  useUnfinished,
  useWorkspace,
} from '../../core'
import './profile-editor.css'

/**
 * 5,242,880 bytes; a file of exactly this size still passes.
 */
const MOST_BYTES = 5 * 1024 * 1024
/**
 * Compared with string length, which counts UTF-16 units, so many emoji take two of the twenty.
 */
const MOST_NAME = 20
const MOST_BIO = 100

/** Where one's name, face and words for others are changed. */
export function StudentProfile() {
  useUiLanguage()
  const live = useWorkspace()
  const { data, error, refresh } = live
  // The key gives another account a fresh form, without the first one's state. Data is tested
  // before the error, so a failed later read does not take the form away while somebody types.
  if (data) return <ProfileForm key={data.account.id} live={live} data={data} />
  return (
    <div className="profile-editor">
      <header>
        <BackLink to="/v2/me" label="返回我的" />
        <h1 className="ui-head">{translate('编辑资料')}</h1>
      </header>
      <ErrorLine text={error} />
      {error ? (
        <button type="button" className="ui-btn" onClick={refresh}>
          {translate('重试')}
        </button>
      ) : (
        <p role="status">
          <LoadingText value={translate('正在读取本人资料…')} />
        </p>
      )}
    </div>
  )
}

/**
 * Fills every field, so that form and mutation work with a complete profile. An empty nickname or
 * cover counts as not set and falls through `||`, whereas an empty bio or avatar is a valid value.
 * Without a cover but with the preset `walkway`, the cover is `walkway`.
 */
const profileOf = (data: WorkspaceSnapshot): Required<Profile> => {
  const profile = ownEntity(data, 'profile')?.data
  const background = ownEntity(data, 'preferences')?.data.profileBackground
  return {
    nickname: profile?.nickname || data.account.name || '',
    bio: profile?.bio ?? '',
    avatar: profile?.avatar ?? '',
    cover: profile?.cover || background || 'lakeside',
  }
}

/**
 * One shared object, so the initial draft keeps its identity from render to render.
 */
const untouched = {}

function ProfileForm({ live, data }: { live: LiveWorkspace; data: WorkspaceSnapshot }) {
  const { account } = data
  const [isSaving, setSaving] = useState(false)
  // `isSaving` also covers the reads before and after the mutation.
  const busy = live.busy || isSaving
  const way = useBackTarget('/v2/me')
  // Taken once at mounting, so a workspace update does not change untouched fields in front of
  // somebody typing.
  const [first] = useState(() => profileOf(data))
  // Only what was touched: the rest may have been changed elsewhere since.
  const [touched, setTouched] = useUnfinished<Partial<Profile>>('profile', untouched)
  const [error, setError] = useState('')
  const [avatarFile, setAvatarFile] = useState<File>()
  const [isCropping, setCropping] = useState(false)
  const { nickname, bio, avatar, cover } = { ...first, ...touched }
  // Saving also waits while a chosen avatar is being cropped; otherwise the form could go out with
  // the old one.
  const locked = busy || !!avatarFile
  // Merges into the latest draft, so two changes in a row do not overwrite each other.
  const change = (part: Partial<Profile>) => setTouched((before) => ({ ...before, ...part }))

  function chooseAvatar({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // Without clearing, choosing the same file again would fire no change event. The file has to
    // be taken out first, as clearing empties the list.
    target.value = ''
    if (!file) return
    // `accept` on the input only guides the file picker, so type and size are checked here.
    if (!/^image\/(jpeg|png|webp)$/.test(file.type) || file.size > MOST_BYTES) {
      return setError('请选择不超过 5 MB 的 JPG、PNG 或 WebP 图片。')
    }
    setError('')
    setAvatarFile(file)
  }

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // React's `currentTarget` is no longer available after the first `await`, so the form is kept
    // now for the check at the end.
    const form = event.currentTarget
    if (locked) return
    const name = nickname.trim()
    if (!name || name.length > MOST_NAME) return setError('昵称需要填写 1–20 个字符。')
    if (bio.trim().length > MOST_BIO) return setError('个人简介最多100字。')
    setError('')
    setSaving(true)
    // If the refresh fails, saving goes on with the snapshot the form was drawn from.
    const latest = await appWorkspaceStore.refresh().catch(() => data)
    // The account may have changed during the refresh; then the values from mounting are used, not
    // the other person's profile.
    const stored = latest.account.id === account.id ? profileOf(latest) : first
    // With only the bio touched and the nickname changed elsewhere meanwhile, this sends the new
    // nickname together with the typed bio.
    const profile = { ...stored, ...touched }
    // A false result leaves the form open, and `live.error` is shown above the fields.
    if (await live.mutate('profile.save', { ...profile, nickname: profile.nickname.trim() })) {
      await readOwnSocial().catch(() => {}) // the page one returns to would show the old face first
      if (form.isConnected) way.back() // unless somebody went on meanwhile
    }
    setSaving(false)
  }

  return (
    <form className="profile-editor" onSubmit={save}>
      <header>
        <SharedMediaLink
          className="ui-icon-btn"
          to={way.target}
          replace
          reverse
          transitionKey={`profile:${account.id}`}
          aria-label={translate('取消编辑，返回我的')}
        >
          <Icon of={icons.back} />
        </SharedMediaLink>
        <h1 className="ui-head">{translate('编辑资料')}</h1>
        <button type="submit" className="ui-btn is-primary is-small" disabled={locked}>
          {translate(busy ? '保存中…' : '保存')}
        </button>
      </header>
      <ErrorLine text={error || live.error} />
      <button
        type="button"
        className="profile-editor-cover"
        aria-label={translate('更换背景图')}
        data-shared-target={`profile:${account.id}`}
        disabled={locked}
        onClick={() => {
          setError('')
          setCropping(true)
        }}
      >
        <img src={resolveCoverImage(cover)} alt={translate('主页背景预览')} />
        <span>
          <Icon of={icons.camera} size={16} />
          {translate('更换背景')}
        </span>
      </button>
      <div className="profile-editor-face">
        <Avatar name={nickname} avatar={avatar} personId={account.id} className="is-l" />
        <label className="ui-btn is-small" aria-disabled={locked}>
          {translate(avatarFile ? '处理图片中…' : '更换头像')}
          <input
            type="file"
            className="sr-only"
            accept="image/jpeg,image/png,image/webp"
            aria-label={translate('选择头像')}
            disabled={locked}
            onChange={chooseAvatar}
          />
        </label>
        {avatar && (
          <button
            type="button"
            className="ui-btn is-small is-plain"
            disabled={locked}
            onClick={() => {
              setError('')
              // The empty string counts as touched, so it overrides the stored avatar where
              // leaving the field out would keep it.
              change({ avatar: '' })
            }}
          >
            {translate('恢复默认头像')}
          </button>
        )}
      </div>
      <div>
        <Field
          label="对外昵称"
          required
          maxLength={MOST_NAME}
          placeholder="填写你希望其他人看到的昵称"
          help="在帖子、评论和会话等允许展示资料的位置使用，1–20 个字符。"
          value={nickname}
          onChange={(event) => change({ nickname: event.target.value })}
        />
        <p className="profile-editor-count ui-num">{`${nickname.length}/${MOST_NAME}`}</p>
      </div>
      <div>
        <TextArea
          label="个人简介"
          rows={3}
          maxLength={MOST_BIO}
          placeholder="介绍你的兴趣与校园生活"
          value={bio}
          onChange={(event) => change({ bio: event.target.value })}
        />
        <p className="profile-editor-count ui-num">{`${bio.length}/${MOST_BIO}`}</p>
      </div>
      <p className="ui-small ui-soft">
        {translate('头像与背景支持 JPG、PNG、WebP，最大 5 MB；保存后生效。')}
      </p>
      {avatarFile && (
        <ImageCropEditor
          variant="avatar"
          file={avatarFile}
          initial=""
          aspect={1}
          presets={false}
          deferred
          onClose={() => setAvatarFile(undefined)}
          onSave={(value) => {
            // Puts the picture into the draft; clearing the file then closes the cropper and
            // unlocks the form.
            change({ avatar: value })
            setAvatarFile(undefined)
          }}
        />
      )}
      {isCropping && (
        <ImageCropEditor
          initial={cover}
          deferred
          onClose={() => setCropping(false)}
          onSave={(value) => {
            change({ cover: value })
            setCropping(false)
          }}
        />
      )}
    </form>
  )
}
