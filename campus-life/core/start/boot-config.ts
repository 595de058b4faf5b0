/*
 * Gathers at build time what the entry page needs before the app's code arrives. Frames, titles
 * and skeletons are rendered to strings here, photo addresses come from the shared picture lists,
 * and the names of built files are passed in by the caller and spread over the result.
 */
import { CAMPUS_LAKE_PHOTOS, NIGHT_LOGIN_PHOTOS } from '../../../contracts/pictures'
import type { BootConfig } from './boot-entry-page'
import { entryWord, renderEntryFrameHtml, renderRouteSkeletonHtml } from './entry-markup'
import {
  HOME_PHOTO,
  HOME_PHOTO_AVIF_SRCSET,
  HOME_PHOTO_AVIF_URL,
  HOME_PHOTO_SIZES,
  HOME_PHOTO_SRCSET,
  srcsetOf,
} from './home-photo'
import { LOGIN_PERIOD } from './login-period'
import { ENTRY_ROUTE_TITLES } from './route-titles'

type BuiltParts = Pick<BootConfig, 'intro' | 'modules' | 'styles' | 'staff' | 'appStyles' | 'fonts'>

/**
 * Both languages are rendered, since the choice between them is made in the browser.
 */
const inBoth = (render: (language: 'zh' | 'en') => string) => ({ zh: render('zh'), en: render('en') })

const frame = (path: string) =>
  inBoth((language) =>
    renderEntryFrameHtml(path, {
      language,
      photo: HOME_PHOTO.url,
      srcset: HOME_PHOTO_SRCSET,
      avif: HOME_PHOTO_AVIF_SRCSET,
      sizes: HOME_PHOTO_SIZES,
    }),
  )

/**
 * Titles and skeletons both pass through here and so have the same keys; a route key found in one
 * can be looked up in the other.
 */
const mapTitles = <Value>(map: (route: string, title: string) => Value) =>
  Object.fromEntries(Object.entries(ENTRY_ROUTE_TITLES).map(([route, title]) => [route, map(route, title)]))

/**
 * Takes the last picture as the plain address, so the lists have to run from small to large;
 * at(-1) finds nothing in an empty one.
 */
const largest = (pictures: typeof CAMPUS_LAKE_PHOTOS) => ({
  url: pictures.at(-1)!.url,
  srcset: srcsetOf(pictures),
})

/** Everything the entry page knows, from the same sources that the app draws with. */
export const createBootConfig = (files: BuiltParts): BootConfig => ({
  frames: {
    '/v2': frame('/v2'),
    '/v2/unknown': frame('/v2/unknown'),
    '/v2/teacher': frame('/v2/teacher'),
    '/v2/admin': frame('/v2/admin'),
  },
  titles: mapTitles((_, title) => inBoth((language) => entryWord(title, language))),
  skeletons: mapTitles((route) => renderRouteSkeletonHtml(route)),
  photo: {
    url: HOME_PHOTO_AVIF_URL,
    srcset: HOME_PHOTO_AVIF_SRCSET,
    sizes: HOME_PHOTO_SIZES,
    type: 'image/avif',
  },
  loginPeriod: LOGIN_PERIOD,
  loginPhoto: largest(CAMPUS_LAKE_PHOTOS),
  loginNightPhoto: largest(NIGHT_LOGIN_PHOTOS),
  ...files,
})
