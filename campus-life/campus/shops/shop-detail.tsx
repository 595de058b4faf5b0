/*
 * Draws the page of one shop: its heading, photographs and facts, and the reviews below them.
 * ShopDetail works out from the answer and the status of the shop whether a reader may take part,
 * and the marks and the quick comment appear accordingly. Likes and bookmarks are sent by the
 * marks themselves, a quick comment goes through `act`, and whatever needs a dialog is handed to
 * `open`. Staff get the same page without marks and quick comment, but with the management of the
 * shop and the moderation of its reviews.
 */
import type { FormEvent } from 'react'
import type { ShopListPage, ShopRecord, ShopReview } from '../../../contracts/shops'
import {
  Avatar,
  BackLink,
  ErrorLine,
  formatBeijing,
  Icon,
  icons,
  OutwardLink,
  outwardAddress,
  runCommand,
  translate,
  useDraft,
  useMark,
  useUiLanguage,
} from '../../core'
import { SCOPES } from './rules'
import { ShopCover, ShopEngagement } from './shop-cover'
import { useBookmark } from './shop-list'
import type { Act, Shared } from './shop-page'
import { ShopManagement } from './shop-staff'
import { useViewCount } from './use-shops'

/**
 * Until the shop has been found in the answer there is no `name`, and the general title stands in.
 * Staff get an h2 without a way back, visitors an h1 with a link to the list.
 */
export function DetailHeading({ admin, name }: { admin: boolean; name: string | undefined }) {
  useUiLanguage()
  const title = name ?? translate('店铺详情')
  if (admin) {
    return (
      <header className="shop-head">
        <h2 className="ui-title">{title}</h2>
      </header>
    )
  }
  return (
    <header className="v2-first-line shop-head">
      <BackLink to="/v2/shops" label="返回店铺列表" />
      <h1 className="ui-head ui-clip">{title}</h1>
    </header>
  )
}

interface Props extends Shared {
  answer: ShopListPage
  shop: ShopRecord
  /** The answer is about this very shop; before, it comes from the list. */
  isRead: boolean
  refresh(): Promise<void>
}

/**
 * Uses parts of `shared` here and passes it on whole to each Review, so a new member of Shared
 * reaches the reviews without a change on this page.
 */
