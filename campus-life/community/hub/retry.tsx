/*
 * Shows an error line with a retry button, and nothing while the error is an empty string.
 */
import { ErrorLine, translate } from '../../core'

/** What couldn't be read, with another try. */
export function Retry({ error, onRetry }: { error: string; onRetry(): void }) {
  if (!error) return null
  return (
    <div className="community-retry">
      <ErrorLine text={error} />
      <button type="button" className="ui-way" onClick={onRetry}>
        {translate('重试')}
      </button>
    </div>
  )
}
