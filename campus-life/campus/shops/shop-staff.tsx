/*
 * Renders the staff side of the shops: the controls and recent numbers of one shop, and the queue
 * of reports with the buttons that decide them. Neither component changes a record itself. Their
 * buttons pass a description of a dialog to the `open` callback, with the record, or its id and
 * version, as it stood when rendered. Both components hold no data of their own, so a change shows
 * only once new props arrive.
 */
import { Link } from 'react-router'
import type { ShopRecord, ShopReport } from '../../../contracts/shops'
import { translate, useUiLanguage } from '../../core'
import type { OpenDialog } from './shop-dialogs'

/** What staff do with a shop, and how it did in the last days. */
export function ShopManagement({
  shop,
  isSending,
  open,
}: {
  shop: ShopRecord
  /**
   * Locks only the visibility button; editing can still be opened while something is being sent.
   */
  isSending: boolean
  open(dialog: OpenDialog): void
}) {
  useUiLanguage()
  const { id, version, metrics } = shop
  const isVisible = shop.data.status === 'visible'
  // The status to switch to, not the current one: a 'visible' shop yields 'hidden', and any other
  // status yields 'visible'.
  const status = isVisible ? 'hidden' : 'visible'
  return (
    <>
      <div className="shop-manage">
        <button type="button" className="ui-btn" onClick={() => open({ kind: 'shop', shop })}>
          {translate('编辑资料')}
        </button>
        <button
          type="button"
          className="ui-btn"
          disabled={isSending}
          onClick={() => open({ kind: 'visibility', id, version, status })}
        >
          {translate(isVisible ? '暂停公开' : '恢复公开')}
        </button>
      </div>
      {metrics && (
        <section className="shop-week">
          <h3>{translate('近7天互动数据')}</h3>
          <p>
            {translate('浏览')} {metrics.recentViews} · {translate('点赞')} {metrics.recentLikes} ·{' '}
            {translate('公开评论')} {metrics.recentComments}
          </p>
          <small>{translate('热度 = 近7天浏览 + 5 × 有效点赞 + 10 × 公开评论')}</small>
        </section>
      )}
    </>
  )
}

export function ReportQueue({
  reports,
  detailOf,
  open,
}: {
  reports: ShopReport[]
  /**
   * Called with the id of the reported shop, not of the report; the result is the target of the
   * link.
   */
  detailOf(shopId: string): string
  open(dialog: OpenDialog): void
}) {
  useUiLanguage()
  return (
    <section className="shop-reports">
      {/* stays Chinese: staff know the queue by this name */}
      <h2 className="ui-head">待处理举报 · {reports.length}</h2>
      {reports.length === 0 && <p className="ui-soft">{translate('暂无待处理举报。')}</p>}
      {reports.map(({ id, version, data }) => {
        // The id and version are those of the report. `true` upholds it, `false` rejects it.
        const decide = (upheld: boolean) => open({ kind: 'decide', id, version, upheld })
        return (
          <article key={id}>
            <b>{data.reason}</b>
            <blockquote>{data.snapshot.body}</blockquote>
            <div className="shop-manage">
              <Link className="ui-way" to={detailOf(data.shopId)}>
                {translate('查看店铺与点评')}
              </Link>
              <button type="button" className="ui-btn is-small" onClick={() => decide(true)}>
                {translate('举报成立并下架')}
              </button>
              <button type="button" className="ui-btn is-small" onClick={() => decide(false)}>
                {translate('举报不成立')}
              </button>
            </div>
          </article>
        )
      })}
    </section>
  )
}
