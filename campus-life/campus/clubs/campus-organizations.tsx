// stays Chinese: this page speaks Chinese in both languages
import { useMemo, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { ErrorLine, Icon, icons, LoadingText, ReferenceHeader, useUiLanguage, useWorkspace } from '../../core'
import { OrganizationList } from './organization-list'
import { OrganizationPage } from './organization-page'
import { ALL, readOrganizations } from './organizations'
import '../campus.css'
import './clubs.css'

interface Props {
  /** Without the page's own header. */
  embedded?: boolean
  /** Take the place of the own search and of the own choice of categories. */
  externalQuery?: string
  externalCategory?: string
}

/** The clubs of the campus: a list to browse, and each one's page. */
export function CampusOrganizations({ embedded = false, externalQuery, externalCategory }: Props) {
  useUiLanguage()
  const live = useWorkspace()
  const [query] = useSearchParams()
  // The address gives only the first value: a later change of q doesn't replace what has been
  // typed since.
  const [words, setWords] = useState(query.get('q') ?? '')
  const [category, setCategory] = useState(ALL)
  const [page, setPage] = useState(1)
  // Filtering and sorting run again only for another snapshot, not for each typed letter.
  const organizations = useMemo(() => readOrganizations(live.data), [live.data])
  const following = query.get('view') === 'following'
  const id = query.get('id')
  // Stays undefined for an unknown id, but also until the data is there.
  const selected = id ? organizations.find((one) => one.id === id) : undefined
  // Waits for the data, so a club that is still loading isn't reported as missing. When loading
  // fails, the error line in the body speaks instead.
  const missing = !embedded && id && live.data && !selected

  /** Another search or category begins at its first page. */
  function restart(set: (value: string) => void) {
    // Wraps a setter: somebody on page 3 who picks another category gets that category from page
    // 1.
    return (value: string) => {
      set(value)
      setPage(1)
    }
  }

  // The same content for all three frames below. The loading note shows only while there is
  // neither data nor an error. The key on the club's page makes its state start afresh for another
  // club, so the gallery doesn't open at the place reached in the last one. Words or a category
  // from outside win over the own ones, and the missing handlers tell the list to leave out its
  // own controls.
  const body = (
    <>
      <ErrorLine text={live.error} />
      {!live.data && !live.error && (
        <p className="campus-note">
          <LoadingText value="正在读取社团资料…" />
        </p>
      )}
      {selected ? (
        <OrganizationPage key={selected.id} organization={selected} workspace={live.data} />
      ) : (
        live.data && (
          <OrganizationList
            workspace={live.data}
            organizations={organizations}
            following={following}
            words={externalQuery ?? words}
            onWords={externalQuery === undefined ? restart(setWords) : undefined}
            category={externalCategory ?? category}
            onCategory={externalCategory === undefined ? restart(setCategory) : undefined}
            page={page}
            onPage={setPage}
          />
        )
      )}
    </>
  )

  // Comes before the check of the id, so an embedded page shows a chosen club without a header,
  // and the list for an id it doesn't know.
  if (embedded) {
    return (
      <section className="campus-page" lang="zh-CN" aria-label="社团组织">
        {body}
      </section>
    )
  }
  // The title is the general one until the club is found. The way back from a missing club keeps
  // the view of followed clubs.
  if (id) {
    return (
      <div className="ref-page" lang="zh-CN">
        <ReferenceHeader title={selected?.name ?? '社团组织'} backLabel="返回社团列表" />
        <div className="campus-page">
          {missing ? (
            <div className="ui-empty">
              <p>此社团暂不可查看。</p>
              <Link className="ui-btn" to={`/v2/organizations${following ? '?view=following' : ''}`}>
                返回列表
              </Link>
            </div>
          ) : (
            body
          )}
        </div>
      </div>
    )
  }
  // The list with its own heading; for followed clubs both the title and the place that back leads
  // to change.
  return (
    <section className="campus-page" lang="zh-CN">
      <header className="v2-page-heading v2-first-line club-head">
        <Link
          className="ui-icon-btn"
          to={following ? '/v2/me' : '/v2/campus'}
          aria-label={following ? '返回我的' : '返回校园'}
        >
          <Icon of={icons.back} />
        </Link>
        <h1 className="ui-head">{following ? '关注组织' : '社团组织'}</h1>
      </header>
      {body}
    </section>
  )
}
