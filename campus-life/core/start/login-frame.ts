import type { UiLanguage } from '../words/language'

// stays Chinese: its English stands below
export const LOGIN_HEADLINE: Record<UiLanguage, [string, string]> = {
  zh: ['熟悉的地方，', '每天都有新的相遇。'],
  en: ['A familiar place,', 'new encounters every day.'],
}

/** What stands still on a phone's sign-in page while the app comes: the campus at its hour, and two lines. */
export const renderLoginFrameHtml = (
  photo: { url: string; srcset: string },
  sizes: string,
  night: boolean,
  language: UiLanguage,
) =>
  `<div class="entry-shell entry-login${night ? ' is-night' : ''}"${language === 'en' ? ' lang="en"' : ''}><img src="${photo.url}" srcset="${photo.srcset}" sizes="${sizes}" alt="" fetchpriority="high"><h1>${LOGIN_HEADLINE[language].join('<br>')}</h1></div>`
