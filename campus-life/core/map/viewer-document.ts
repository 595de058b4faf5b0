import type { CampusSceneOptions } from './campus-scene'

const GLASS_STYLES = '/campus-map/viewer/student-glass.css?v=20261105-2'

const HIDE_DETAILS = '.panel.detail { display: none !important }'

/** Only the campus switch and the tools stay: a small map to pick a place from. */
const PICKER_STYLES = `
.panel.explore { top: 10px !important; left: 10px !important; right: auto !important; bottom: auto !important; width: auto !important; max-width: 220px !important; height: auto !important; min-height: 0 !important; padding: 6px !important }
.explore-heading, .search-box, .explore-filters, .search-scopes, #building-categories, #place-filters, #search-summary, #search-results, .explore-footer, .view-dock { display: none !important }
.campus-switch { display: flex !important; flex-direction: row !important; margin: 0 !important }
.map-tools { right: 10px !important }`

/** The app shows the details of buildings itself; those of places stay with the viewer. */
const EXPLORE_STYLES = 'html:not([data-map-selection-kind="poi"]) .panel.detail { display: none !important }'

/** A small map needs no sheet about the building that the page names. */
const NAMED_STYLES = 'html[data-map-selection-kind="building"] .panel.detail { display: none !important }'

/** What the app's own panels make room for: a dialog, or a list of results that somebody reads. */
const OPEN = 'dialog[open], .panel.explore:is(.finding, :not(.has-selection)) #search-results:not([hidden])'

/** What the app does to the viewer's own page. Where the page can't be reached, nothing happens. */
export function createViewerDocument(
  frame: HTMLIFrameElement,
  container: HTMLElement,
  { picker, topDown, immersive }: CampusSceneOptions,
) {
  let dialogs: MutationObserver | undefined

  function page(): Document | null {
    try {
      return frame.contentDocument
    } catch {
      return null
    }
  }

  function addStyles(viewer: Document, rules: string) {
    const style = viewer.createElement('style')
    style.textContent = rules
    viewer.head.append(style)
  }

  function watchDialogs(viewer: Document) {
    dialogs?.disconnect()
    const report = () =>
      container.toggleAttribute('data-map-dialog-open', viewer.querySelector(OPEN) !== null)
    dialogs = new MutationObserver(report)
    dialogs.observe(viewer.body, { subtree: true, attributes: true, attributeFilter: ['open'] })
    for (const part of viewer.querySelectorAll('.panel.explore, #search-results')) {
      dialogs.observe(part, { attributes: true, attributeFilter: ['class', 'hidden'] })
    }
    report()
  }

  const press = (selector: string) => page()?.querySelector<HTMLElement>(selector)?.click()

  return {
    press,
    /** Turns the view from above on, never off. */
    pressTop() {
      if (page()?.querySelector('#top')?.getAttribute('aria-pressed') !== 'true') press('#top')
    },
    markSelected: (kind: 'building' | 'other') =>
      page()?.documentElement.setAttribute('data-map-selection-kind', kind),
    prepare() {
      const viewer = page()
      if (!viewer?.body) return
      if (immersive || document.querySelector('.v2-app-student')) {
        viewer.documentElement.dataset.companionGlass = 'student'
        const link = viewer.createElement('link')
        link.rel = 'stylesheet'
        link.href = GLASS_STYLES
        viewer.head.append(link)
      }
      if (picker || topDown) addStyles(viewer, (picker ? HIDE_DETAILS : '') + (topDown ? PICKER_STYLES : ''))
      if (immersive) watchDialogs(viewer)
      addStyles(viewer, immersive ? EXPLORE_STYLES : NAMED_STYLES)
    },
    dispose() {
      if (!dialogs) return
      dialogs.disconnect()
      container.removeAttribute('data-map-dialog-open')
    },
  }
}
