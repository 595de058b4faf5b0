/*
 * Draws one activity of the list with its poster, facts and switch. It keeps no state: selecting,
 * opening and switching go to the callbacks, and the result comes back through the props. A row
 * that isn't changeable has its switch and checkbox disabled, and offers a button to open its
 * record if it has one.
 */
import { translate, translateTemplate } from '../../core'
import { CONTENT_LABELS, IntakeActivityPoster } from './activity-poster'
import type { ActivityDisplayRow } from './display-rows'
import { formatActivityShortTime } from './times'

interface Props {
  row: ActivityDisplayRow
  /**
   * Undefined hides the count, while 0 is shown as a count.
   */
  views?: number
  /**
   * Holds for the whole list during any save, whereas isSaving marks the one row being saved.
   */
  isLocked: boolean
  isSaving: boolean
  canOperate: boolean
  /** Without it the row can't be chosen. */
  selected?: boolean
  onSelect(on: boolean): void
  onOpen(recordId: string, index?: number): void
  onToggle(): void
}

export function ActivityRow({
  row,
  views,
  isLocked,
  isSaving,
  canOperate,
  selected,
  onSelect,
  onOpen,
  onToggle,
}: Props) {
  const { key, title, recordId, index, shown, changeable, reviewReason, mailVersion } = row
  // The index goes along because a record can stand behind several rows.
  const open = () => recordId && onOpen(recordId, index)
  const facts = factsOf(row)
  return (
    <li data-selected={selected ? '' : undefined}>
      {selected !== undefined && (
        <input
          type="checkbox"
          className="ui-check"
          aria-label={translateTemplate`选择活动：${title}`}
          checked={selected}
          disabled={isLocked || !changeable}
          onChange={({ target }) => onSelect(target.checked)}
        />
      )}
      <IntakeActivityPoster key={`${key} ${mailVersion}`} row={row} />
      <div className="ui-grow">
        <p className="intake-title">
          {recordId ? (
            <button type="button" disabled={isLocked} onClick={open}>
              {title}
            </button>
          ) : (
            <b>{title}</b>
          )}
          {views !== undefined && <span className="ui-num">{translateTemplate`${views} 次浏览`}</span>}
        </p>
        {facts && <p className="ui-num">{facts}</p>}
        {reviewReason && <p role="status">{translate(reviewReason)}</p>}
        {!changeable && recordId && (
          <button type="button" className="ui-btn is-small" disabled={isLocked} onClick={open}>
            {translate('核对并补齐时间')}
          </button>
        )}
      </div>
      <span className="intake-switch" aria-busy={isSaving || undefined}>
        <small>{translate(isSaving ? '保存中…' : '是否展示')}</small>
        <button
          type="button"
          className="ui-switch"
          role="switch"
          aria-checked={shown}
          aria-label={translateTemplate`${title}：是否展示`}
          disabled={isLocked || !canOperate || !changeable}
          onClick={onToggle}
        />
      </span>
    </li>
  )
}

/**
 * A row with a content type shows that label instead of time and place. Otherwise the parts that
 * aren't empty are joined: a place without a time gives just the place, with no dot. With neither,
 * the text is empty and the row leaves the line out.
 */
function factsOf({ contentType, startAt, location }: ActivityDisplayRow) {
  const label = contentType && CONTENT_LABELS[contentType]
  if (label) return translate(label)
  return [formatActivityShortTime(startAt), location].filter(Boolean).join(' · ')
}
