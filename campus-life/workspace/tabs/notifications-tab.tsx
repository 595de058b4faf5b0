/*
 * Lists the workspace's notifications in the order they come, with a button on each unread one
 * that marks it as read.
 */
import { useConsole } from '../frame/console'
import { formatConsoleTime } from '../frame/words'
import { Press } from '../rows/buttons'
import { Row, Rows } from '../rows/rows'

export function NotificationsTab() {
  // A workspace without notifications is treated like an empty list. A set `readAt` is what counts
  // as read, and it replaces the button with a plain label.
  const { notifications = [] } = useConsole().workspace
  if (notifications.length === 0) return <p className="console-empty">暂无通知。</p>
  return (
    <Rows>
      {notifications.map(({ id, body, createdAt, readAt }) => (
        <Row
          key={id}
          acts={
            readAt ? (
              <span className="ui-small ui-soft">已读</span>
            ) : (
              <Press action="notification.read" input={{ id }}>
                标为已读
              </Press>
            )
          }
        >
          <p>{body}</p>
          <small>{formatConsoleTime(createdAt)}</small>
        </Row>
      ))}
    </Rows>
  )
}
