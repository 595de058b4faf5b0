import { publicFonts } from 'virtual:public-fonts'
import { isComposing } from '../layers/use-escape'
import { currentPortal, toAppPath } from '../moving/portal'
import { addLink } from './add-link'
import { HOME_PHOTO_AVIF_SRCSET, HOME_PHOTO_AVIF_URL, HOME_PHOTO_SIZES } from './home-photo'

const isHome = () => toAppPath(location.pathname, currentPortal()) === '/v2'

/** Normally the entry page has asked for it already. */
export function preloadHomePhoto() {
  if (!isHome() || document.querySelector('link[data-home-photo]')) return
  addLink({
    rel: 'preload',
    as: 'image',
    type: 'image/avif',
    href: HOME_PHOTO_AVIF_URL,
    imagesrcset: HOME_PHOTO_AVIF_SRCSET,
    imagesizes: HOME_PHOTO_SIZES,
    fetchpriority: 'high',
    'data-home-photo': '',
  })
}

function loadPublicFonts() {
  const known = [...document.querySelectorAll('link[data-public-font]')].map((link) =>
    link.getAttribute('href'),
  )
  for (const href of publicFonts) {
    if (!known.includes(href)) {
      addLink({ rel: 'stylesheet', fetchpriority: 'low', 'data-public-font': '', href })
    }
  }
}

/** On the home the fonts wait until its content is there, for at most five seconds. */
export function deferPublicFonts() {
  if (!isHome()) return loadPublicFonts()
  const contentReady = 'quelmaris:home-content-ready'
  const timer = setTimeout(load, 5000)
  function load() {
    clearTimeout(timer)
    window.removeEventListener(contentReady, load)
    loadPublicFonts()
  }
  window.addEventListener(contentReady, load)
}

/** An Enter that confirms a word of an input method sends no form; some browsers take it for one that does. */
export function keepEnterForWords() {
  document.addEventListener('keydown', (event) => {
    const isInField = event.target instanceof HTMLInputElement
    if (isInField && event.key === 'Enter' && isComposing(event)) event.preventDefault()
  })
}

/** A picture that failed on a bad line stays broken in browsers, also when the line is back. */
export function reloadPicturesOnline() {
  window.addEventListener('online', () => {
    for (const picture of document.images) {
      if (picture.complete && !picture.naturalWidth) picture.setAttribute('src', picture.src)
    }
  })
}
