/*
 * Shows a form for one word above a list of all of them, both fed by the shared workspace. Whether
 * the form adds or changes depends on `editing`, which holds the id of the row being changed.
 * Saving, switching and deleting all go through `change`, whose boolean tells the caller whether
 * to clear the form or close the question. The list keeps search, status and length to itself, so
 * they survive a save.
 */
import { type SubmitEvent, useMemo, useRef, useState } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import {
  appWorkspaceStore,
  Banner,
  ErrorLine,
  Field,
  formatBeijing,
  LoadingText,
  SearchBox,
  translate,
  translateTemplate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { filterKeywords, type KeywordRow, type KeywordStatus, keywordRows } from './keyword-rows'
import '../admin.css'
import './keywords.css'

/**
 * Rows shown at first, and added with each press: 30, 60, 90.
 */
const PAGE = 30
const STATUSES: [KeywordStatus, string][] = [
  ['all', '全部'],
  ['enabled', '启用中'],
  ['disabled', '已停用'],
]

/** The words and phrases with which no note is published. */
export function AdminCommunityKeywords() {
  useUiLanguage()
  const live = useWorkspace()
  // The id of the word being changed; empty while the form adds a new one.
  const [editing, setEditing] = useState('')
  const [word, setWord] = useState('')
  const field = useRef<HTMLInputElement>(null)
  // Keeps the rows while the entities are the same array, so typing in the form doesn't filter and
  // sort them again.
  const rows = useMemo(() => keywordRows(live.data?.entities ?? []), [live.data?.entities])

  // Fills the form and puts the keyboard in it. With an empty id and word it is also the way back
  // to adding, which is how `stopEditing` uses it.
  function edit({ id, word }: Pick<KeywordRow, 'id' | 'word'>) {
    setEditing(id)
    setWord(word)
    field.current?.focus()
    // What was refused before is no longer what is written there.
    if (live.error) live.refresh()
  }
  const stopEditing = () => edit({ id: '', word: '' })

  async function change<Action extends CampusCommand>(action: Action, input: CommandInput<Action>) {
    // Callers learn only how the command itself went. The reading after a refusal isn't awaited,
    // and its own failure is dropped.
    const isDone = await live.mutate(action, input)
    // Perhaps a colleague was quicker: then the list shows what is left.
    if (!isDone) appWorkspaceStore.refresh().catch(() => {})
    return isDone
  }
  async function save(event: SubmitEvent) {
    event.preventDefault()
    // `required` is content with blanks, so the trimmed text is tested as well.
    if (!word.trim()) return
    // The id is sent only when a word is being changed. " abc " goes out as `{ word: 'abc' }` when
    // it is new, and as `{ word: 'abc', id }` when it replaces another. Spreading the empty string
    // adds nothing.
    const input = { word: word.trim(), ...(editing && { id: editing }) }
    // After a refusal the text and the id stay in the form, so the same change can be sent again.
    if (await change('keyword.save', input)) stopEditing()
  }

  return (
    <div>
      <p className="admin-lead">
        <small>COMMUNITY / KEYWORDS</small>
      </p>
      <section className="admin-surface">
        <header>
          <h2 className="ui-head">{translate(editing ? '修改词汇' : '新增词汇')}</h2>
        </header>
        <form className="keyword-editor" onSubmit={save}>
          <Field
            ref={field}
            label="词汇"
            required
            maxLength={80}
            autoComplete="off"
            placeholder="输入需要屏蔽的词或短语"
            value={word}
            onChange={({ target }) => setWord(target.value)}
          />
          <div className="ui-cluster">
            <button type="submit" className="ui-btn is-primary" disabled={live.busy || !word.trim()}>
              {translate(live.busy ? '正在保存…' : '保存词汇')}
            </button>
            {editing && (
              <button type="button" className="ui-btn is-plain" onClick={stopEditing}>
                {translate('取消修改')}
              </button>
            )}
          </div>
        </form>
        {live.data && <ErrorLine text={live.error} />}
      </section>
      <section className="admin-surface">
        <header>
          <h2 className="ui-head">{translate('词库')}</h2>
          <span className="ui-small ui-soft">
            {live.data &&
              translateTemplate`${rows.filter(({ enabled }) => enabled).length} 个启用 · ${rows.length} 个总计`}
          </span>
        </header>
        {!live.data && !live.error && (
          <p role="status">
            <LoadingText value={translate('正在读取词库…')} />
          </p>
        )}
        {!live.data && (
          <Banner text={live.error} tone="bad">
            <button type="button" className="ui-btn is-small" onClick={live.refresh}>
              {translate('重试')}
            </button>
          </Banner>
        )}
        {live.data && rows.length === 0 && <p className="ui-soft">{translate('暂无屏蔽词。')}</p>}
        {rows.length > 0 && (
          <KeywordList
            rows={rows}
            busy={live.busy}
            onEdit={edit}
            onSwitch={({ id, enabled }) => change('keyword.set', { id, enabled: !enabled })}
            onDelete={async ({ id }) => {
              const isDone = await change('keyword.delete', { id })
              // If the deleted word is the one in the form, the form is emptied; otherwise the
              // next save would carry the id of a word that is gone. The setters are called
              // directly because `stopEditing` would also move the focus up to the field.
              if (isDone && id === editing) {
                setEditing('')
                setWord('')
              }
              return isDone
            }}
          />
        )}
      </section>
    </div>
  )
}

/**
 * Narrows the rows, shows them in portions and lets one row at a time ask before deleting. The
 * parent draws it only while there are rows, so search, status and length start afresh after the
 * list has been empty.
 */
function KeywordList({
  rows,
  busy,
  onEdit,
  onSwitch,
  onDelete,
}: {
  rows: KeywordRow[]
  busy: boolean
  onEdit(row: KeywordRow): void
  onSwitch(row: KeywordRow): void
  /**
   * Resolves to whether the word was deleted, which decides if the question closes.
   */
  onDelete(row: KeywordRow): Promise<boolean>
}) {
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState<KeywordStatus>('all')
  const [size, setSize] = useState(PAGE)
  // The id of the row that asks for confirmation, or empty. As there is just one, asking in a
  // second row withdraws the question in the first.
  const [asking, setAsking] = useState('')

  // The result count uses all of these, not just the portion shown: of 75 matches 30 are drawn and
  // the count says 75.
  const matching = filterKeywords(rows, search, status)
  function find(words: string) {
    setSearch(words)
    // A new search starts with the first portion again, however many rows were unfolded before;
    // choosing a status does the same.
    setSize(PAGE)
  }

  return (
    <>
      <div className="ui-toolbar">
        <SearchBox
          text={search}
          value={search}
          aria-label={translate('搜索词汇')}
          placeholder={translate('搜索词汇')}
          clearLabel={translate('清空')}
          onChange={({ target }) => find(target.value)}
          onClear={() => find('')}
        />
        <select
          className="ui-input"
          aria-label={translate('词汇状态')}
          value={status}
          onChange={({ target }) => {
            setStatus(target.value as KeywordStatus)
            setSize(PAGE)
          }}
        >
          {STATUSES.map(([value, label]) => (
            <option key={value} value={value}>
              {translate(label)}
            </option>
          ))}
        </select>
        <span className="ui-small ui-soft" role="status">
          {translateTemplate`${matching.length} 条结果`}
        </span>
      </div>
      <ul className="keyword-list">
        {matching.slice(0, size).map((row) => (
          <li key={row.id} data-off={row.enabled ? undefined : ''}>
            <p className="ui-grow">
              <b id={`keyword-${row.id}`}>{row.word}</b>
              <small className="ui-num">
                {translate(row.enabled ? '启用中' : '已停用')} {translate('· 更新于')} {moment(row.updatedAt)}
              </small>
            </p>
            <RowActions
              row={row}
              busy={busy}
              isAsking={asking === row.id}
              onAsk={() => setAsking(asking === row.id ? '' : row.id)}
              onEdit={() => onEdit(row)}
              onSwitch={() => onSwitch(row)}
              onDelete={async () => {
                // After a refusal the question stays open, so deleting can be confirmed again
                // without asking anew.
                if (await onDelete(row)) setAsking('')
              }}
            />
          </li>
        ))}
      </ul>
      {matching.length > size && (
        <button type="button" className="ui-btn is-wide" onClick={() => setSize(size + PAGE)}>
          {translate('加载更多')}
        </button>
      )}
    </>
  )
}

/**
 * Deleting takes two presses: the first calls `onAsk`, which puts the confirming button in place
 * of changing and switching, and the second calls `onDelete`. The last button stays in its place
 * and turns from deleting into cancelling.
 */
function RowActions({
  row: { id, enabled },
  busy,
  isAsking,
  onAsk,
  onEdit,
  onSwitch,
  onDelete,
}: {
  row: KeywordRow
  busy: boolean
  isAsking: boolean
  onAsk(): void
  onEdit(): void
  onSwitch(): void
  onDelete(): void
}) {
  // The buttons read the same in every row, so each is described by the word's own element, whose
  // id the list builds in the same way. `as const` keeps `type` the literal that a button accepts,
  // not just a string.
  const common = { type: 'button', disabled: busy, 'aria-describedby': `keyword-${id}` } as const
  return (
    <div className="keyword-acts">
      {isAsking ? (
        <button {...common} className="ui-btn is-small is-danger" onClick={onDelete}>
          {translate('确认删除')}
        </button>
      ) : (
        <>
          <button {...common} className="ui-btn is-small is-plain" onClick={onEdit}>
            {translate('修改')}
          </button>
          <button {...common} className="ui-btn is-small is-plain" onClick={onSwitch}>
            {/* The words alone are an account's state; the empty place makes them something to do. */}
            {enabled ? translateTemplate`停用${''}` : translateTemplate`启用${''}`}
          </button>
        </>
      )}
      {/* One button, so that the focus stays. */}
      <button {...common} className="ui-btn is-small is-plain" onClick={onAsk}>
        {translate(isAsking ? '取消' : '删除')}
      </button>
    </div>
  )
}

const moment = (time: string) =>
  formatBeijing(time, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  })
