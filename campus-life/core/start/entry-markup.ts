import { CAMPUS_LAKE_PHOTO, CAMPUS_LAKE_SIZES, CAMPUS_LAKE_SRCSET } from '../looks/campus-photographs'
import * as icons from '../looks/paths'
import type { UiLanguage } from '../words/language'
import { ENTRY_ROUTE_TITLES, entryRouteKey, shapesKey } from './route-titles'

/** The few words that the frame needs before the English table can be there. */
const english: Record<string, string> = {
  澜汀舍: 'Quelmaris',
  首页: 'Home',
  发现: 'Discover',
  校园: 'Campus',
  会话: 'Chats',
  消息: 'Messages',
  我的: 'Profile',
  今日安排: 'Today',
  帮助与反馈: 'Help',
  设置: 'Settings',
  加载中: 'Loading',
}

export const entryWord = (text: string, language: UiLanguage) =>
  language === 'en' ? (english[text] ?? text) : text

interface Entry {
  route: string
  label: string
  icon: string
  /** Where the sidebar of the app calls or draws it otherwise. */
  inSidebar?: { label?: string; icon?: string }
}

const entry = (route: string, icon: string, label = ENTRY_ROUTE_TITLES[route]!): Entry => ({
  route,
  icon,
  label,
})

const students: Entry[] = [
  entry('/v2', icons.home, '首页'),
  { ...entry('/v2/activities', icons.compass), inSidebar: { icon: icons.calendar } },
  entry('/v2/campus', icons.building),
  { ...entry('/v2/messages', icons.chat, '消息'), inSidebar: { label: '会话' } },
  entry('/v2/me', icons.user),
]
const teachers = [
  entry('/v2/teacher/coffee', icons.coffee),
  entry('/v2/teacher/schedule', icons.calendar),
  entry('/v2/teacher/messages', icons.chat),
  entry('/v2/teacher/profile', icons.user),
]
const staff = [
  entry('/v2/admin', icons.home),
  entry('/v2/admin/accounts', icons.users),
  entry('/v2/admin/mail-activities', icons.calendar),
  entry('/v2/admin/moderation', icons.shield),
]

function navigationOf(path: string) {
  if (path.startsWith('/v2/admin')) return staff
  return path.startsWith('/v2/teacher') ? teachers : students
}

const bars = (count: number) => '<i></i>'.repeat(count)
const lines = (count = 3) => `<div class="entry-lines">${bars(count)}</div>`
const row = (name: string, count: number) => `<div class="entry-${name}">${bars(count)}</div>`
const tools = row('tool-shapes', 4)
const cover = row('cover-shape', 0)
/** Of the size that it has on the page, so that it is painted once. */
const lake = `<div class="entry-cover-shape entry-lake"><img src="${CAMPUS_LAKE_PHOTO.url}" srcset="${CAMPUS_LAKE_SRCSET}" sizes="${CAMPUS_LAKE_SIZES}" alt="" fetchpriority="high"></div>`
const calendar = `<div class="entry-calendar-shape">${lines()}</div>`
const search = row('search-shape', 0)
const tabs = row('tabs-shape', 4)

/** The own profile page shows the same shapes while its data come. */
export const PROFILE_SKELETON_HTML = `<div class="entry-profile-shape" aria-hidden="true">${cover}<div class="entry-person-shape"><i></i>${lines(2)}</div>${row('tile-row', 3)}</div>`

const cards = `${tabs}${search}<div class="entry-card-shapes">${`<div><i></i>${lines()}</div>`.repeat(4)}</div>`
const skeletons: Record<string, string> = {
  '/v2/me': `${PROFILE_SKELETON_HTML}${row('tile-row', 5)}${calendar}${tools}`,
  '/v2/messages': `${row('kind-shapes', 3)}${search}${tabs}<div class="entry-message-shapes">${`<div><i></i>${lines()}</div>`.repeat(5)}</div>`,
  '/v2/campus': lake + tools + tools,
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
  /** The query of the address, where a page has several faces. */
  search?: string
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
    search = '',
  }: Options = {},
) {
  const key = entryRouteKey(path)
  const isHome = path === '/v2'
  const word = (text: string) => entryWord(text, language)
  const draw = ({ route, label, icon }: Entry) => {
    const current = route === key ? ' aria-current="page"' : ''
    const drawing = `<svg viewBox="0 0 24 24" aria-hidden="true"><path d="${icon}"></path></svg>`
    return `<a href="${route}" data-entry-route="${route}"${current}>${drawing}<span>${word(label)}</span></a>`
  }
  const entries = navigationOf(path)
  const links = entries.map(draw).join('')
  const sideLinks = entries.map((one) => draw({ ...one, ...one.inSidebar })).join('')

  const source = avif && `<source type="image/avif" srcset="${avif}" sizes="${sizes}">`
  const picture = `<picture>${source}<img class="entry-photo" src="${photo}" srcset="${srcset}" sizes="${sizes}" width="1600" height="1066" alt="" fetchpriority="high"></picture><div class="entry-wash"></div>`
  const skeleton = `<span class="entry-sr-only" role="status">${word('加载中')}</span><div class="entry-route-skeleton" aria-hidden="true">${renderRouteSkeletonHtml(shapesKey(key, search))}</div>`

  return [
    `<div class="entry-shell${embedded ? ' is-embedded' : ''}${isHome ? ' is-home' : ''}"${language === 'en' ? ' lang="en"' : ''} data-entry-frame="${key}">`,
    !embedded &&
      `<aside class="entry-sidebar"><strong>${word('澜汀舍')}</strong><nav aria-label="${word('首页')}">${sideLinks}</nav></aside>`,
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
