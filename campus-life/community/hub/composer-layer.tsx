/*
 * Puts the note editor over the hub and leads back to where it was opened from. The editor's code
 * loads on demand, with a look-alike sheet in the meantime. For an existing note the layer first
 * waits until the backend holds that note, then gives the editor a copy that later refreshes don't
 * touch. Closing goes back, while finishing rewrites the address and reports to the caller.
 */
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { ErrorLine, lazyComponent, RouteBoundary, translate, useBackTarget } from '../../core'
import type { CommunityComposerProps } from '../composer/community-composer'
import { NoteDetailSheet } from '../reading/note-detail-sheet'
import type { CommunityBackend } from '../use-community-backend'
import type { HubAddress } from './use-hub-address'

const CommunityComposer = lazyComponent<CommunityComposerProps>(
  async () => (await import('../composer/community-composer')).CommunityComposer,
)
/**
 * Called when the pointer goes down on the compose button, so loading starts a little before the
 * click.
 */
export const preloadComposer = () => CommunityComposer.preload()

/** The editor over everything else, for a new note, a draft or a note of one's own. */
export function ComposerLayer({
  address: { edit, draft },
  live,
  onDone,
}: {
  address: HubAddress
  live: CommunityBackend
  onDone(): void
}) {
  const navigate = useNavigate()
  const { target, back } = useBackTarget()
  const post = useEdited(live, edit)
  const { forgetRefusal } = live
  // Does nothing on mount; the cleanup drops a refusal when the layer goes away, so the next
  // editor doesn't open with it.
  useEffect(() => () => void forgetRefusal(), [forgetRefusal])

  // Takes the editor's own parameters off the target and names the note if there is one:
  // ?board=x&compose=1 with id 7 becomes ?board=x&item=7. Replacing the entry keeps Back from
  // opening the finished editor again.
  function finish(id?: string) {
    const next = new URL(target, location.origin)
    for (const key of ['compose', 'edit', 'draft', 'panel']) next.searchParams.delete(key)
    if (id) next.searchParams.set('item', id)
    navigate(next.pathname + next.search, { replace: true })
    onDone()
  }

  // Without this the editor would mount with no post and look like one for a new note.
  if (edit && !post) return <Waiting error={live.error} onClose={back} />
  return (
    <RouteBoundary fallback={<Preparing onClose={back} />}>
      <CommunityComposer
        key={edit || draft || 'new'}
        post={post}
        draftId={draft || undefined}
        live={live}
        onClose={back}
        onDone={finish}
      />
    </RouteBoundary>
  )
}

/** The note as it was when its editor opened. Whatever happens to it later, the editor stays until its user closes it. */
function useEdited({ detailPost }: CommunityBackend, id: string) {
  const [post, setPost] = useState(detailPost)
  // Setting state while rendering is allowed here because the condition is false right after it.
  // Once the ids match, a newer detailPost with the same id is ignored, so a refresh can't change
  // the text under the user.
  if (id && detailPost?.id === id && post?.id !== id) setPost(detailPost)
  return id && post?.id === id ? post : undefined
}

function Waiting({ error, onClose }: { error: string; onClose(): void }) {
  return (
    <NoteDetailSheet title={translate('编辑笔记')} identity={<span className="ui-grow" />} onClose={onClose}>
      <div className="note-waiting">
        <p role="status">{translate('正在读取笔记…')}</p>
        {error && (
          <>
            <ErrorLine text={error} />
            <button type="button" className="ui-btn" onClick={onClose}>
              {translate('关闭')}
            </button>
          </>
        )}
      </div>
    </NoteDetailSheet>
  )
}

const Preparing = ({ onClose }: { onClose(): void }) => (
  <NoteDetailSheet
    title={translate('创作笔记')}
    className="note-composer"
    identity={
      <div className="ui-grow">
        <b>{translate('创作笔记')}</b>
        <p className="ui-small ui-soft" role="status">
          {translate('正在准备编辑器…')}
        </p>
      </div>
    }
    onClose={onClose}
    actions={
      <>
        <button type="button" className="ui-btn" disabled>
          {translate('保存草稿')}
        </button>
        <button type="button" className="ui-btn is-primary" disabled>
          {translate('发布笔记')}
        </button>
      </>
    }
  >
    <div className="ui-stack" aria-hidden="true">
      <i className="ui-skel" />
      <i className="ui-skel" />
      <i className="ui-skel" />
    </div>
  </NoteDetailSheet>
)
