import type { UiLanguage } from '../words/language'
import { ENTRY_ROUTE_TITLES, entryRouteKey } from './route-titles'

/** The few words that the frame needs before the English table can be there. */
const english: Record<string, string> = {
  澜汀舍: 'Quelmaris',
  首页: 'Home',
  发现: 'Discover',
  校园: 'Campus',
  会话: 'Chats',
  我的: 'Profile',
  今日安排: 'Today',
  帮助与反馈: 'Help',
  设置: 'Settings',
  加载中: 'Loading',
}

export const entryWord = (text: string, language: UiLanguage) =>
  language === 'en' ? (english[text] ?? text) : text

const icons = [
  'M4 11.2 12 4.5l8 6.7M6 9.8V19h12V9.8M10 19v-5h4v5',
  'M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM15.4 8.6l-2 4.8-4.8 2 2-4.8z',
  'M9 11.6a3.3 3.3 0 1 0 0-6.6 3.3 3.3 0 0 0 0 6.6zM2.8 19c.5-3.2 2.9-4.9 6.2-4.9s5.7 1.7 6.2 4.9M15.5 5.3a3.2 3.2 0 0 1 0 6M17.6 14.5c2 .6 3.3 2.1 3.6 4.5',
  'M4 11.6C4 7.7 7.6 4.7 12 4.7s8 3 8 6.9-3.6 6.9-8 6.9c-1 0-2-.2-2.9-.5L5 19.8l.9-3.5A6.4 6.4 0 0 1 4 11.6z',
  'M12 12a3.8 3.8 0 1 0 0-7.6 3.8 3.8 0 0 0 0 7.6zM4.8 20c.6-3.6 3.5-5.6 7.2-5.6s6.6 2 7.2 5.6',
]

const withTitles = (routes: string[]) => routes.map((route) => [route, ENTRY_ROUTE_TITLES[route]!] as const)

function navigationOf(path: string) {
  if (path.startsWith('/v2/admin')) {
    return withTitles([
      '/v2/admin',
      '/v2/admin/accounts',
      '/v2/admin/mail-activities',
      '/v2/admin/moderation',
    ])
  }
  if (path.startsWith('/v2/teacher')) {
    return withTitles([
      '/v2/teacher/coffee',
      '/v2/teacher/schedule',
      '/v2/teacher/messages',
      '/v2/teacher/profile',
    ])
  }
  return [['/v2', '首页'] as const, ...withTitles(['/v2/activities', '/v2/campus', '/v2/messages', '/v2/me'])]
}

const bars = (count: number) => '<i></i>'.repeat(count)
const lines = (count = 3) => `<div class="entry-lines">${bars(count)}</div>`
const row = (name: string, count: number) => `<div class="entry-${name}">${bars(count)}</div>`
const tools = row('tool-shapes', 4)
const cover = row('cover-shape', 0)
const calendar = `<div class="entry-calendar-shape">${lines()}</div>`
const search = row('search-shape', 0)
const tabs = row('tabs-shape', 4)

/** The own profile page shows the same shapes while its data come. */
export const PROFILE_SKELETON_HTML = `<div class="entry-profile-shape" aria-hidden="true">${cover}<div class="entry-person-shape"><i></i>${lines(2)}</div>${row('tile-row', 3)}</div>`

const cards = `${tabs}${search}<div class="entry-card-shapes">${`<div><i></i>${lines()}</div>`.repeat(4)}</div>`
const skeletons: Record<string, string> = {
  '/v2/me': `${PROFILE_SKELETON_HTML}${row('tile-row', 5)}${calendar}${tools}`,
  '/v2/messages': `${search}${tabs}<div class="entry-message-shapes">${`<div><i></i>${lines()}</div>`.repeat(5)}</div>`,
  '/v2/campus': `${cover}${tools}${tools}`,
  '/v2/activities': cards,
  '/v2/organizations': cards,
  '/v2/partners': cards,
  '/v2/shops': cards,
}

/** Shapes of what comes, by route. */
export const renderRouteSkeletonHtml = (routeKey: string) => skeletons[routeKey] ?? calendar + tools

interface Options {
  /** Inside the shell, which has its own heading and navigation. */
  embedded?: boolean
  language?: UiLanguage
  photo?: string
  srcset?: string
  avif?: string
  sizes?: string
  pending?: boolean
}

/**
 * The loading face of the app. The entry page carries it ready-made and the app draws it again, so it is text:
 * both give the same bytes and nothing moves at the hand-over.
 */
export function renderEntryFrameHtml(
  path: string,
  {
    embedded = false,
    language = 'zh',
    photo = '',
    srcset = '',
    avif = '',
    sizes = '',
    pending = true,
  }: Options = {},
) {
  const key = entryRouteKey(path)
  const isHome = path === '/v2'
  const word = (text: string) => entryWord(text, language)
  const links = navigationOf(path)
    .map(([route, label], index) => {
      const current = route === key ? ' aria-current="page"' : ''
      const icon = `<svg viewBox="0 0 24 24" aria-hidden="true"><path d="${icons[index % icons.length]}"></path></svg>`
      return `<a href="${route}" data-entry-route="${route}"${current}>${icon}<span>${word(label)}</span></a>`
    })
    .join('')

  const source = avif && `<source type="image/avif" srcset="${avif}" sizes="${sizes}">`
  const picture = `<picture>${source}<img class="entry-photo" src="${photo}" srcset="${srcset}" sizes="${sizes}" width="1600" height="1066" alt="" fetchpriority="high"></picture><div class="entry-wash"></div>`
  const skeleton = `<span class="entry-sr-only" role="status">${word('加载中')}</span><div class="entry-route-skeleton" aria-hidden="true">${renderRouteSkeletonHtml(key)}</div>`

  return [
    `<div class="entry-shell${embedded ? ' is-embedded' : ''}${isHome ? ' is-home' : ''}"${language === 'en' ? ' lang="en"' : ''} data-entry-frame="${key}">`,
    !embedded &&
      `<aside class="entry-sidebar"><strong>${word('澜汀舍')}</strong><nav aria-label="${word('首页')}">${links}</nav></aside>`,
    '<main class="entry-main">',
    isHome && photo && picture,
    !embedded && `<div class="entry-heading"><h1>${word(ENTRY_ROUTE_TITLES[key]!)}</h1></div>`,
    isHome && '<div class="entry-hero-space" aria-hidden="true"></div>',
    `<section class="entry-pending" aria-busy="${pending}">`,
    isHome && `<h2>${word('今日安排')}</h2>`,
    pending && skeleton,
    '</section></main>',
    !embedded && `<nav class="entry-nav" aria-label="${word('首页')}">${links}</nav>`,
    '</div>',
  ]
    .filter(Boolean)
    .join('')
}
