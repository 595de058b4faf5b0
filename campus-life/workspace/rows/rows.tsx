import { type ReactNode, useDeferredValue } from 'react'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { useConsole } from '../frame/console'
import { statusLabel } from '../frame/words'
import './rows.css'

/** A part of a tab with its heading. */
export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="console-section">
    <h2 className="ui-head">{title}</h2>
    {children}
  </section>
)

/** What can be begun on a tab. */
export const Toolbar = ({ note, children }: { note?: string; children: ReactNode }) => (
  <div className="ui-toolbar console-tools">
    {children}
    {note && <p className="ui-small ui-soft">{note}</p>}
  </div>
)

/** One record: its words, what can be done with it, and what belongs to it below. */
export const Row = ({
  children,
  picture,
  acts,
  below,
}: {
  children: ReactNode
  picture?: ReactNode
  acts?: ReactNode
  below?: ReactNode
}) => (
  <li>
    {picture}
    <div className="ui-grow">{children}</div>
    {acts && <div className="console-acts">{acts}</div>}
    {below}
  </li>
)

export const Rows = ({ children }: { children: ReactNode }) => <ul className="console-rows">{children}</ul>

export const NoRows = () => <p className="console-empty">暂无记录。提交后的状态会在相关账号中同步。</p>

/** All records of a kind, the newest first, or a word where there are none. */
export function EntityRows<Entity extends WorkspaceEntity<object>>({
  of,
  children,
}: {
  of: readonly Entity[]
  /** Draws one of them as a `Row`. */
  children(entity: Entity): ReactNode
}) {
  if (of.length === 0) return <NoRows />
  const newestFirst = of.toSorted((one, other) => (other.createdAt ?? '').localeCompare(one.createdAt ?? ''))
  return <Rows>{newestFirst.map(children)}</Rows>
}

/** Who it is from, how it stands, and what it is called. */
export function Head({ of, otherwise = '' }: { of: WorkspaceEntity<object>; otherwise?: string }) {
  const { consolePersonName } = useConsole()
  const { status, visibility, title, name } = of.data as Record<string, string | undefined>
  const label = statusLabel(status ?? visibility)
  return (
    <>
      <small>
        {consolePersonName(of.ownerId)}
        {label && ` · ${label}`}
      </small>
      <h3>{title || name || otherwise}</h3>
    </>
  )
}

/** Hundreds of rows come once the first view stands, in steps that leave room for presses. */
export const Later = ({
  isFirst = false,
  children,
}: {
  /** Nothing stands above it, so it comes at once. */
  isFirst?: boolean
  children: ReactNode
}) => useDeferredValue(true, isFirst) && children
