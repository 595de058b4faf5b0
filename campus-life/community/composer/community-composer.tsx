/*
 * Draws the note editor as a sheet, with the state in its header, the save and publish buttons
 * among its actions and the media and text fields in a form. The note itself lives in the
 * composer: `useComposer` hands out a snapshot, `note`, and edits go back through `composer`. The
 * state kept here is whether the leave dialog is open. The sheet's own close and the leave guard
 * both rely on `composer.canLeave()` and share that dialog, so unsaved work leads to the same
 * question either way.
 */
import { type RefObject, useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react'
import type { CommunityPost } from '../../../contracts/community'
import { ErrorLine, Icon, icons, NewErrorLine, translate, useLeaveGuard, useUiLanguage } from '../../core'
import { CommunityRulesNote } from '../reading/community-rules-note'
import { NoteDetailSheet } from '../reading/note-detail-sheet'
import type { CommunityBackend } from '../use-community-backend'
import type { ComposerView } from './composer'
import { ComposerMedia } from './composer-media'
import { ComposerWords } from './composer-words'
import { LeaveDialog } from './leave-dialog'
import { useComposer } from './use-composer'
import './composer.css'

export interface CommunityComposerProps {
  /** The note that is edited. */
  post?: CommunityPost
  draftId?: string
  live: CommunityBackend
  onClose(): void
  /** With the id of the note that was published. */
  onDone(id?: string): void
}

/** The editor of a note: a new one, one's own, or a draft of either. */
export function CommunityComposer({ post, draftId, live, onClose, onDone }: CommunityComposerProps) {
  useUiLanguage()
  const { composer, note } = useComposer(live, { post, draftId })
  const [isAsking, setAsking] = useState(false)
  const heading = useRef<HTMLHeadingElement>(null)
  // Ties the submit button to the form. The button is handed to the sheet as an action and isn't
  // inside the form element, so without this id it would submit nothing.
  const form = useId()

  useLeaveGuard(composer.canLeave, () => setAsking(true))
  useSaveKeys(() => composer.saveDraftNow())
  useVisibleHeight(heading)
  // The heading has `tabIndex` -1, so it can take focus from code without becoming a tab stop.
  // Focus moves before the first paint and without scrolling the page.
  useLayoutEffect(() => heading.current?.focus({ preventScroll: true }), [])

  // While a note is being submitted, closing only leaves a message, since the result isn't known
  // yet. Otherwise the editor closes at once if nothing would be lost, and asks if something
  // would.
  function close() {
    if (note.isSubmitting) composer.say('正在提交，请等待结果。')
    else if (composer.canLeave()) onClose()
    else setAsking(true)
  }
  // Only an id ends the editor. Without one the note wasn't accepted, and the editor stays open
  // with its content.
  async function publish() {
    if (live.busy) return
    const id = await composer.publish()
    if (id) onDone(id)
  }
  // `onDone` gets no id here, because a draft was kept and nothing was published. If the save
  // fails, `isAsking` is untouched and the dialog stays.
  async function saveAndLeave() {
    if (await composer.saveDraftNow(true)) onDone()
  }

  const title = translate(note.editing ? '编辑笔记' : '创作笔记')
  const isSaving = note.save === 'saving'

  return (
    <>
      <NoteDetailSheet
        title={title}
        className="note-composer"
        gesture={false}
        onClose={close}
        identity={
          <div className="composer-state">
            <h2 ref={heading} tabIndex={-1}>
              <Icon of={icons.edit} className="is-s" />
              {title}
            </h2>
            <p role="status">
              <Icon of={markOf(note)} className="is-s" />
              {translate(statusOf(note))}
            </p>
          </div>
        }
        actions={
          <>
            <button
              type="button"
              className="ui-btn"
              disabled={note.isLocked || isSaving || (!note.isDirty && note.hasDraft)}
              onClick={() => composer.saveDraftNow()}
            >
              {translate(note.save === 'error' ? '重试保存' : '保存草稿')}
            </button>
            <small>{translate(hintOf(note))}</small>
            <button
              type="submit"
              form={form}
              className="ui-btn is-primary"
              disabled={!note.canPublish || live.busy}
            >
              {translate(note.isSubmitting ? '提交中…' : note.editing ? '提交修改审核' : '发布笔记')}
            </button>
          </>
        }
      >
        {note.load === 'ready' ? (
          <form
            id={form}
            onSubmit={(event) => {
              // Without this the browser would submit the form itself and load a new page.
              event.preventDefault()
              void publish()
            }}
          >
            <ComposerMedia composer={composer} note={note} />
            <ComposerWords composer={composer} note={note} />
          </form>
        ) : (
          <Reading note={note} onRetry={composer.loadDraft} />
        )}
        {note.load === 'ready' && <NewErrorLine live={live} text={note.message || live.error} />}
        {note.save === 'error' && (
          <div className="composer-failure">
            <ErrorLine text={note.saveError} />
            <button type="button" className="ui-btn is-small" onClick={() => composer.saveDraftNow()}>
              {translate('重试保存')}
            </button>
            {note.isSeparate && <small>{translate('这里的内容都还在，再次保存会另存为一份新草稿。')}</small>}
          </div>
        )}
        <CommunityRulesNote />
      </NoteDetailSheet>
      {isAsking && (
        <LeaveDialog
          note={note}
          onSave={saveAndLeave}
          onGiveUp={() => {
            // Calls `onClose` directly after giving up. Going through `close` would ask `canLeave`
            // once more.
            composer.giveUp()
            onClose()
          }}
          onStay={() => setAsking(false)}
        />
      )}
    </>
  )
}

/**
 * Takes the place of the form until the draft is read. It shows `note.message` itself, which is
 * why the error line below the form waits for `load` to be 'ready'.
 */
function Reading({ note, onRetry }: { note: ComposerView; onRetry(): void }) {
  if (note.load === 'loading') return <p role="status">{translate('正在读取草稿…')}</p>
  return (
    <div className="composer-failure">
      <ErrorLine text={note.message} />
      <button type="button" className="ui-btn is-small" onClick={onRetry}>
        {translate('重新读取草稿')}
      </button>
    </div>
  )
}

/**
 * The first match wins, so the order is the priority. A draft with `save` 'saved' and `isDirty`
 * true reads as having unsaved changes, not as saved. The result is a text still to be translated.
 */
function statusOf({ load, save, isMediaReady, isDirty }: ComposerView) {
  if (load === 'loading') return '正在读取草稿…'
  if (load === 'error') return '草稿读取失败'
  if (save === 'saving') return '正在保存…'
  if (save === 'error') return '草稿保存失败'
  if (!isMediaReady) return '媒体尚未就绪'
  if (isDirty) return '有未保存更改'
  return save === 'saved' ? '草稿已保存' : '自动保存草稿'
}

/**
 * The tick needs the same `save`, media and dirty values as the saved text in `statusOf`; change
 * them together, or mark and words will disagree.
 */
function markOf({ save, isMediaReady, isDirty }: ComposerView) {
  if (save === 'error') return icons.alert
  return save === 'saved' && isMediaReady && !isDirty ? icons.check : icons.cloud
}

/**
 * Names one obstacle at a time. With a picture still in work and no title, the hint is about the
 * media, and the title is asked for once the media is ready.
 */
function hintOf({ save, isUnconfirmed, isMediaReady, isComplete }: ComposerView) {
  if (save === 'saving') return '正在保存草稿…'
  if (isUnconfirmed) return '请先确认草稿保存结果'
  if (!isMediaReady) return '请先完成媒体处理'
  return isComplete ? '审核通过后公开' : '填写标题和正文后发布'
}

function useSaveKeys(save: () => void) {
  // An effect event sees the `save` of the latest render, although the listener below is added
  // only once.
  const press = useEffectEvent((event: KeyboardEvent) => {
    // With Shift or Caps Lock the key arrives as 'S', hence the lower case. Cmd counts like Ctrl.
    if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 's') return
    // Keeps the browser's own dialog for saving the page from opening.
    event.preventDefault()
    save()
  })
  useEffect(() => {
    // Adding and removing need the same function, and an effect event has no stable identity, so
    // this wrapper stands in between.
    const listen = (event: KeyboardEvent) => press(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])
}

/** On phones the editor ends where the keyboard begins. */
function useVisibleHeight(inside: RefObject<HTMLElement | null>) {
  useEffect(() => {
    // The sheet's element belongs to `NoteDetailSheet`, so it is found upwards from the heading by
    // the class name passed to the sheet.
    const panel = inside.current?.closest<HTMLElement>('.note-composer')
    const { visualViewport: viewport } = window
    if (!panel || !viewport) return
    let frame = 0
    function follow() {
      // At most one frame is pending: its id is non-zero, so further events schedule nothing until
      // the callback sets `frame` back to 0.
      frame ||= requestAnimationFrame(() => {
        frame = 0
        panel!.style.setProperty('--visible-height', `${viewport!.height}px`)
        panel!.style.setProperty('--visible-top', `${viewport!.offsetTop}px`)
      })
    }
    // Measures once straight away, as no event may come before the keyboard opens.
    follow()
    viewport.addEventListener('resize', follow)
    viewport.addEventListener('scroll', follow)
    return () => {
      // A frame left pending would still write to the panel after the editor is gone.
      cancelAnimationFrame(frame)
      viewport.removeEventListener('resize', follow)
      viewport.removeEventListener('scroll', follow)
    }
  }, [inside])
}
