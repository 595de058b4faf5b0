// stays Chinese: what isn't translated here staff know by these words
import { useState } from 'react'
import type { ConsoleHelpArticle, TextFilters } from '../../../contracts/console'
import type { HelpArticle } from '../../../contracts/help'
import { Icon, icons, useUiLanguage } from '../../core'
import { ArticleEditor } from './article-editor'
import { formatConsoleTime } from './labels'
import {
  ConsoleBadge,
  ConsoleFilterField,
  ConsoleRefreshButton,
  ConsoleStatus,
  ConsoleSurface,
  ConsoleTable,
} from './pieces'
import { useConsoleFilters } from './use-console-filters'
import { useConsoleResource } from './use-console-resource'

/**
 * The value 'all' has to match an option in states below, as the status field shows it before
 * anybody has chosen.
 */
const initial: TextFilters = { q: '', status: 'all' }

/**
 * Without as const these pairs would widen to arrays of strings, which the filter field's options,
 * typed as pairs, don't accept.
 */
const states = [
  ['all', '全部状态'],
  ['draft', '草稿'],
  ['published', '已发布'],
  ['archived', '已归档'],
] as const

/**
 * What the editor starts from for a new article. It is one shared object and not a record of the
 * list, so no row is marked as selected while it is open. It has to be treated as read-only: a
 * change made in place would show up in the next new article.
 */
const unwritten: HelpArticle = {
  title: '',
  body: '',
  titleEn: '',
  bodyEn: '',
  keywords: '',
  category: '账号与登录',
  status: 'draft',
}

export function AdminHelpCenter() {
  useUiLanguage()
  const filters = useConsoleFilters(initial)
  // Null means that no editor is open; otherwise it holds the blank article or the very row that
  // was pressed. Rows are compared by identity, as a blank article has no id to compare.
  const [edited, setEdited] = useState<HelpArticle | ConsoleHelpArticle | null>(null)
  // Reads by the applied filters, while the fields below edit the draft, so typing alone doesn't
  // change the question. The same resource goes to the banners, the table and the editor, which is
  // how a save in the editor shows up outside it.
  const resource = useConsoleResource('help', filters.applied)
  const { data } = resource

  // An article without updatedAt shows createdAt instead, and a dash if neither is a date that can
  // be parsed.
  return (
    <>
      <ConsoleStatus resource={resource} />
      <ConsoleSurface
        title="帮助文章"
        actions={
          <>
            <ConsoleRefreshButton resource={resource} />
            <button type="button" className="ui-btn" onClick={() => setEdited(unwritten)}>
              <Icon of={icons.plus} className="is-s" />
              新增文章
            </button>
          </>
        }
      >
        <form className="admin-filter" onSubmit={filters.submit}>
          <ConsoleFilterField label="文章关键词" name="q" values={filters.draft} set={filters.setDraft} />
          <ConsoleFilterField
            label="文章状态"
            name="status"
            options={states}
            values={filters.draft}
            set={filters.setDraft}
          />
          <div className="admin-filter-end">
            <button type="submit" className="ui-btn">
              查询文章
            </button>
          </div>
        </form>
        <ConsoleTable
          resource={resource}
          pages={filters.pages}
          head={['文章', '分类', '状态', '更新时间', '操作']}
          none="暂无帮助文章"
          isOpen={edited !== null}
        >
          {data?.items.map((article) => (
            <tr key={article.id} aria-selected={edited === article || undefined}>
              <td className="is-main">
                <b>{article.title}</b>
                <small>{article.keywords}</small>
              </td>
              <td>{article.category}</td>
              <td>
                <ConsoleBadge value={article.status} />
              </td>
              <td className="ui-num">{formatConsoleTime(article.updatedAt || article.createdAt)}</td>
              <td className="admin-acts">
                <button type="button" className="ui-btn is-small is-plain" onClick={() => setEdited(article)}>
                  编辑文章
                </button>
              </td>
            </tr>
          ))}
        </ConsoleTable>
      </ConsoleSurface>
      {edited && <ArticleEditor article={edited} resource={resource} onClose={() => setEdited(null)} />}
    </>
  )
}
