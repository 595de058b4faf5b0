/*
 * Draws the form in which a question is typed and sent, with a strip above the text area while the
 * question goes on from an earlier answer. It holds no state: the draft, the followed answer and
 * the request flags come in as props, and what the user does goes out through the callbacks. A
 * question leaves by the form's submit or by Enter in the text area, and both end in onSend. While
 * requesting is true, the send button gives way to one that stops the wait.
 */
import { type KeyboardEvent, type RefObject, useLayoutEffect } from 'react'
import { Icon, icons, isComposing, translate, translateTemplate, useUiLanguage } from '../../core'
import type { AssistantTurn } from './turns'

/**
 * The same bound as in ask of talk.ts, which refuses a longer question, so what fits in here isn't
 * refused for its length.
 */
const LONGEST = 500

/** On a phone Enter makes a new line, as its keyboard has no Shift and Enter. */
const hasKeyboard = () => matchMedia('(hover: hover)').matches

export function Composer({
  field,
  draft,
  followed,
  requesting,
  ready,
  onChange,
  onSend,
  onStop,
  onUnfollow,
}: {
  field: RefObject<HTMLTextAreaElement | null>
  draft: string
  /** The answer that the question goes on from. */
  followed: AssistantTurn | null
  requesting: boolean
  ready: boolean
  onChange: (draft: string) => void
  onSend: () => void
  onStop: () => void
  onUnfollow: () => void
}) {
  useUiLanguage()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the height follows the words
  useLayoutEffect(() => {
    const { current: area } = field
    // Where the browser can size the area by its content, no height is set from here.
    if (!area || CSS.supports('field-sizing', 'content')) return
    // scrollHeight is never less than the height the area already has, so without this reset it
    // would grow with the words but not shrink when some are deleted.
    area.style.height = 'auto'
    area.style.height = `${area.scrollHeight}px`
  }, [draft, field])

  function press(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.shiftKey || isComposing(event.nativeEvent) || !hasKeyboard()) return
    event.preventDefault()
    // The default is already prevented, so Enter during a request neither sends nor adds a line.
    if (!requesting) onSend()
  }
  // Seen up to 400 characters; from then on a count such as 401/500 takes its place.
  const hint = requesting ? translate('等待本次回答') : translate('Shift + Enter 换行')

  return (
    <form
      className="ai-composer"
      onSubmit={(event) => {
        event.preventDefault()
        onSend()
      }}
    >
      {followed && (
        <div className="ai-follow">
          <Icon of={icons.reply} size={17} />
          <span className="ui-clip ui-grow">{translateTemplate`接着回答：${followed.question}`}</span>
          <button
            type="button"
            className="ui-icon-btn"
            disabled={requesting}
            aria-label={translate('取消追问引用')}
            onClick={onUnfollow}
          >
            <Icon of={icons.close} size={17} />
          </button>
        </div>
      )}
      <div className="line">
        <textarea
          ref={field}
          rows={1}
          maxLength={LONGEST}
          aria-label={translate('校园 AI 问题')}
          placeholder={translate('向Solvan AI提问')}
          value={draft}
          onChange={({ target }) => onChange(target.value)}
          onKeyDown={press}
        />
        <span className="hint">{draft.length > 400 ? `${draft.length}/${LONGEST}` : hint}</span>
        {requesting ? (
          <button
            type="button"
            className="ask-send"
            aria-label={translate('停止等待回答')}
            onClick={(event) => {
              event.preventDefault() // it turns into the one that sends before the press is over
              onStop()
            }}
          >
            <Icon of={icons.stop} size={20} />
          </button>
        ) : (
          <button
            type="submit"
            className="ask-send"
            disabled={!draft.trim() || !ready}
            aria-label={translate('发送问题')}
          >
            <Icon of={icons.send} size={20} />
          </button>
        )}
      </div>
    </form>
  )
}
