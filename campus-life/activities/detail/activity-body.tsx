/*
 * Shows the text of an activity and, if there are any, its conditions. A text that isn't deferred
 * comes straight from the props and starts no request. A deferred one is requested by id, and the
 * section goes from a loading line to the text, or to an error with a button that tries again.
 * Each result carries the key it was read for, and drawing ignores one whose key is not the
 * current one.
 */
import { useEffect, useState } from 'react'
import { apiRequest, ErrorLine, LoadingText, messageOf, pathTo, translate, useUiLanguage } from '../../core'

interface Props {
  id: string
  accountId: string
  version: number
  /** The workspace leaves long texts out; they are read when they are shown. */
  deferred: boolean
  description: string
  originalBody: string | undefined
  information: boolean
  conditions: string
}

interface Text {
  body: string
  isMail: boolean
}

export function ActivityBodySection(props: Props) {
  useUiLanguage()
  const { deferred, description, originalBody, information, conditions } = props
  const read = useDeferredText(props)
  // Undefined means the text is still being read. An empty original body falls back to the
  // description and doesn't count as mail.
  const known: Text | undefined = deferred
    ? read.text
    : { body: originalBody || description, isMail: !!originalBody }
  const heading = known?.isMail ? '邮件原文' : information ? '正文' : '活动介绍'
  return (
    <section className="activity-body">
      <h3>{translate(heading)}</h3>
      {deferred && read.error ? (
        <div className="activity-files-error">
          <ErrorLine text={read.error} />
          <button type="button" className="ui-btn is-small" onClick={read.retry}>
            {translate('重试')}
          </button>
        </div>
      ) : known ? (
        <p className="activity-text ui-read">{known.body}</p>
      ) : (
        <p role="status">
          <LoadingText value={translate('正在读取活动正文…')} />
        </p>
      )}
      {conditions && (
        <p className="activity-terms">
          {translate('参与条件：')}
          {conditions}
        </p>
      )}
    </section>
  )
}

/** The text belongs to one version for one reader; whatever else is known doesn't count. */
function useDeferredText({ id, accountId, version, deferred }: Props) {
  // JSON keeps the parts apart: accounts "a" and "a1" with ids "12" and "2" would join to the same
  // string otherwise.
  const key = JSON.stringify([accountId, id, version])
  const [attempt, setAttempt] = useState(0)
  const [result, setResult] = useState<{ key: string; text?: Text; error?: string }>({ key })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt reads the same text again
  useEffect(() => {
    if (!deferred) return
    const reading = new AbortController()
    const { signal } = reading
    // Another attempt has the same key, so the old error has to be cleared here for the loading
    // line to return.
    setResult({ key })
    apiRequest(pathTo('GET /api/activity/:id', { params: { id } }), undefined, { signal }).then(
      ({ activity: { data } }) => {
        // An answer that comes after the clean-up must not replace what a newer reading has
        // stored.
        if (signal.aborted) return
        const { mailOriginalBody: mail, description } = data
        const isMail = typeof mail === 'string'
        setResult({ key, text: { isMail, body: isMail ? mail : String(description ?? '') } })
      },
      (error) => {
        if (!signal.aborted) setResult({ key, error: messageOf(error, '活动正文读取失败') })
      },
    )
    return () => reading.abort()
  }, [key, id, deferred, attempt])

  // When the key changes, one render comes before the effect has run; this comparison keeps the
  // former text out of it.
  const { text, error } = result.key === key ? result : {}
  return { text, error, retry: () => setAttempt((count) => count + 1) }
}