export function ShopDetail({ answer, shop, isRead, refresh, ...shared }: Props) {
  useUiLanguage()
  const { admin, busy, isSending, act, open, start, photos } = shared
  const { id, data } = shop
  const { scope, category, address, description, sourceUrl, sourceLabel, sourceDate } = data
  const isVisible = data.status === 'visible'
  // Both have to hold: somebody with `canReview` still can't like, save or comment while the shop
  // is hidden. The marks and the quick comment ask for `!admin` on top of this, the button for a
  // review with pictures doesn't.
  const mayTakePart = answer.canReview && isVisible
  // The condition goes into the hook instead of around it, because hooks have to run on each
  // render. It is false for staff, for a hidden shop, and as long as the shop is still the one
  // taken from the list.
  const count = useViewCount(id, !admin && isRead && isVisible)
  // The counted metrics are used just while they are ahead. With 12 views in the shop and 13
  // counted, the 13 is shown; once a refresh brings 13 as well, 13 > 13 fails and the shop's own
  // metrics take over, likes included. Missing metrics count as 0.
  const isCounted = (count.metrics?.views ?? 0) > (shop.metrics?.views ?? 0)
  const metrics = isCounted ? count.metrics : shop.metrics

  // The version as key mounts the cover anew after the shop was changed, and it then starts from
  // the index kept in `photos`. A source is shown when it begins with http or https and
  // `outwardAddress` accepts it too; a missing label falls back to a general one.
  return (
    <div className="shop-detail">
      <div>
        <div className="shop-gallery">
          <ShopCover
            key={shop.version}
            shop={shop}
            detail
            photoIndex={photos.get(id) ?? 0}
            onPhotoChange={(index) => photos.set(id, index)}
          />
        </div>
        <div className="shop-about">
          <p className="ui-small ui-soft">
            {translate(SCOPES[scope])} · {category}
          </p>
          <p className="shop-place">
            <Icon of={icons.pin} size={18} />
            {address}
          </p>
          {description && <p className="shop-words">{description}</p>}
          {/^https?:/i.test(sourceUrl) && outwardAddress(sourceUrl) && (
            <p className="campus-source">
              <OutwardLink className="ui-way" to={sourceUrl}>
                {sourceLabel || translate('查看资料来源')}
                <Icon of={icons.external} />
              </OutwardLink>{' '}
              {sourceDate}
              <br />
              {translate('位置详情与营业安排请以店铺现场为准。')}
            </p>
          )}
          <ShopEngagement metrics={metrics} />
          {!admin && mayTakePart && <Marks shop={shop} likes={metrics?.likes ?? 0} refresh={refresh} />}
          {count.hasFailed && (
            <p className="ui-small ui-soft" role="status">
              {translate('浏览统计暂未更新')}{' '}
              <button type="button" className="ui-way" onClick={count.retry}>
                {translate('重试')}
              </button>
            </p>
          )}
          {!isVisible && <p className="ui-soft">{translate('该店铺已暂停公开。')}</p>}
          {admin && <ShopManagement shop={shop} isSending={isSending} open={open} />}
        </div>
      </div>
      <section className="shop-reviews" ref={start} tabIndex={-1} aria-busy={busy}>
        <div className="campus-heading">
          <h2>{translate('评论')}</h2>
          {mayTakePart && (
            <button type="button" className="ui-way" onClick={() => open({ kind: 'review', shop })}>
              {translate('图文评论')}
            </button>
          )}
        </div>
        {!admin && mayTakePart && <ShopQuickComment busy={isSending} shopId={id} act={act} />}
        {answer.reviews.map((review) => (
          <Review key={review.id} review={review} shop={shop} {...shared} />
        ))}
        {answer.reviews.length === 0 && !busy && (
          <div className="ui-empty">
            <Icon of={icons.chat} size={26} />
            <b>{translate('还没有评论')}</b>
            {!admin && <p>{translate('来过这家店？分享你的体验吧。')}</p>}
          </div>
        )}
      </section>
    </div>
  )
}

/**
 * `likes` is the total that belongs to the metrics on display, `liked` what the record says about
 * this reader. The two marks work independently, but share one error line, where a failed like
 * comes first.
 */
function Marks({ shop, likes, refresh }: { shop: ShopRecord; likes: number; refresh(): Promise<void> }) {
  const { id, liked } = shop
  // The refresh starts after the command has succeeded and isn't awaited, so the mark is settled
  // without waiting for the new answer. A failed command throws before it and leaves the page
  // unread.
  const like = useMark(`like ${id}`, liked, async (enabled) => {
    await runCommand('shop.like', { id, enabled })
    void refresh()
  })
  const save = useBookmark(shop)
  // Corrects the total for a press the record doesn't know yet. With 5 likes and `liked` false,
  // switching on gives 1 - 0 and shows 6; when the record says `liked` with a total of 6, it is 1
  // - 1 and still 6. Taking back a known like gives -1.
  const change = Number(like.on) - Number(liked)
  return (
    <>
      <div className="shop-acts">
        <button type="button" className="ui-btn" aria-pressed={like.on} onClick={() => like.set(!like.on)}>
          <Icon of={icons.heart} size={18} filled={like.on} />
          {translate(like.on ? '已点赞' : '点赞')} {likes + change}
        </button>
        <button type="button" className="ui-btn" aria-pressed={save.on} onClick={() => save.set(!save.on)}>
          <Icon of={icons.bookmark} size={18} filled={save.on} />
          {translate(save.on ? '已收藏' : '收藏')}
        </button>
      </div>
      <ErrorLine text={like.error || save.error} />
    </>
  )
}

