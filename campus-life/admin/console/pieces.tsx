// stays Chinese: what isn't translated here staff know by these words
import type { ComponentProps, ReactNode } from 'react'
import { Banner, Field, Icon, icons, LoadingText, Select, translate, useUiLanguage } from '../../core'
import { StaffPages } from '../staff-list'
import { CONSOLE_STATUS_LABELS } from './labels'
import type { ConsoleResource } from './use-console-resource'
import '../admin.css'
import './console.css'

/**
 * The title is translated here, but the description is shown as it is given. With isPage both go
 * out of sight, as they share one div, while the actions stay visible.
 */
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

/**
 * The three messages are independent: a save can succeed and the read after it fail, and then the
 * notice stands beside the read error. Only the read error offers a retry, since reading again
 * needs nothing from a form.
 */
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

/**
 * Disabled while a read is running, so that presses don't pile up reads.
 */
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

/** One page of records in a table, the rows being its children. */
export function ConsoleTable({
  resource: { data, loading },
  pages,
  head,
  none,
  isOpen,
  isLog = false,
  children,
}: {
  /**
   * Only the parts used here are asked for, so a resource of any paged list fits. The items are
   * merely counted; the caller turns them into rows and passes those as children.
   */
  resource: {
    data: { items: unknown[]; total: number; hasMore: boolean } | null
    loading: boolean
  }
  pages: ComponentProps<typeof StaffPages>['pages']
  /**
   * The words also serve as React keys, so they have to differ within one table.
   */
  head: string[]
  /** Said when there are no rows. */
  none?: string
  isOpen: boolean
  isLog?: boolean
  children: ReactNode
}) {
  useUiLanguage()
  // Before there is any data, this shows either the loading words or the empty text. Once there is
  // data, a further read doesn't take the rows away; it is only passed on as isReading.
  if (!data) return <ConsoleEmpty loading={loading} label={none} />
  // The pager surrounds the empty text too, so somebody on a page that has become empty can still
  // go back. A total of 60 on page 2 reads "共 60 条 · 第 2 页".
  return (
    <StaffPages
      pages={pages}
      next={data.hasMore}
      here={`共 ${data.total} 条 · 第 ${pages.number} 页`}
      isReading={loading}
      isOpen={isOpen}
    >
      {data.items.length === 0 && <ConsoleEmpty label={none} />}
      {data.items.length > 0 && (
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
      )}
    </StaffPages>
  )
}

/**
 * The default label also serves tables that leave out none, because an undefined label passed on
 * counts as not given.
 */
function ConsoleEmpty({
  loading = false,
  label = '当前筛选没有结果',
}: {
  loading?: boolean
  label?: string
}) {
  useUiLanguage()
  // Comes before the label, so that a list still being read isn't called empty.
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

/**
 * Values ties name to the keys of the caller's filters, so a misspelt field fails to compile. With
 * options it becomes a select, and then type and placeholder have no effect.
 */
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
  // Hands back a whole new object with one key replaced: typing 课表 into q turns { q: '', status:
  // 'all' } into { q: '课表', status: 'all' }. The other filters are kept and the old object isn't
  // touched.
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
  // An empty value is shown as 'all', so the options need an entry with that value.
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
  // A state without an entry is shown by its own name and without a tone: 'resolved' gives 已处理 in
  // 'good', while an unlisted 'paused' would read "paused".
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
  /**
   * The caller holds the tick; unless onChange stores the new value, the box stays as it was.
   */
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
  // Labels are the keys, so each may occur once in a list. An empty value becomes a dash, which
  // keeps the line in place.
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
