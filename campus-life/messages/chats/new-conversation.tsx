/*
 * Offers people to start a private talk with, from one of two sources chosen by what is typed.
 * Four or more digits search students by number; anything else narrows the loaded page of followed
 * people by name. Both sources are brought to the same shape of people, loading and error, so the
 * list below is drawn in one way. Choosing a person follows the link from `destination` and closes
 * the dialog.
 */
import { useEffect, useState } from 'react'
import { Link } from 'react-router'
import { useCommunitySocial } from '../../community'
import {
  Avatar,
  apiRequest,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  messageOf,
  pathTo,
  TrappedModal,
  translate,
  useUiLanguage,
} from '../../core'
import './new-conversation.css'

interface Person {
  id: string
  name: string
  avatar?: string
}

/** Finds somebody to write to: among the people one follows, or by student number. */
export function NewConversationDialog({
  onClose,
  destination,
}: {
  onClose(): void
  /** The address of the talk with a person. */
  destination(person: string): string
}) {
  useUiLanguage()
  const [text, setText] = useState('')
  const [page, setPage] = useState(1)
  const words = text.trim()
  // `1234` is looked up as a number, while `123` or `12a4` is still searched among names.
  const isNumber = /^\d{4,}$/.test(words)
  // Read in number mode too: hooks can't be skipped, and its profile id is needed below to filter
  // both sources.
  const followed = useCommunitySocial('', 'following', page)
  // An empty number makes the hook rest, without a request.
  const found = useStudentNumber(isNumber ? words : '')

  const { people, loading, error } = isNumber
    ? found
    : {
        people: followed.data?.people ?? [],
        loading: followed.loading && !followed.error,
        error: followed.error,
      }
  const lowered = words.toLowerCase()
  // Leaves out the owner of the followed list. Found students aren't compared by name, as the
  // words are digits then. Names are searched on the loaded page alone, and the page buttons are
  // hidden while there are words.
  const shown = people.filter(
    ({ id, name }) => id !== followed.data?.profile.id && (isNumber || name.toLowerCase().includes(lowered)),
  )

  return (
    <TrappedModal title="新建会话" onClose={onClose}>
      <div className="ui-sheet-body new-talk">
        <div className="ui-search is-sunk" role="search">
          <Icon of={icons.search} size={20} />
          <input
            type="search"
            // biome-ignore lint/a11y/noAutofocus: the dialog was opened to search
            autoFocus
            aria-label={translate('搜索关注的人或输入学号')}
            placeholder={translate('搜索关注的人或输入学号')}
            autoComplete="off"
            value={text}
            onChange={({ target }) => setText(target.value)}
          />
        </div>
        <section aria-label={translate('选择私信对象')} aria-busy={loading}>
          {loading && <LoadingText value={translate('正在读取列表…')} />}
          {error && (
            <div className="talk-trouble">
              <ErrorLine text={error} />
              {!isNumber && (
                <button type="button" className="ui-way" onClick={followed.refresh}>
                  {translate('重试')}
                </button>
              )}
            </div>
          )}
          <ul className="ui-list">
            {shown.map(({ id, name, avatar }) => (
              <li key={id}>
                <Link className="ui-row" to={destination(id)} onClick={onClose}>
                  <Avatar name={name} avatar={avatar} personId={id} />
                  <span className="ui-grow">
                    <b>{name}</b>
                  </span>
                </Link>
              </li>
            ))}
          </ul>
          {!loading && !error && shown.length === 0 && (
            <p className="ui-empty">
              {translate(words ? '没有匹配的同学' : '还没有关注的人，可以输入学号查找同学。')}
            </p>
          )}
          {!isNumber && !words && (page > 1 || followed.data?.hasMore) && (
            <div className="new-talk-pages">
              {page > 1 && (
                <button type="button" className="ui-btn is-small" onClick={() => setPage(page - 1)}>
                  {translate('上一页')}
                </button>
              )}
              {followed.data?.hasMore && (
                <button type="button" className="ui-btn is-small" onClick={() => setPage(page + 1)}>
                  {translate('下一页')}
                </button>
              )}
            </div>
          )}
        </section>
        <Link className="ui-way" to="/v2/partners" onClick={onClose}>
          {translate('寻找校园群聊')}
          <Icon of={icons.next} />
        </Link>
      </div>
    </TrappedModal>
  )
}

/**
 * Milliseconds without a change of the number before it is looked up.
 */
const pause = 300
const nobody = { people: [] as Person[], error: '' }

/** The students whose number begins with these digits, a moment after the last one was typed. */
function useStudentNumber(number: string) {
  // The outcome keeps the number it answers, so that it can be told apart from the one now typed.
  const [outcome, setOutcome] = useState({ ...nobody, number: '' })

  useEffect(() => {
    if (!number) return
    // One controller for each number; the cleanup uses it to drop the request.
    const reading = new AbortController()
    const { signal } = reading
    const timer = setTimeout(() => {
      apiRequest(pathTo('GET /api/students/search', { query: { number } }), undefined, { signal }).then(
        ({ students }) => {
          // The nickname takes the place of the name; `||` lets an empty one fall back to the name
          // too.
          const people = students.map(({ nickname, ...student }) => ({
            ...student,
            name: nickname || student.name,
          }))
          // A reply that comes after the number has changed must not replace the newer outcome.
          if (!signal.aborted) setOutcome({ number, people, error: '' })
        },
        (failure) =>
          signal.aborted || setOutcome({ ...nobody, number, error: messageOf(failure, '读取失败') }),
      )
    }, pause)
    // Runs at each change of the number and on closing: it stops the timer if the request hasn't
    // started, and aborts the request if it has.
    return () => {
      clearTimeout(timer)
      reading.abort()
    }
  }, [number])

  // Compared while rendering, so an old result vanishes at once. Going from `2023` to `20231`
  // shows an empty list and loading straight away, before the effect has even run; back at an
  // empty number there is no loading either.
  const isCurrent = outcome.number === number
  return { ...(isCurrent ? outcome : nobody), loading: number !== '' && !isCurrent }
}
