/*
 * Shows the console as soon as there is a workspace, and until then a waiting page whose retry
 * button forces another load and whose link leads to the login. An error goes to whichever of the
 * two is on screen: beneath the waiting title, or into the frame as `loadError`.
 */
import { Link } from 'react-router'
import { ErrorLine, StaffStyles } from '../core'
import { ConsoleFrame } from './frame/console-frame'
import { useConsoleWorkspace } from './frame/use-console-workspace'

/** Everything that an account may do, in one plain place. It begins anew for each account. */
export function ConnectedApp() {
  const { workspace, error, loadConsoleWorkspace } = useConsoleWorkspace()
  // The workspace is asked for before the error, so a failed reload with a workspace still in hand
  // keeps the frame mounted, and with it a half-filled form.
  return (
    <StaffStyles>
      {workspace ? (
        <ConsoleFrame
          key={workspace.account.id}
          workspace={workspace}
          loadError={error}
          loadConsoleWorkspace={loadConsoleWorkspace}
        />
      ) : (
        <main className="console-connecting ui-stack" aria-busy={!error}>
          <h1 className="ui-title">连接澜汀舍</h1>
          {error ? (
            <ErrorLine text={error} />
          ) : (
            <p className="ui-soft" role="status">
              正在获取账号与校园数据…
            </p>
          )}
          <div className="ui-cluster">
            <button type="button" className="ui-btn is-primary" onClick={() => loadConsoleWorkspace(true)}>
              重试
            </button>
            <Link className="ui-btn" to="/v2/login">
              登录
            </Link>
          </div>
        </main>
      )}
    </StaffStyles>
  )
}
