/*
 * Shows proof pictures inside a foldable section, either handed in directly or fetched for a
 * target. Opening the section starts the fetch, and closing it midway aborts the request. Answers
 * and failures are stored with the key of the set they belong to, so a change of target or
 * revision makes both stale without resetting any state. Once loaded, a set stays in state and is
 * not fetched again on reopening.
 */
import { useEffect, useState } from 'react'
import type { CertificationProof } from '../../../contracts/certifications'
import { apiRequest, ErrorLine, LoadingText, messageOf, pathTo, translate, useUiLanguage } from '../../core'
import './certification-proofs.css'

const none: CertificationProof[] = []

/** The pictures of an application. They are large, so they are read once, and only when somebody opens them. */
export function CertificationProofViewer({
  proofs = none,
  count = proofs.length,
  target,
  revision = '',
}: {
  proofs?: CertificationProof[]
  /**
   * Can be known before the pictures are: it stands in the summary, and zero replaces the whole
   * section with a note.
   */
  count?: number
  target?: { kind: 'club' | 'alumni'; id: string }
  /** Names the set of pictures: a new one is read anew. */
  revision?: string
}) {
  useUiLanguage()
  const { kind, id } = target ?? {}
  // Target and revision together name a set; from revision "1" to "2" the key changes, isLoaded
  // turns false and an open section reads again.
  const key = target ? `${kind}:${id}:${revision}` : `inline:${revision}`
  const [open, setOpen] = useState(false)
  const [attempt, setAttempt] = useState(0)
  const [loaded, setLoaded] = useState({ key: '', proofs: none })
  const [failure, setFailure] = useState({ key: '', message: '' })
  const isLoaded = loaded.key === key

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt reads again
  useEffect(() => {
    // Without a target there is no kind or id, so pictures handed in directly never cause a
    // request.
    if (!open || !kind || !id || isLoaded || count === 0) return
    const stop = new AbortController()
    const address = pathTo('GET /api/certifications/proofs', { query: { kind, id } })
    apiRequest(address, undefined, { signal: stop.signal })
      .then((answer) => {
        if (stop.signal.aborted) return
        // Pictures that are counted but not there would look like an endless wait.
        if (answer.proofs.length === 0) throw new Error('材料读取失败，请重试。')
        setLoaded({ key, proofs: answer.proofs })
        setFailure({ key: '', message: '' })
      })
      .catch((error) => {
        if (!stop.signal.aborted) setFailure({ key, message: messageOf(error, '材料读取失败，请重试。') })
      })
    return () => stop.abort()
  }, [open, kind, id, key, isLoaded, count, attempt])

  if (count === 0) {
    return <p className="ui-small ui-soft">{translate('此历史申请未附图片材料，请依据原有记录核对。')}</p>
  }
  // While another set is loading, the old pictures are withheld rather than shown under the new
  // target.
  const shown = target ? (isLoaded ? loaded.proofs : none) : proofs
  // A failure counts only for the set it happened to.
  const error = failure.key === key && failure.message
  return (
    <details className="ui-more" open={open} onToggle={(event) => setOpen(event.currentTarget.open)}>
      <summary>
        {translate('查看证明材料')}（{count}）
      </summary>
      {open && error && (
        <div className="proof-failure">
          <ErrorLine text={error} />
          <button
            type="button"
            className="ui-btn is-small"
            onClick={() => {
              // Clearing the failure brings back the loading text; the new attempt number is what
              // runs the effect again.
              setFailure({ key: '', message: '' })
              setAttempt(attempt + 1)
            }}
          >
            {translate('重试')}
          </button>
        </div>
      )}
      {open && !error && shown.length === 0 && <LoadingText value={translate('正在读取证明材料…')} />}
      {open && !error && shown.length > 0 && (
        <div className="proof-pictures">
          {shown.map(({ name, data }, index) => (
            <figure key={`${index} ${name}`}>
              <img src={data} alt={`${translate('证明材料')} ${index + 1}`} loading="lazy" />
              <figcaption>{name}</figcaption>
              <a href={data} download={name}>
                {translate('下载核对')}
              </a>
            </figure>
          ))}
        </div>
      )}
    </details>
  )
}
