import { Icon, icons, LoadingText, translate, useUiLanguage } from '../../core'
import { PlatformLink, sportsPlatformLink } from './platform-link'

interface Props {
  role: string
  loading: boolean
  notice?: string
  onRefresh?(): void
}

/** Says in a few words that there are no figures, and where else to look. */
export function SportsUnavailableNotice({ role, loading, notice, onRefresh }: Props) {
  useUiLanguage()
  return (
    <section className="ui-card ui-stack">
      <h2 className="ui-head">
        <LoadingText value={translate(loading ? '正在读取体育课程…' : '暂时无法展示体育课程')} />
      </h2>
      <p role="status">{translate(notice || '体育课程明细暂未提供。')}</p>
      <p className="ui-soft">
        {translate('这里仅展示体育平台已授权给本人的课程。你也可以直接进入体育平台查看或处理课程。')}
      </p>
      <div className="ui-cluster">
        {sportsPlatformLink(role) && (
          <PlatformLink role={role} className="ui-btn is-primary">
            {translate('进入体育平台')}
          </PlatformLink>
        )}
        {onRefresh && (
          <button
            type="button"
            className="ui-btn"
            aria-label={translate('重新读取体育数据')}
            disabled={loading}
            onClick={onRefresh}
          >
            <Icon of={icons.refresh} size={18} />
            <LoadingText value={translate(loading ? '正在读取体育数据…' : '重新读取')} />
          </button>
        )}
      </div>
    </section>
  )
}
