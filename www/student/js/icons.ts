/*
 * Turns icon names into inline SVG. A name is looked up first among the line figures of sports and
 * then among the Material Design paths, and both kinds get the same outer attributes from one
 * helper. The sport figures are shared state of the module, filled in place at run time, so one
 * name can give nothing at first and a drawing later. Tabs choose between a filled path and the
 * ordinary outlined lookup.
 */
import {
  mdiAccountCircle,
  mdiAccountCircleOutline,
  mdiAccountOutline,
  mdiAlertCircle,
  mdiAlertCircleOutline,
  mdiAlertOutline,
  mdiArrowLeft,
  mdiBellOutline,
  mdiBookOpen,
  mdiBookOpenOutline,
  mdiCalendarOutline,
  mdiCameraOutline,
  mdiChartBox,
  mdiChartBoxOutline,
  mdiCheck,
  mdiCheckCircleOutline,
  mdiChevronDown,
  mdiChevronLeft,
  mdiChevronRight,
  mdiChevronUp,
  mdiClipboardTextOutline,
  mdiClockOutline,
  mdiClose,
  mdiCloudOffOutline,
  mdiCogOutline,
  mdiDeleteOutline,
  mdiDumbbell,
  mdiEmailOutline,
  mdiFileDocumentOutline,
  mdiFileUploadOutline,
  mdiFormatSize,
  mdiHelpCircleOutline,
  mdiHistory,
  mdiImageOutline,
  mdiInformationOutline,
  mdiKeyboardOutline,
  mdiLockOutline,
  mdiLogout,
  mdiMagnify,
  mdiMessageAlertOutline,
  mdiPaperclip,
  mdiPause,
  mdiPencilOutline,
  mdiPlay,
  mdiPlus,
  mdiPlusBox,
  mdiPlusBoxOutline,
  mdiQrcodeScan,
  mdiRefresh,
  mdiRun,
  mdiSchoolOutline,
  mdiSendOutline,
  mdiShieldAccountOutline,
  mdiStop,
  mdiTimerOutline,
  mdiVideoOutline,
} from '@mdi/js'
import { html, type Markup, trusted } from './markup'

/** Filled means on: the tab where the student is. */
const ON = {
  'account-circle': mdiAccountCircle,
  'add-box': mdiPlusBox,
  'bar-chart': mdiChartBox,
  'menu-book': mdiBookOpen,
}

/**
 * Outlined shapes where a filled twin exists: the four names in ON stand here too, because tabIcon
 * falls back to this table for a tab that is off. Two names may share a drawing, as person and
 * person-outline do.
 */
const PATHS: Record<string, string> = {
  'account-circle': mdiAccountCircleOutline,
  add: mdiPlus,
  'add-box': mdiPlusBoxOutline,
  'arrow-back': mdiArrowLeft,
  assignment: mdiClipboardTextOutline,
  'attach-file': mdiPaperclip,
  'bar-chart': mdiChartBoxOutline,
  'camera-alt': mdiCameraOutline,
  check: mdiCheck,
  'check-circle': mdiCheckCircleOutline,
  'chevron-left': mdiChevronLeft,
  'chevron-right': mdiChevronRight,
  close: mdiClose,
  'cloud-off': mdiCloudOffOutline,
  delete: mdiDeleteOutline,
  description: mdiFileDocumentOutline,
  'directions-run': mdiRun,
  edit: mdiPencilOutline,
  email: mdiEmailOutline,
  error: mdiAlertCircle,
  'error-outline': mdiAlertCircleOutline,
  event: mdiCalendarOutline,
  'expand-less': mdiChevronUp,
  'expand-more': mdiChevronDown,
  feedback: mdiMessageAlertOutline,
  'fitness-center': mdiDumbbell,
  'help-outline': mdiHelpCircleOutline,
  history: mdiHistory,
  'info-outline': mdiInformationOutline,
  keyboard: mdiKeyboardOutline,
  lock: mdiLockOutline,
  logout: mdiLogout,
  'menu-book': mdiBookOpenOutline,
  notifications: mdiBellOutline,
  pause: mdiPause,
  person: mdiAccountOutline,
  'person-outline': mdiAccountOutline,
  photo: mdiImageOutline,
  'play-arrow': mdiPlay,
  policy: mdiShieldAccountOutline,
  'qr-code-scanner': mdiQrcodeScan,
  refresh: mdiRefresh,
  schedule: mdiClockOutline,
  school: mdiSchoolOutline,
  search: mdiMagnify,
  send: mdiSendOutline,
  settings: mdiCogOutline,
  stop: mdiStop,
  'text-fields': mdiFormatSize,
  timer: mdiTimerOutline,
  'upload-file': mdiFileUploadOutline,
  videocam: mdiVideoOutline,
  warning: mdiAlertOutline,
}

