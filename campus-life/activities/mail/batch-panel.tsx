/*
 * Holds the two halves of a batch: the question before it and the results during and after it.
 * Neither publishes anything; the activity list owns the rows, the results and the running state,
 * and hands in what confirming and cancelling do.
 */
import { useEffect, useRef } from 'react'
import { Icon, icons, isFocusLost, returnFocus, translate, translateTemplate } from '../../core'
import type { ActivityDisplayRow } from './display-rows'
import type { BatchPublishResult } from './publish-batch'
import { formatActivityShortTime } from './times'

interface ConfirmationProps {
  rows: ActivityDisplayRow[]
  isLocked: boolean
  isPublishing: boolean
  onCancel(): void
  onConfirm(): void
}

export function BatchConfirmation({ rows, isLocked, isPublishing, onCancel, onConfirm }: ConfirmationProps) {
  const section = useRef<HTMLElement>(null)
  // Runs once, on mounting, while the opener still has the focus; a later run would take the
  // section itself for the opener. On leaving, the focus goes back just when it was lost, so a
  // user who has moved on isn't pulled away.
  useEffect(() => {
    const opener = document.activeElement
    section.current?.focus()
    return () => {
      if (isFocusLost()) returnFocus(opener)
    }
  }, [])
  return (
    <section
      ref={section}
      className="intake-confirm"
      aria-label={translate('确认批量开放展示')}
      tabIndex={-1}
    >
      <h2 className="ui-head">{translateTemplate`开放展示以下 ${rows.length} 项活动？`}</h2>
      <ul>
        {rows.map(({ key, title, startAt }) => (
          <li key={key}>
            {title}
            <span className="ui-num">{startAt && ` · ${formatActivityShortTime(startAt)}`}</span>
          </li>
        ))}
      </ul>
      <div className="intake-batch-acts">
        <button type="button" className="ui-btn" disabled={isLocked} onClick={onCancel}>
          {translate('取消')}
        </button>
        <button
          type="button"
          className="ui-btn is-primary"
          aria-busy={isPublishing || undefined}
          disabled={isLocked}
          onClick={onConfirm}
        >
          {translate(isPublishing ? '正在开放…' : '确认开放展示')}
        </button>
      </div>
    </section>
  )
}

export function BatchResults({
  results,
  isPublishing,
}: {
  results: BatchPublishResult[]
  isPublishing: boolean
}) {
  // Whatever isn't a success counts as failed: 3 successes in 5 results give 3 and 2.
  const done = results.filter(({ success }) => success).length
  const state = translate(isPublishing ? '正在处理' : '处理完成')
  // The live section is drawn even without results, because screen readers announce changes in a
  // region that is already there. A result without an error gets the text for success.
  return (
    <section className="intake-results" aria-live="polite">
      {results.length > 0 && (
        <>
          <p role="status">{translateTemplate`${state}：成功 ${done} 项，失败 ${results.length - done} 项`}</p>
          <ul>
            {results.map(({ key, title, success, error }) => (
              <li key={key} data-state={success ? 'good' : 'bad'}>
                <Icon of={success ? icons.done : icons.alert} size={16} />
                <span>
                  {title}：{translate(error ?? '已开放展示')}
                </span>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}
