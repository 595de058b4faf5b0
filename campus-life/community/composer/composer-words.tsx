/*
 * Draws the title, the body and the choice of board, with values taken from the `note` snapshot.
 * Each edit calls `composer.write` with just the field that changed, and the new value comes back
 * as a prop. The limits in `longest` feed the inputs as well as their counters.
 */
import { useId, useRef } from 'react'
import { COMMUNITY_BOARDS } from '../../../contracts/community'
import { Icon, icons, isComposing, translate } from '../../core'
import type { Composer, ComposerView } from './composer'

/**
 * Counted as string length, in UTF-16 units, so many emoji take up two.
 */
const longest = { title: 80, body: 1000 }
/**
 * Offered only while editing a note that has an `alumniId`; a new note has no `editing` and
 * doesn't get them.
 */
const alumniBoards = ['校友升学', '校友就业']

/** Title, words and the board on which they will stand. */
export function ComposerWords({ composer, note }: { composer: Composer; note: ComposerView }) {
  const area = useRef<HTMLTextAreaElement>(null)
  const { title, body, board, isLocked, editing } = note

  // Puts a '#' at the cursor or in place of the selection. With '今天下雨' and the last two characters
  // selected (2 to 4), the body becomes '今天#' and the cursor goes to 3.
  function addTopic() {
    const { selectionStart: from, selectionEnd: to } = area.current!
    const next = `${body.slice(0, from)}#${body.slice(to)}`
    // `maxLength` restrains typing, not values set from code.
    if (next.length > longest.body) return
    composer.write({ body: next })
    // The textarea must first be drawn with the new body, or the cursor would be set in the old
    // text. Focus has to return from the button.
    requestAnimationFrame(() => {
      area.current?.focus()
      area.current?.setSelectionRange(from + 1, from + 1)
    })
  }

  return (
    <>
      <label className="composer-title">
        <input
          aria-label={translate('标题')}
          placeholder={translate('给这篇笔记起个标题')}
          maxLength={longest.title}
          disabled={isLocked}
          value={title}
          onChange={(event) => composer.write({ title: event.target.value })}
          onKeyDown={(event) => {
            // Enter leads on to the body instead of submitting the form. During input method
            // composition it confirms the characters and is left alone.
            if (event.key !== 'Enter' || isComposing(event.nativeEvent)) return
            event.preventDefault()
            area.current?.focus()
          }}
        />
        <small>
          {title.length}/{longest.title}
        </small>
      </label>
      <div className="composer-body">
        <textarea
          ref={area}
          aria-label={translate('正文')}
          placeholder={`${translate('分享你的校园故事…')}\n${translate('记录有趣的瞬间、发现和感受')}`}
          rows={6}
          maxLength={longest.body}
          disabled={isLocked}
          value={body}
          onChange={(event) => composer.write({ body: event.target.value })}
        />
        <p>
          <button
            type="button"
            className="ui-chip"
            disabled={isLocked || body.length >= longest.body}
            onClick={addTopic}
          >
            <Icon of={icons.hash} className="is-s" />
            {translate('话题')}
          </button>
          <small>
            {body.length}/{longest.body}
          </small>
        </p>
      </div>
      <Boards
        boards={COMMUNITY_BOARDS.filter((one) => editing?.alumniId || !alumniBoards.includes(one))}
        chosen={board}
        isLocked={isLocked}
        onChoose={(next) => composer.write({ board: next })}
      />
    </>
  )
}

/**
 * Marks the board equal to `chosen` as pressed; if that board isn't among those offered, none is.
 */
function Boards({
  boards,
  chosen,
  isLocked,
  onChoose,
}: {
  boards: string[]
  chosen: string
  isLocked: boolean
  onChoose(board: string): void
}) {
  const name = useId()
  return (
    <div className="composer-boards" role="group" aria-labelledby={name}>
      <span id={name}>{translate('发布分区')}</span>
      <div>
        {boards.map((board) => (
          <button
            key={board}
            type="button"
            className="ui-chip"
            aria-pressed={board === chosen}
            disabled={isLocked}
            onClick={() => onChoose(board)}
          >
            {translate(board)}
          </button>
        ))}
      </div>
    </div>
  )
}
