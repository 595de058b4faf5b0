import { translate } from './language/language'
import { LoadingText } from './language/loading-text'

/** Holds the place of a page that is still waiting. */
export function EntryFrame({ error, onRetry }: { embedded?: boolean; error?: string; onRetry?: () => void }) {
  if (!error) return <LoadingText value="正在加载页面…" />
  return (
    <div className="ui-empty" role="alert">
      <p>{translate(error)}</p>
      <button type="button" className="ui-btn" onClick={onRetry}>
        {translate('重试')}
      </button>
    </div>
  )
}