function ShopQuickComment({ busy, shopId, act }: { busy: boolean; shopId: string; act: Act }) {
  const { words, write, forget } = useDraft(`shop ${shopId}`, { text: '' })
  const { text } = words
  // Each shop has a draft of its own. Three spaces satisfy `required` and show as 3/1000, but trim
  // to an empty `body`, which keeps the button disabled and `send` from acting.
  const body = text.trim()
  function send(event: FormEvent) {
    event.preventDefault()
    // This form has no fields for dish and images, so both go empty. `forget` is passed as
    // `onDone`: it runs after success, and a refused comment stays in the box.
    if (body) act('shop.review.create', { shopId, body, dish: '', images: [] }, forget)
  }
  return (
    <form className="shop-write" onSubmit={send}>
      <textarea
        className="ui-input"
        rows={3}
        maxLength={1000}
        required
        aria-label={translate('发表评论')}
        placeholder={translate('分享你的真实体验…')}
        value={text}
        onChange={({ target }) => write({ text: target.value })}
      />
      <div>
        <span>{text.length}/1000</span>
        <button type="submit" className="ui-btn is-primary is-small" disabled={busy || !body}>
          {translate(busy ? '提交中…' : '发表评论')}
        </button>
      </div>
    </form>
  )
}

/**
 * One review with the buttons its reader may use: the author edits and deletes, staff moderate and
 * delete, others report. A deleted review keeps its place with a note and has no buttons left.
 */
function Review({ review, shop, admin, isSending, open }: { review: ShopReview; shop: ShopRecord } & Shared) {
  const { id, version, author, mine, createdAt } = review
  const { body, dish, images, status, reason } = review.data
  const isVisible = status === 'visible'
  // Editing and reporting need both the review and its shop to be visible. Deleting doesn't: an
  // author can still remove a review that was hidden, or one of a hidden shop.
  const isOpen = isVisible && shop.data.status === 'visible'
  // The status the moderation button asks for, the opposite of the present one. A deleted review
  // would get 'visible' here too, which is why that button is left out for it.
  const next = isVisible ? 'hidden' : 'visible'
  return (
    <article className="shop-review">
      <header>
        <Avatar name={author} className="is-m" />
        <span>
          <b>{author}</b>
          {mine && <> · {translate('我')}</>}
        </span>
        <time dateTime={createdAt}>{formatBeijing(createdAt, { dateStyle: 'medium' })}</time>
      </header>
      {dish && <span className="ui-badge">{dish}</span>}
      <p className="shop-words">{body}</p>
      {images.length > 0 && (
        <div className="shop-photos">
          {images.map((image, index) => (
            <a key={`${index} ${image}`} href={outwardAddress(image)} target="_blank" rel="noreferrer">
              {/* stays Chinese: as on the covers */}
              <img src={image} alt={`点评图片 ${index + 1}`} width={92} height={92} loading="lazy" />
            </a>
          ))}
        </div>
      )}
      {!isVisible && (
        <p className="shop-gone">
          {translate(status === 'deleted' ? '已删除' : '已下架')}
          {reason && ` · ${reason}`}
        </p>
      )}
      <footer>
        {mine && isOpen && (
          <button type="button" disabled={isSending} onClick={() => open({ kind: 'review', shop, review })}>
            {translate('编辑')}
          </button>
        )}
        {admin && status !== 'deleted' && (
          <button
            type="button"
            disabled={isSending}
            onClick={() => open({ kind: 'moderate', id, version, status: next })}
          >
            {translate(isVisible ? '下架' : '恢复')}
          </button>
        )}
        {(mine || admin) && status !== 'deleted' && (
          <button type="button" disabled={isSending} onClick={() => open({ kind: 'delete', id, version })}>
            {translate('删除')}
          </button>
        )}
        {!admin && !mine && isOpen && (
          <button type="button" disabled={isSending} onClick={() => open({ kind: 'report', id, version })}>
            {translate('举报')}
          </button>
        )}
      </footer>
    </article>
  )
}
