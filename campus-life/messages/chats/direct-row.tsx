/*
 * Draws one private message with its time, sender, words, pictures and state of sending. The time
 * is worked out beforehand with `messageTime` and handed in as text, which lets the row compare it
 * with the others and skip drawing when nothing differs. Loaded and local messages take the same
 * path; the state of sending is read from fields that may be missing.
 */
import { memo } from 'react'
import type { DirectMessage, DirectThread } from '../../../contracts/messages'
import { Avatar, dateLocale, ErrorLine, translate, useUiLanguage } from '../../core'
import type { LocalMessage } from './send-queue'

/**
 * One formatter for each locale, as making one costs far more than using it.
 */
const formats = new Map<string, Intl.DateTimeFormat>()

/** "10月14日 19:12", by the clock of the device. */
export function messageTime(instant: string) {
  const locale = dateLocale()
  const format =
    formats.get(locale) ??
    new Intl.DateTimeFormat(locale, { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' })
  formats.set(locale, format)
  const time = Date.parse(instant)
  // `format` throws on an invalid date, so an unreadable instant gives an empty text instead.
  return Number.isNaN(time) ? '' : format.format(time)
}

interface Props {
  time: string
  message: DirectMessage | LocalMessage
  /**
   * Without it the avatar falls back to the word for the reader.
   */
  person?: DirectThread['selfProfile']
  /** The same person goes on. */
  isNext: boolean
  /** The message above says the same time already. */
  isTimeKnown: boolean
  mayResend: boolean
  /**
   * Has to keep its identity between renders, or the memo has no effect.
   */
  onResend(requestId: string): void
}

/** One message of a private talk; it is drawn anew only when something about it has changed. */
export const DirectRow = memo(function DirectRow(props: Props) {
  // The memo looks at props alone, so a change of language has to reach the row through this hook.
  useUiLanguage()
  const { time, message, person, isNext, isTimeKnown, mayResend, onResend } = props
  const { body, images, createdAt, mine } = message
  const names = ['talk-row', mine && 'is-mine', isNext && 'is-next'].filter(Boolean).join(' ')
  // A message without these fields counts as sent and shows neither progress nor failure.
  const { status = 'sent', failure, requestId = '' } = message as Partial<LocalMessage>
  return (
    <li className={names}>
      <time dateTime={createdAt} className={isTimeKnown ? 'is-known' : undefined}>
        {time}
      </time>
      <Avatar name={person?.name ?? translate('我')} avatar={person?.avatar} personId={person?.id} />
      <div>
        {body && <p className={`ui-bubble${mine ? ' is-mine' : ''}`}>{body}</p>}
        {images.map((image) => (
          <a
            key={images.indexOf(image)}
            className="talk-photo direct-message-image"
            href={image}
            target="_blank"
            rel="noreferrer"
            aria-label={translate('查看原图')}
          >
            <img src={image} alt={translate('私信图片')} />
          </a>
        ))}
        {status === 'sending' && (
          <p className="talk-state" role="status">
            {translate('发送中…')}
          </p>
        )}
        {status === 'failed' && (
          <div className="talk-failure">
            <ErrorLine text={failure} />
            <button type="button" disabled={!mayResend} onClick={() => onResend(requestId)}>
              {translate('重新发送')}
            </button>
          </div>
        )}
      </div>
    </li>
  )
})
