/*
 * Draws the list of shops with its search, filters and cards, for visitors and for staff. Filters
 * keep no state here: a press goes through `ask` into the address, and the new filters and answer
 * come back as props. Cards share the remembered photographs with the page of a shop, and
 * `useBookmark` serves both places as well. Before the first answer shapes are shown; afterwards
 * the old cards stay, marked as busy, until they are replaced.
 */
import { Link } from 'react-router'
import type { ShopListPage, ShopRecord } from '../../../contracts/shops'
import {
  AddressSearch,
  ErrorLine,
  Icon,
  icons,
  runCommand,
  SharedMediaLink,
  translate,
  useMark,
  useUiLanguage,
} from '../../core'
import { byPhotos, emptyWords, SCOPES, type ShopFilters } from './rules'
import { ShopCover, ShopEngagement } from './shop-cover'
import { filterIcon } from './shop-icons'
import type { Shared } from './shop-page'

/** Staff read the title in the bar above every page of theirs. */
export function ListHeading() {
  useUiLanguage()
  return (
    <header className="v2-first-line shop-head">
      <Link className="ui-icon-btn" to="/v2/campus" aria-label={translate('返回校园')}>
        <Icon of={icons.back} />
      </Link>
      <h1 className="ui-head">{translate('校园探店')}</h1>
      <Link className="ui-icon-btn" to="/v2/campus/explore" aria-label={translate('打开校园地图')}>
        <Icon of={icons.map} />
      </Link>
    </header>
  )
}

/**
 * `answer` is null until something has been read, which isn't the same as an answer without shops:
 * the first shows the waiting shapes, the second the empty message.
 */
interface Props extends Shared {
  answer: ShopListPage | null
  filters: ShopFilters
  /** Changes what the address asks for. */
  ask(changes: Record<string, string>): void
}

export function ShopList({ answer, filters, ask, ...shared }: Props) {
  useUiLanguage()
  const { admin, busy, start } = shared
  const { scope, category } = filters
  // Decides whether the empty message offers a way back to all shops. The page number isn't a
  // filter and doesn't count.
  const isFiltered = Boolean(filters.q || scope || category)
  const words = emptyWords(filters, admin)
  // Empty values take their keys out of the address, so this removes search, both filters and the
  // page in one step.
  const all = { q: '', scope: '', category: '', page: '' }

  // Scope and category exclude each other: choosing one clears the other, and a scope isn't shown
  // as pressed while a category is set. Both also clear `page`, as does the search, because page 3
  // of the former list may not exist in the new one. The empty message waits for `busy` to end, so
  // it doesn't flash up while other shops are on their way.
  return (
    <>
      <AddressSearch label="搜索店铺或地址" placeholder="搜索店铺、美食或地点" restarts={['page']} />
      <div className="shop-filters" role="group" aria-label={translate('店铺筛选')}>
        <div role="group" aria-label={translate('店铺范围')}>
          {Object.entries(SCOPES).map(([value, label]) => (
            <Filter
              key={value}
              label={label}
              shown={translate(label)}
              isOn={scope === value && !category}
              onChoose={() => ask({ scope: value, category: '', page: '' })}
            />
          ))}
        </div>
        {answer && answer.categories.length > 0 && (
          <div role="group" aria-label={translate('店铺类别')}>
            {answer.categories.map((name) => (
              <Filter
                key={name}
                label={name}
                shown={name}
                isOn={name === category}
                onChoose={() => ask({ scope: '', category: name, page: '' })}
              />
            ))}
          </div>
        )}
      </div>
      {admin && (
        <header className="shop-head">
          <h2 className="ui-head">{translate('店铺目录')}</h2>
          {answer?.canManage && (
            <button type="button" className="ui-btn is-primary" onClick={() => shared.open({ kind: 'shop' })}>
              <Icon of={icons.plus} size={18} />
              {translate('新增店铺')}
            </button>
          )}
        </header>
      )}
      {answer && (
        <section
          ref={start}
          className="shop-grid"
          aria-label={translate('店铺目录')}
          aria-busy={busy}
          tabIndex={-1}
        >
          {byPhotos(answer.shops).map((shop) => (
            <ShopCard key={shop.id} shop={shop} answer={answer} {...shared} />
          ))}
        </section>
      )}
      {!answer && busy && <Waiting />}
      {answer?.shops.length === 0 && !busy && (
        <div className="ui-empty">
          <Icon of={icons.shop} size={26} />
          <b>{translate(words.title)}</b>
          <p>{translate(words.hint)}</p>
          {isFiltered && (
            <button type="button" className="ui-btn is-quiet" onClick={() => ask(all)}>
              {translate('查看全部店铺')}
            </button>
          )}
        </div>
      )}
    </>
  )
}

