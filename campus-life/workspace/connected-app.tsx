import { Link } from 'react-router'
import {
  ErrorLine,
  LoadingText,
  mainStore,
  PageHeader,
  StaffStyles,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../core'
import { NotificationCenter } from '../messages'

/** The workspace of staff: for now the notices that operators send. */
export function ConnectedApp() {
  useUiLanguage()
  const { data, error, refresh } = useWorkspace(30_000, mainStore)
  return (
    <StaffStyles>
      <main className="ui-page ui-section">
        <PageHeader title="工作台" />
        <ErrorLine text={error} />
        {!data && !error && <LoadingText value={translate('正在读取工作台…')} />}
        {!data && error && (
          <Link className="ui-way" to="/v2/admin/login">
            {translate('登录')}
          </Link>
        )}
        {data && <NotificationCenter data={data} onRefresh={refresh} />}
      </main>
    </StaffStyles>
  )
}
