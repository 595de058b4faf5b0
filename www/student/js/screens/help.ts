/*
 * Shows the help articles, grouped by category, with a search and one article open at a time. The
 * first drawing makes a state from the articles kept in the local store and starts a request in
 * the background, whose answer replaces them and draws again. A state belongs to one language,
 * user and session; when any of these differs at the next access a new one is made, and late
 * answers for the old one are dropped. The actions change that state and redraw from it.
 */
import type { HelpArticle } from '../../../../contracts/sports'
import { currentApiSessionEpoch, currentApiUserId, isCurrentApiSessionEpoch } from '../api/sign-in'
import {
  type HelpArticleView,
  helpCategoryRank,
  renderHelpMarkdown,
  toHelpArticleView,
} from '../help/help-content'
import { currentLocale, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { localStore } from '../store'
import { emptyPlaceholder, spinner } from '../ui'
import { backButton } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    help?: HelpState
  }
}

interface HelpState {
  /**
   * Together with the user and the epoch below, this is what a state is valid for; helpState
   * compares all three.
   */
  locale: 'en' | 'zh-CN'
  userId: string | null
  epoch: number
  /** Nothing can be shown yet. */
  loading: boolean
  /**
   * Set only when a request failed and there are no articles to fall back on.
   */
  error: string | null
  articles: HelpArticleView[]
  /** The articles are those of an earlier visit. */
  cached: boolean
  query: string
  expandedId: string | null
}

/** What was kept is there with the first drawing; what the server says now follows. */
function helpState(app: App) {
  // Any locale other than en-US gets the Chinese articles.
  const locale = currentLocale() === 'en-US' ? 'en' : 'zh-CN'
  const userId = currentApiUserId()
  const epoch = currentApiSessionEpoch()
  const known = app.ui.help
  // Redraws and key presses come through here as well, so returning the same object is what keeps
  // the query and the open article, and what avoids a new request each time.
  if (known?.locale === locale && known.userId === userId && known.epoch === epoch) return known

  // Kept entries may be damaged or of another shape, so those without the four texts are left out
  // before they are converted.
  const articles = localStore.getHelpArticles(locale, userId).filter(isArticle).map(toHelpArticleView)
  const fresh: HelpState = {
    locale,
    userId,
    epoch,
    loading: articles.length === 0,
    error: null,
    articles,
    cached: articles.length > 0,
    query: '',
    expandedId: null,
  }
  // Stored before the request starts, since load accepts an answer only while ui.help is this very
  // object.
  app.ui.help = fresh
  // Deliberately not awaited: the caller needs the state at once, and load deals with its own
  // failures.
  void load(app, fresh)
  return fresh
}

const isArticle = (kept: Partial<HelpArticle> | null) =>
  [kept?.id, kept?.category, kept?.title, kept?.bodyMarkdown].every((text) => typeof text === 'string')

async function load(app: App, ui: HelpState) {
  // Asked after every wait. An answer that arrives after a sign-out, a change of user or a
  // replaced state must neither be stored nor drawn.
  const isAwaited = () =>
    app.ui.help === ui && isCurrentApiSessionEpoch(ui.epoch) && currentApiUserId() === ui.userId
  try {
    // The import stands inside the try so that a module that can't be fetched ends in the same
    // message as a failed request.
    const { listHelpArticles } = await import('../api/resources')
    const articles = await listHelpArticles()
    if (!isAwaited()) return
    // Keeps the articles as the server sent them, since helpState converts them again on reading.
    // They are filed under the language and user of this state.
    localStore.setHelpArticles(ui.locale, articles, ui.userId)
    Object.assign(ui, { articles: articles.map(toHelpArticleView), cached: false, error: null })
  } catch {
    if (!isAwaited()) return
    // A failure with older articles at hand isn't shown as an error; the page goes on showing them
    // with the note that they are cached.
    if (ui.articles.length) ui.cached = true
    else {
      ui.error = tx(
        '帮助内容暂时无法加载，请稍后重试。',
        'Help content could not be loaded. Try again later.',
      )
    }
  }
  ui.loading = false
  app.render()
}

/**
 * The hook that runs after each drawing is registered once per app, however often the page is
 * drawn.
 */
const watched = new WeakSet<App>()

/** The first Escape empties the search, the next one leaves. */
function watchSearch(app: App) {
  if (watched.has(app)) return
  watched.add(app)
  // A redraw may bring a new input element, so the elements that already listen are remembered
  // separately from the app.
  const heard = new WeakSet<Element>()
  app.registerAfterRender(({ _viewport }) => {
    const search = _viewport?.querySelector<HTMLInputElement>('#help-search-input')
    if (!search || heard.has(search)) return
    heard.add(search)
    search.addEventListener('keydown', (event) => {
      // Stops handlers further up from taking this Escape as leaving. The default isn't prevented,
      // so the browser can still clear the search field; with an empty field the key passes
      // through.
      if (event.key === 'Escape' && search.value) event.stopPropagation()
    })
  })
}