/**
 * Starts with one figure and grows through addSportGlyphs, which writes into this very object.
 * Until then another sport's name gives an empty string, unless PATHS knows it.
 */
const SPORT_GLYPHS: Record<string, string> = {
  'sport-other':
    '<circle cx="12" cy="4.8" r="1.8"/><path d="M12 8.2v6M5.5 6.5 12 9.2l6.5-2.7M12 14.2 8.4 20.5M12 14.2l3.6 6.3"/>',
}

/** Whoever shows a sport brings the drawings along: they are no part of the first view. */
export const addSportGlyphs = (glyphs: Readonly<Record<string, string>>) =>
  Object.assign(SPORT_GLYPHS, glyphs)

/** Which circle of a figure is its head, where it isn't the first. */
const HEADS: Record<string, number> = {
  'sport-basketball': 0,
  'sport-football': 0,
  'sport-table-tennis': 0,
  'sport-dragon_lion_dance': 2,
  'sport-cycling': 3,
}

/**
 * The space belongs to the extra class: no class gives "icon", while "big" gives "icon big". The
 * viewBox stays at 24 whatever the size, so drawings scale instead of being cut.
 */
const frame = (size: number, cls: string) =>
  html`class="icon${cls && ` ${cls}`}" width="${size}" height="${size}" viewBox="0 0 24 24"`

const drawing = (path: string, size: number, cls = '') =>
  html`<svg ${frame(size, cls)} fill="currentColor" aria-hidden="true"><path d="${path}"/></svg>`

/** The icon as inline SVG, or nothing for a name without a drawing. */
export function icon(name: string, size = 24, cls = ''): Markup | '' {
  // Sports come first, so a glyph added under a name that PATHS also has replaces that icon.
  const glyph = entry(SPORT_GLYPHS, name)
  if (glyph) {
    // Sport figures are lines, hence a stroke and no fill, unlike the paths below. The ?? matters:
    // a 0 in HEADS must stay 0 and mark no head, where || would turn it into 1.
    return html`<svg ${frame(size, cls)} data-line-sport="${name}" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${trusted(markHead(glyph, HEADS[name] ?? 1))}</svg>`
  }
  const path = entry(PATHS, name)
  return path ? drawing(path, size, cls) : ''
}

/** A tab's icon, outlined while the student is elsewhere. */
export const tabIcon = (name: keyof typeof ON, isOn: boolean) => (isOn ? drawing(ON[name], 24) : icon(name))

/**
 * Looks at own keys only, so a name like "constructor" finds nothing instead of an inherited
 * function. Being a const below its users, it exists only once the module has finished loading;
 * icon can't be called before that.
 */
const entry = (table: Readonly<Record<string, string>>, name: string) =>
  Object.hasOwn(table, name) ? table[name] : undefined

/**
 * Counts circles from 1 and adds data-line-head to the one at the position. For sport-other,
 * position 1 gives <circle data-line-head cx="12" and so on; position 3 passes two circles
 * unchanged, and 0 is never reached.
 */
function markHead(glyph: string, position: number) {
  let count = 0
  return glyph.replace(/<circle /g, (circle) => (++count === position ? `${circle}data-line-head ` : circle))
}
