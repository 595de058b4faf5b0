/*
 * Joins the crop editor to the `profile.save` command, so that a new cover is stored as soon as it
 * is confirmed.
 */
import { appWorkspaceStore } from '../data/app-stores'
import { ownEntity } from '../data/own-entity'
import { runCommand } from '../data/run-command'
import { ImageCropEditor } from './image-crop-editor'

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Changes the cover of the signed-in person's own profile at once; name and avatar stay as they are stored. */
export function ProfileCoverEditor({
  initial,
  ownerId,
  aspect,
  onClose,
}: {
  initial: string
  ownerId: string
  aspect?: number
  onClose: () => void
}) {
  async function save(cover: string) {
    // The command carries nickname and avatar too, so they are read afresh; old ones would
    // overwrite a change made elsewhere.
    const workspace = await appWorkspaceStore.refresh()
    const { account } = workspace
    // Thrown back into the editor, which stays open and shows it.
    if (account.id !== ownerId) throw new Error('登录账号已变化，请重新打开封面编辑。')
    const profile = ownEntity(workspace, 'profile')?.data
    await runCommand('profile.save', {
      nickname: text(profile?.nickname) || (account.name ?? ''),
      avatar: text(profile?.avatar),
      cover,
    })
    onClose()
  }
  return <ImageCropEditor initial={initial} aspect={aspect} onClose={onClose} onSave={save} />
}