/** The shapes of what is being read. */
export const Waiting = () => (
  <div className="shop-grid" role="status" aria-label={translate('正在读取店铺与点评…')}>
    {[0, 1, 2, 3].map((card) => (
      <div key={card} className="shop-card">
        <i className="ui-skel shop-cover" />
        <i className="ui-skel" style={{ width: '60%' }} />
        <i className="ui-skel" style={{ width: '85%' }} />
      </div>
    ))}
  </div>
)

/**
 * `label` has to stay the Chinese word, since `filterIcon` looks it up: 校外 gets the leaf, while a
 * translated word would fall through to the general meal icon. `shown` is what people read.
 */
const Filter = ({
  label,
  shown,
  isOn,
  onChoose,
}: {
  label: string
  shown: string
  isOn: boolean
  onChoose(): void
}) => (
  <button type="button" aria-pressed={isOn} onClick={onChoose}>
    <Icon of={filterIcon(label)} size={22} />
    {shown}
  </button>
)

/**
 * Staff get the status and, with `canManage`, buttons to edit and to open the page; for visitors
 * the picture and text are one link. The bookmark stands outside that link, so pressing it doesn't
 * open the shop.
 */
function ShopCard({
  shop,
  answer,
  admin,
  photos,
  detailOf,
  open,
}: { shop: ShopRecord; answer: ShopListPage } & Shared) {
  const { id, version, data, metrics } = shop
  const { name, category, scope, address, status } = data
  const place = translate(SCOPES[scope])
  // Made once for both kinds of card. The version as key mounts it anew when the shop was changed,
  // and the index is written to the shared map, so the page of the shop opens at the photograph
  // left here.
  const cover = (
    <ShopCover
      key={version}
      shop={shop}
      labelled={admin}
      photoIndex={photos.get(id) ?? 0}
      onPhotoChange={(index) => photos.set(id, index)}
    />
  )
  if (admin) {
    return (
      <article className="shop-card">
        {cover}
        <b>{name}</b>
        <small>{[place, category, address].join(' · ')}</small>
        <span className="ui-badge" data-tone={status === 'visible' ? 'good' : 'warn'}>
          {translate(status === 'visible' ? '展示中' : '已隐藏')}
        </span>
        <ShopEngagement metrics={metrics} />
        {answer.canManage && (
          <div className="shop-manage">
            <button type="button" className="ui-btn is-small" onClick={() => open({ kind: 'shop', shop })}>
              {translate('编辑资料与照片')}
            </button>
            <SharedMediaLink
              className="ui-btn is-small is-plain"
              transitionKey={`shop:${id}`}
              resetScroll
              to={detailOf(id)}
            >
              {translate('评论与数据')}
            </SharedMediaLink>
          </div>
        )}
      </article>
    )
  }
  const isSample = name.includes('示例') // stays Chinese: part of the name
  // A source address comes first: a shop with 示例 in its name and a `sourceUrl` is labelled as
  // public school material, and without one as a sample.
  const source = data.sourceUrl ? '学校公开资料' : isSample ? '示例店铺' : '店铺资料'
  return (
    <article className="shop-card">
      <SharedMediaLink transitionKey={`shop:${id}`} resetScroll to={detailOf(id)}>
        {cover}
        <b>{name}</b>
        <small>{category}</small>
        <small>
          {place} · {translate(source)}
        </small>
      </SharedMediaLink>
      {answer.canReview && <Bookmark shop={shop} />}
      <ShopEngagement metrics={metrics} />
    </article>
  )
}

/**
 * Used by the card and by the page of a shop, so both have the same key and send the same command.
 * Unlike a like, it asks for no refresh afterwards.
 */
export const useBookmark = ({ id, saved }: ShopRecord) =>
  useMark(`save ${id}`, saved, (enabled) => runCommand('shop.bookmark', { id, enabled }))

/**
 * The label for screen readers includes the name of the shop, as the list would otherwise hold
 * many buttons that sound the same.
 */
function Bookmark({ shop }: { shop: ShopRecord }) {
  const { on, set, error } = useBookmark(shop)
  return (
    <>
      <button
        type="button"
        className="ui-icon-btn"
        aria-label={`${translate(on ? '取消收藏' : '收藏')}${shop.data.name}`}
        aria-pressed={on}
        onClick={() => set(!on)}
      >
        <Icon of={icons.bookmark} size={18} filled={on} />
      </button>
      <ErrorLine text={error} />
    </>
  )
}
