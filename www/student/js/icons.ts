import {
  mdiAccount,
  mdiAccountCircle,
  mdiAccountOutline,
  mdiAlert,
  mdiAlertCircle,
  mdiAlertCircleOutline,
  mdiArrowLeft,
  mdiBell,
  mdiBookOpenPageVariant,
  mdiCalendar,
  mdiCamera,
  mdiChartBar,
  mdiCheck,
  mdiCheckCircle,
  mdiChevronDown,
  mdiChevronLeft,
  mdiChevronRight,
  mdiChevronUp,
  mdiClipboardText,
  mdiClockOutline,
  mdiClose,
  mdiCloudOff,
  mdiCog,
  mdiDelete,
  mdiDumbbell,
  mdiEmail,
  mdiFileDocument,
  mdiFileUpload,
  mdiFormatSize,
  mdiHelpCircleOutline,
  mdiHistory,
  mdiImage,
  mdiInformationOutline,
  mdiKeyboard,
  mdiLock,
  mdiLogout,
  mdiMagnify,
  mdiMessageAlertOutline,
  mdiPaperclip,
  mdiPause,
  mdiPencil,
  mdiPlay,
  mdiPlus,
  mdiPlusBox,
  mdiQrcodeScan,
  mdiRefresh,
  mdiRun,
  mdiSchool,
  mdiSend,
  mdiShieldAccountOutline,
  mdiStop,
  mdiTimerOutline,
  mdiVideo,
} from '@mdi/js'
import { REFERENCE_SPORT_GLYPHS } from './checkin/sport-reference-glyphs'
import { html, type Markup, trusted } from './markup'

const PATHS: Record<string, string> = {
  'account-circle': mdiAccountCircle,
  add: mdiPlus,
  'add-box': mdiPlusBox,
  'arrow-back': mdiArrowLeft,
  assignment: mdiClipboardText,
  'attach-file': mdiPaperclip,
  'bar-chart': mdiChartBar,
  'camera-alt': mdiCamera,
  check: mdiCheck,
  'check-circle': mdiCheckCircle,
  'chevron-left': mdiChevronLeft,
  'chevron-right': mdiChevronRight,
  close: mdiClose,
  'cloud-off': mdiCloudOff,
  delete: mdiDelete,
  description: mdiFileDocument,
  'directions-run': mdiRun,
  edit: mdiPencil,
  email: mdiEmail,
  error: mdiAlertCircle,
  'error-outline': mdiAlertCircleOutline,
  event: mdiCalendar,
  'expand-less': mdiChevronUp,
  'expand-more': mdiChevronDown,
  feedback: mdiMessageAlertOutline,
  'fitness-center': mdiDumbbell,
  'help-outline': mdiHelpCircleOutline,
  history: mdiHistory,
  'info-outline': mdiInformationOutline,
  keyboard: mdiKeyboard,
  lock: mdiLock,
  logout: mdiLogout,
  'menu-book': mdiBookOpenPageVariant,
  notifications: mdiBell,
  pause: mdiPause,
  person: mdiAccount,
  'person-outline': mdiAccountOutline,
  photo: mdiImage,
  'play-arrow': mdiPlay,
  policy: mdiShieldAccountOutline,
  'qr-code-scanner': mdiQrcodeScan,
  refresh: mdiRefresh,
  schedule: mdiClockOutline,
  school: mdiSchool,
  search: mdiMagnify,
  send: mdiSend,
  settings: mdiCog,
  stop: mdiStop,
  'text-fields': mdiFormatSize,
  timer: mdiTimerOutline,
  'upload-file': mdiFileUpload,
  videocam: mdiVideo,
  warning: mdiAlert,
}

const SPORT_GLYPHS: Record<string, string> = {
  'sport-other':
    '<circle cx="12" cy="4.8" r="1.8"/><path d="M12 8.2v6M5.5 6.5 12 9.2l6.5-2.7M12 14.2 8.4 20.5M12 14.2l3.6 6.3"/>',
}

/** Which circle of a figure is its head, where it isn't the first. */
const HEADS: Record<string, number> = {
  'sport-basketball': 0,
  'sport-football': 0,
  'sport-table-tennis': 0,
  'sport-dragon_lion_dance': 2,
  'sport-cycling': 3,
}

/** The icon as inline SVG, or nothing for a name without a drawing. */
export function icon(name: string, size = 24, cls = ''): Markup | '' {
  const frame = html`class="icon${cls && ` ${cls}`}" width="${size}" height="${size}" viewBox="0 0 24 24"`
  const glyph = entry(REFERENCE_SPORT_GLYPHS, name) ?? entry(SPORT_GLYPHS, name)
  if (glyph) {
    return html`<svg ${frame} data-line-sport="${name}" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${trusted(markHead(glyph, HEADS[name] ?? 1))}</svg>`
  }
  const path = entry(PATHS, name)
  return path ? html`<svg ${frame} fill="currentColor" aria-hidden="true"><path d="${path}"/></svg>` : ''
}

const entry = (table: Readonly<Record<string, string>>, name: string) =>
  Object.hasOwn(table, name) ? table[name] : undefined

function markHead(glyph: string, position: number) {
  let count = 0
  return glyph.replace(/<circle /g, (circle) => (++count === position ? `${circle}data-line-head ` : circle))
}