export function renderHelpCenter(app: App) {
  watchSearch(app)
  const ui = helpState(app)
  return html`<div class="service-page" data-scroll-key="help">
    ${backButton('support.back')}
    <h1 class="headline-small">${tx('帮助中心', 'Help centre')}</h1>
    <div class="help-search">
      <label class="sr-only" for="help-search-input">${tx('搜索帮助内容', 'Search help content')}</label>
      <input class="ui-input" type="search" id="help-search-input" value="${ui.query}" placeholder="${tx('搜索帮助内容...', 'Search help...')}" aria-describedby="help-search-hint" data-input="help.search">
      <p class="hint-line" id="help-search-hint">${tx('按标题、分类或正文搜索', 'Search titles, categories, or content')}</p>
    </div>
    ${ui.cached && html`<p class="hint-line">${tx('当前正在显示最近缓存的帮助内容。', 'Showing the most recently cached help content.')}</p>`}
    ${body(ui)}
  </div>`
}

function body(ui: HelpState) {
  // Loading is checked before the error and both before the articles, so "no help content" appears
  // only once a request has settled.
  if (ui.loading) return html`<p class="screen-loading">${spinner()}</p>`
  if (ui.error) {
    return html`${emptyPlaceholder(tx('帮助内容加载失败', 'Help content failed to load'), ui.error)}<button type="button" class="text-btn" data-action="help.retry">${tx('点击重试', 'Try again')}</button>`
  }
  const groups = matchingGroups(ui)
  if (groups.length === 0) {
    // Tells an empty help centre from a search without a match; both give no groups.
    return ui.articles.length === 0
      ? emptyPlaceholder(
          tx('暂无帮助内容', 'No help content'),
          tx('管理员尚未发布帮助内容。', 'No help content has been published yet.'),
        )
      : emptyPlaceholder(
          tx('未找到相关帮助', 'No matching help'),
          tx('请尝试其他关键词。', 'Try another keyword.'),
        )
  }
  return groups.map(
    ([category, articles]) =>
      html`<section class="help-group"><h2 class="title-medium">${category}</h2>${articles.map((one) => card(one, one.id === ui.expandedId))}</section>`,
  )
}

/** By their categories, in the order that these have everywhere. */
function matchingGroups({ articles, query }: HelpState) {
  // An empty or blank query becomes '', which every text includes, so all articles match.
  const wanted = query.trim().toLowerCase()
  const groups = new Map<string, HelpArticleView[]>()
  for (const article of articles) {
    const { title, content, category } = article
    if (![title, content, category].some((text) => text.toLowerCase().includes(wanted))) continue
    groups.set(category, [...(groups.get(category) ?? []), article])
  }
  // A group is created together with its first article, so there is always one to take the rank
  // from. Groups of equal rank stay in the order in which their categories first appeared, because
  // the sort is stable.
  const rank = ([, [first]]: [string, HelpArticleView[]]) => helpCategoryRank(first!.categoryCode)
  return [...groups].sort((one, other) => rank(one) - rank(other))
}

const card = ({ id, title, content }: HelpArticleView, isOpen: boolean) =>
  html`<article class="help-article"><h3><button type="button" aria-expanded="${String(isOpen)}" ${data({ action: 'help.toggleArticle', articleId: id })}><span>${title}</span>${icon(isOpen ? 'expand-less' : 'expand-more')}</button></h3>${
    isOpen && html`<div class="help-text">${renderHelpMarkdown(content)}</div>`
  }</article>`

export const helpActions: ActionTable = {
  'help.retry'(app) {
    const ui = helpState(app)
    // Clearing the error and setting loading before the redraw replaces the retry button with the
    // spinner while the request runs.
    Object.assign(ui, { loading: true, error: null })
    app.render()
    return load(app, ui)
  },
  'help.search'(app, element) {
    const ui = helpState(app)
    ui.query = (element as HTMLElement as HTMLInputElement).value
    // While the spinner or the error is showing, the query is only remembered; it takes effect
    // when articles are next drawn.
    if (!ui.loading && !ui.error) app.render()
  },
  'help.toggleArticle'(app, { dataset }) {
    const ui = helpState(app)
    // Pressing the open article closes it; pressing another one moves the single open place there.
    ui.expandedId = ui.expandedId === dataset.articleId ? null : (dataset.articleId ?? null)
    app.render()
  },
}
