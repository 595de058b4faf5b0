import type { CommunityPost } from '../../../contracts/community'
import { translate, useUiLanguage } from '../../core'
import { NoteDetailSheet } from '../reading/note-detail-sheet'
import type { CommunityBackend } from '../use-community-backend'

export interface CommunityComposerProps {
  /** The note that is edited. */
  post?: CommunityPost
  draftId?: string
  live: CommunityBackend
  onClose(): void
  /** With the id of the note that was published. */
  onDone(id?: string): void
}

/** Will hold the editor. */
export function CommunityComposer({ onClose }: CommunityComposerProps) {
  useUiLanguage()
  return (
    <NoteDetailSheet title={translate('创作笔记')} identity={<span className="ui-grow" />} onClose={onClose}>
      <p className="ui-soft">{translate('这个页面还在准备中。')}</p>
    </NoteDetailSheet>
  )
}
