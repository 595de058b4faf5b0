import { type RefObject, useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import type { CommandInput } from '../../../contracts/campus-commands'
import type { ShopCommands } from '../../../contracts/shops'
import {
  Banner,
  isRefused,
  runCommand,
  translate,
  useTask,
  useUiLanguage,
  useWantedLocation,
} from '../../core'
import { pageNumber, readFilters } from './rules'
import { DetailHeading, ShopDetail } from './shop-detail'
import { type OpenDialog, renewed, ShopDialog } from './shop-dialogs'
import { ListHeading, ShopList, Waiting } from './shop-list'
import { ReportQueue } from './shop-staff'
import { useShops } from './use-shops'
import '../campus.css'
import './shops.css'

/** Sends a command; `onDone` follows only once it has been carried out. */
export type Act = <Action extends keyof ShopCommands>(
  action: Action,
  input: CommandInput<Action>,
  onDone?: () => void,
) => void

/** What the list and the page of a shop have in common. */
export interface Shared {
  admin: boolean
  /** What is shown is about to be replaced. */
  busy: boolean
  /** A command is on its way. */
  isSending: boolean
  act: Act
  open(dialog: OpenDialog): void
  /** Where a further page begins. */
  start: RefObject<HTMLElement | null>
  /** The photograph at which somebody left a shop, on its card or on its page. */
  photos: Map<string, number>
  detailOf(shopId: string): string
}

/** Changes what the address asks for, which may be ahead of the page. Empty values leave it. */
function useAsking() {
  const { search, state } = useWantedLocation()
  const navigate = useNavigate()
  return (changes: Record<string, string>) => {
    const query = new URLSearchParams(search)
    for (const [key, value] of Object.entries(changes)) {
      if (value) query.set(key, value)
      else query.delete(key)
    }
    navigate({ search: query.toString() }, { replace: true, state })
  }
}

/** Shops on campus and near it, and what people say about them; for staff also all that keeps them in order. */
export function ShopPage({ admin = false }: { admin?: boolean }) {
  useUiLanguage()
  const { pathname } = useLocation()
  const [query] = useSearchParams()
  const ask = useAsking()
  const id = query.get('id') ?? ''
  const page = pageNumber(query.get('page'))
  const filters = readFilters(query)
  const { answer, isRead, busy, error: readError, refresh } = useShops({ admin, id, page, ...filters })
  const shop = id ? answer?.shops.find((one) => one.id === id) : undefined

  const [dialog, setDialog] = useState<OpenDialog | null>(null)
  const [isOvertaken, setOvertaken] = useState(false)
  const photos = useRef(new Map<string, number>())
  const { busy: isSending, error, setError, run } = useTask()
  const act: Act = (action, input, onDone) =>
    void run(async () => {
      try {
        await runCommand(action, input)
      } catch (failure) {
        if (isRefused(failure)) {
          // Somebody else may have been faster: what was written goes with the next press.
          setOvertaken(true)
          void refresh()
        }
        throw failure
      }
      onDone?.()
    }, '保存失败，请重试。')

  const start = useRef<HTMLElement>(null)
  const turnsTo = useRef(0)
  const toStart = () => {
    start.current?.scrollIntoView({ block: 'start' })
    start.current?.focus({ preventScroll: true })
  }
  function turnTo(next: number) {
    turnsTo.current = next
    ask({ page: next > 1 ? `${next}` : '' })
    toStart()
  }
  useEffect(() => {
    if (busy || answer?.page !== turnsTo.current) return
    turnsTo.current = 0
    toStart()
  })

  function open(next: OpenDialog | null) {
    setError('')
    setOvertaken(false)
    setDialog(next)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: on the way to another page nothing stays open
  useEffect(() => open(null), [id])
  const shared: Shared = {
    admin,
    busy,
    isSending,
    act,
    open,
    start,
    photos: photos.current,
    detailOf(shopId: string) {
      const { scope, category, q } = filters
      const kept = Object.entries({ q, scope, category, id: shopId }).filter(([, value]) => value)
      return `${pathname}?${new URLSearchParams(kept)}`
    },
  }

  return (
    <section className={admin ? 'ui-page is-wide shops is-staff' : 'campus-page shops'}>
      {id ? <DetailHeading admin={admin} name={shop?.data.name} /> : !admin && <ListHeading />}
      <div className="shop-alert">
        <Banner text={readError || error} tone="bad">
          <button
            type="button"
            onClick={() => {
              setError('')
              void refresh()
            }}
          >
            {translate('重新读取')}
          </button>
        </Banner>
      </div>
      {id && !answer && busy && <Waiting />}
      {id ? (
        answer &&
        shop && (
          <ShopDetail key={id} answer={answer} shop={shop} isRead={isRead} refresh={refresh} {...shared} />
        )
      ) : (
        <ShopList answer={answer} filters={filters} ask={ask} {...shared} />
      )}
      {answer && (page > 1 || answer.hasMore) && (
        <nav className="campus-pager" aria-label={translate('店铺分页')}>
          {page > 1 && (
            <button type="button" className="ui-btn is-small" onClick={() => turnTo(page - 1)}>
              {translate('上一页')}
            </button>
          )}
          {/* stays Chinese: as on the other lists */}
          <span>第 {page} 页</span>
          {answer.hasMore && (
            <button type="button" className="ui-btn is-small" onClick={() => turnTo(page + 1)}>
              {translate('下一页')}
            </button>
          )}
        </nav>
      )}
      {admin && answer && (
        <ReportQueue reports={answer.reports ?? []} detailOf={shared.detailOf} open={open} />
      )}
      {dialog && (
        <ShopDialog
          dialog={isOvertaken && answer ? renewed(dialog, answer) : dialog}
          admin={admin}
          busy={isSending}
          error={error}
          act={act}
          close={() => isSending || open(null)}
          onShopSaved={(shopId) => photos.current.delete(shopId)}
        />
      )}
    </section>
  )
}
