// stays Chinese: what isn't translated here staff know by these words
import { type FocusEvent, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { Banner, Field, Icon, icons, LoadingText, Select, translate, useUiLanguage } from '../../core'
import { CONSOLE_STATUS_LABELS } from './labels'
import type { ConsoleResource } from './use-console-resource'
import '../admin.css'
import './console.css'

export function ConsoleSurface({
  title,
  description,
  actions,
  isPage = false,
  children,
}: {
  title: string
  description?: string
  actions?: ReactNode
  /** The bar above has said the title: here it is only spoken. */
  isPage?: boolean
  children: ReactNode
}) {
  useUiLanguage()
  return (
    <section className={`admin-surface${isPage ? ' is-page' : ''}`}>
      <header>
        <div className={isPage ? 'sr-only' : 'ui-grow'}>
          <h2 className="ui-head">{translate(title)}</h2>
          {description && <p className="ui-small ui-soft">{description}</p>}
        </div>
        {actions}
      </header>
      {children}
    </section>
  )
}

export const ConsoleStatus = ({ resource }: { resource: ConsoleResource }) => (
  <div className="admin-status">
    <Banner text={resource.error} tone="bad" icon={icons.alert}>
      <button type="button" className="ui-btn is-small" onClick={resource.load}>
        重试
      </button>
    </Banner>
    <Banner text={resource.saveError} tone="bad" />
    <Banner text={resource.notice} tone="good" icon={icons.check} />
  </div>
)

export function ConsoleRefreshButton({ resource }: { resource: ConsoleResource }) {
  useUiLanguage()
  return (
    <button
      type="button"
      className="ui-btn is-small is-plain admin-refresh"
      disabled={resource.loading}
      onClick={resource.load}
    >
      <Icon of={icons.refresh} className="is-s" />
      {translate('刷新数据')}
    </button>
  )
}

/** Where the focus is among rows and pages: on which control of which row. */
function placeOf(frame: Element, control: Element) {
  const row = control.closest('tr, nav')
  if (!row) return null
  const kind = row.localName
  return {
    kind,
    row: [...frame.querySelectorAll(kind)].indexOf(row),
    control: [...row.querySelectorAll('button')].indexOf(control as HTMLButtonElement),
  }
}

/**
 * Rows and their pages vanish while they are read again. Their room stays, so that nothing jumps, and the focus
 * comes back to the row that then stands in the place of the one it was on.
 */
export function ConsoleList({ isKnown, children }: { isKnown: boolean; children: ReactNode }) {
  const frame = useRef<HTMLDivElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  const place = useRef<ReturnType<typeof placeOf>>(null)

  // The room is held before it is needed: the browser scrolls as soon as the rows have gone.
  useLayoutEffect(() => {
    if (!isKnown) return
    const hold = () => {
      frame.current!.style.minHeight = `${rows.current!.offsetHeight}px`
    }
    hold()
    const observer = new ResizeObserver(hold)
    observer.observe(rows.current!)
    return () => observer.disconnect()
  }, [isKnown])
  useEffect(() => {
    const last = place.current
    if (!isKnown || !last || document.activeElement !== document.body) return
    const row = [...frame.current!.querySelectorAll(last.kind)].slice(0, last.row + 1).at(-1)
    const controls = [...(row?.querySelectorAll('button') ?? [])]
    const control = controls[last.control]
    const next = control && !control.disabled ? control : controls.find(({ disabled }) => !disabled)
    next?.focus({ preventScroll: true })
  })

  function leave({ relatedTarget }: FocusEvent) {
    if (!relatedTarget?.closest('[role=dialog]')) place.current = null
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only notes where the focus is
    <div
      ref={frame}
      className="admin-rows"
      onFocus={({ currentTarget, target }) => {
        place.current = placeOf(currentTarget, target)
      }}
      onBlur={leave}
    >
      <div ref={rows}>{children}</div>
    </div>
  )
}

export function ConsoleTable({
  head,
  isLog = false,
  children,
}: {
  head: string[]
  isLog?: boolean
  children: ReactNode
}) {
  useUiLanguage()
  return (
    <div className="admin-scroll">
      <table className={`ui-table admin-table${isLog ? ' is-log' : ''}`}>
        <thead>
          <tr>
            {head.map((words) => (
              <th key={words}>{translate(words)}</th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </div>
  )
}

export function ConsoleEmpty({
  loading = false,
  label = '当前筛选没有结果',
}: {
  loading?: boolean
  label?: string
}) {
  useUiLanguage()
  if (loading) {
    return (
      <div className="ui-empty">
        <LoadingText value={translate('正在读取…')} />
      </div>
    )
  }
  return (
    <div className="ui-empty">
      <Icon of={icons.book} size={26} />
      <b>
        <LoadingText value={translate(label)} />
      </b>
    </div>
  )
}

export function ConsolePager({
  data,
  onPage,
}: {
  data: { total: number; page: number; hasMore: boolean } | null
  onPage(page: number): void
}) {
  if (!data) return null
  const { total, page, hasMore } = data
  return (
    <nav className="ui-pager" aria-label="分页">
      <span>
        共 {total} 条 · 第 {page} 页
      </span>
      <button type="button" className="ui-btn is-small" disabled={page <= 1} onClick={() => onPage(page - 1)}>
        上一页
      </button>
      <button type="button" className="ui-btn is-small" disabled={!hasMore} onClick={() => onPage(page + 1)}>
        下一页
      </button>
    </nav>
  )
}

export function ConsoleFilterField<Values extends Record<keyof Values, string>>({
  label,
  name,
  values,
  set,
  type = 'text',
  options,
  placeholder,
  className,
}: {
  label: string
  name: keyof Values & string
  values: Values
  set(values: Values): void
  type?: 'text' | 'date'
  options?: readonly (readonly [value: string, label: string])[]
  placeholder?: string
  className?: string
}) {
  const change = ({ target }: { target: { value: string } }) => set({ ...values, [name]: target.value })
  if (!options) {
    return (
      <Field
        {...{ label, type, placeholder, className }}
        autoComplete="off"
        value={values[name] ?? ''}
        onChange={change}
      />
    )
  }
  return (
    <Select {...{ label, className }} value={values[name] || 'all'} onChange={change}>
      {options.map(([value, words]) => (
        <option key={value} value={value}>
          {translate(words)}
        </option>
      ))}
    </Select>
  )
}

export function ConsoleBadge({ value }: { value: string }) {
  useUiLanguage()
  const [label, tone] = CONSOLE_STATUS_LABELS[value] ?? [value]
  return (
    <span className="ui-badge" data-tone={tone}>
      {translate(label)}
    </span>
  )
}

/** The box that says somebody has looked at what they are about to do. */
export const ConsoleCheck = ({
  checked,
  disabled,
  onChange,
  children,
}: {
  checked: boolean
  disabled?: boolean
  onChange(checked: boolean): void
  children: ReactNode
}) => (
  <label className="admin-check">
    <input
      type="checkbox"
      className="ui-check"
      checked={checked}
      disabled={disabled}
      onChange={({ target }) => onChange(target.checked)}
    />
    <span>{children}</span>
  </label>
)

/** What is known of one thing, line by line. */
export function ConsoleFacts({ facts }: { facts: [label: string, value: string][] }) {
  return (
    <dl className="admin-facts">
      {facts.map(([label, value]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{value || '—'}</dd>
        </div>
      ))}
    </dl>
  )
}
