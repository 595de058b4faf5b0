/*
 * Measures a check-in page before it is drawn anew and, after the drawing, puts back what the
 * student had opened, scrolled or focused. The caller takes a snapshot with captureCheckinLayout,
 * lets the page change and hands the same snapshot to restoreCheckinLayout. Disclosures go through
 * a map owned by the caller, so they last over several pages; everything else reaches back one
 * drawing only. Restoring ends by passing the snapshot on to the motion loader, which compares it
 * with the new page.
 */
import type { CheckinHost } from '../checkin-host'
import { connectCheckinMotion, holdCheckinMotion } from './checkin-motion-loader'
import { connectSlideEnd, rewindSlideEnd } from './checkin-slide-end'

const all = (root: ParentNode, selector: string) => [...root.querySelectorAll<HTMLElement>(selector)]
const one = (root: ParentNode, selector: string) => root.querySelector<HTMLElement>(selector)

/** By this name something is found again on the next page. */
export function motionKey({ dataset, classList }: HTMLElement) {
  const { checkinMotion, draftId, checkinRecord } = dataset
  // An explicit mark wins over the ids, so a record that carries data-checkin-motion is found
  // under that name and not under record:.
  if (checkinMotion) return checkinMotion
  // The prefix keeps drafts and records with equal ids apart: draft 7 is proof:7, record 7 is
  // record:7. A draft id on anything but a proof card gives no key.
  if (draftId && classList.contains('proof-card')) return `proof:${draftId}`
  return checkinRecord ? `record:${checkinRecord}` : null
}

export const pageRoot = (viewport: ParentNode) => one(viewport, '[data-checkin-page]')

const opacityOf = (element: Element) => Number(getComputedStyle(element).opacity)
/**
 * An empty data-motion-value still counts; only a missing one falls back to the text.
 */
const textOf = (element: HTMLElement) => element.dataset.motionValue ?? element.textContent ?? ''

/**
 * Where everything on the check-in page stood before a render. The page is patched: a `node` in here may go on
 * living in the new page, so whatever is needed of the old one is kept as a value.
 */
export type CheckinLayoutSnapshot = NonNullable<ReturnType<typeof capture>>

export function captureCheckinLayout(viewport: HTMLElement | null) {
  // Measuring comes before holding, so that rects and opacities are those of a motion under way
  // and the next one can go on from there.
  const layout = capture(viewport)
  if (viewport) holdCheckinMotion(viewport)
  return layout
}

function capture(viewport: HTMLElement | null) {
  const root = viewport && pageRoot(viewport)
  // Without a check-in page there is no snapshot, and restoring then treats the next page as a
  // first drawing.
  if (!root) return null
  const {
    checkinPage: page,
    checkinPhase: phase,
    checkinOwner: owner,
    checkinSession: session,
  } = root.dataset
  const sheet = one(viewport, '[data-sport-sheet]')
  return {
    page,
    phase,
    owner,
    session,
    scrollTop: root.closest('[data-scroll-key]')?.scrollTop ?? 0,
    ...captureMarks(root),
    ...captureOpenParts(root),
    ...captureQueue(root),
    endDialog: captureEndDialog(viewport),
    endSlide: captureEndSlide(root),
    preview: capturePreview(viewport),
    sheet,
    sheetRect: sheet?.getBoundingClientRect() ?? null,
    sheetHeight: sheet?.offsetHeight ?? 0,
    cameraState: one(viewport, '[data-camera-state]')?.dataset.cameraState,
    nav: one(viewport, '.bottom-nav') !== null,
    activeControl: captureActiveControl(viewport),
  }
}

function captureMarks(root: HTMLElement) {
  // Each part of the selector answers to one branch of motionKey, so a key is there as long as the
  // attribute isn't empty.
  const moving = all(root, '[data-checkin-motion], .proof-card[data-draft-id], [data-checkin-record]')
  const chosen = all(root, '.category-btn.selected, .sport-btn.selected')
  // Both arguments name the same attribute, once as written in the markup and once as dataset
  // spells it; they have to be changed together.
  const byMark = (mark: string, name: string) =>
    new Map(all(root, `[${mark}]`).map((element) => [element.dataset[name]!, textOf(element)]))
  return {
    rects: new Map(moving.map((element) => [motionKey(element)!, captureMoving(element)])),
    numbers: byMark('data-checkin-number', 'checkinNumber'),
    statuses: byMark('data-record-status', 'recordStatus'),
    proofs: new Set(all(root, '.proof-card[data-draft-id]').map(({ dataset }) => dataset.draftId!)),
    selections: new Map(
      chosen.map((button) => [
        button.dataset.action!,
        { value: button.dataset.value, rect: button.getBoundingClientRect() },
      ]),
    ),
    sport: one(root, '[data-checkin-sport-key]')?.dataset.checkinSportKey,
    category: one(root, '[data-category]')?.dataset.category,
    ready: one(root, '[data-ready]')?.dataset.ready,
    reached: one(root, '[data-reached]')?.dataset.reached,
    controlPaths: all(root, '[data-checkin-control-icon] path').map((path) => path.getAttribute('d')!),
  }
}

function captureMoving(node: HTMLElement) {
  const isItem = node.classList.contains('proof-card') || node.dataset.checkinRecord !== undefined
  const thumbnail = isItem ? one(node, '.proof-queue-thumbnail, .proof-card-media') : null
  return {
    node,
    rect: node.getBoundingClientRect(),
    text: textOf(node),
    opacity: opacityOf(node),
    thumbnail: thumbnail?.getBoundingClientRect() ?? null,
  }
}

function captureOpenParts(root: HTMLElement) {
  const disclosures: Record<string, boolean> = {}
  const disclosureFrames = new Map<string, { height: number; opening: boolean; opacity: number }>()
  for (const element of all(root, '[data-checkin-disclosure]')) {
    const { checkinDisclosure: name, disclosureTarget: target } = element.dataset
    // A disclosure with a target is still on its way, so the target decides: any target but "open"
    // is kept as closed, even while the element's open property is true.
    disclosures[name!] = target ? target === 'open' : (element as HTMLDetailsElement).open
    // Only what is on its way needs a frame with height and opacity to continue from.
    if (!target) continue
    const content = one(element, ':scope > div')
    disclosureFrames.set(name!, {
      height: element.getBoundingClientRect().height,
      opening: target === 'open',
      opacity: content ? opacityOf(content) : 1,
    })
  }
  const collapses = new Map(
    all(root, '[data-checkin-collapse]').map((element) => [
      element.dataset.checkinCollapse!,
      { height: element.getBoundingClientRect().height, opacity: opacityOf(element) },
    ]),
  )
  const scroll = new Map(
    all(root, '[data-checkin-scroll]').map((element) => [
      element.dataset.checkinScroll!,
      { left: element.scrollLeft, top: element.scrollTop },
    ]),
  )
  return { disclosures, disclosureFrames, collapses, scroll }
}

function captureQueue(root: HTMLElement) {
  const rows = all(root, '.proof-queue-item')
  // Ghost rows are kept out of the queue, so that its ids and heights describe real rows only.
  const isGhost = ({ dataset }: HTMLElement) => dataset.motionGhost !== undefined
  const heightOf = (node: HTMLElement) => node.getBoundingClientRect().height
  return {
    queue: rows
      .filter((node) => !isGhost(node))
      .map((node) => ({ id: node.dataset.queueId!, node, height: heightOf(node) })),
    queueGhosts: rows.filter(isGhost).map((node) => ({
      node,
      height: heightOf(node),
      index: [...node.parentElement!.children].indexOf(node),
      opacity: opacityOf(node),
      padding: getComputedStyle(node).paddingTop,
    })),
  }
}

export function captureEndDialog(viewport: ParentNode) {
  const node = one(viewport, '[data-checkin-end-dialog]')
  const panel = node && one(node, '.dialog')
  if (!node || !panel) return null
  const { transform, opacity } = getComputedStyle(panel)
  // The computed transform may be halfway through a motion. For matrix(0.96, 0, 0, 0.96, 0, 12)
  // this gives a scale of 0.96 and a y of 12.
  const matrix = new DOMMatrixReadOnly(transform === 'none' ? '' : transform)
  const focused = node.contains(document.activeElement) ? (document.activeElement as HTMLElement) : null
  return {
    node,
    key: node.dataset.checkinEndDialog!,
    opacity: opacityOf(node),
    panelOpacity: Number(opacity),
    y: matrix.m42,
    scale: matrix.m11,
    slideComplete: one(viewport, '[data-slide-phase="confirming"]') !== null,
    focusedAction: focused?.dataset.action ?? null,
  }
}

function captureEndSlide(root: HTMLElement) {
  const node = one(root, ':is([data-slide-phase="pending"], [data-slide-phase="confirming"])')
  return node && { node, rect: node.getBoundingClientRect() }
}

function capturePreview(viewport: HTMLElement) {
  const node = one(viewport, '[data-preview-draft]')
  const image = node && one(node, 'img.proof-preview-media')
  return node && { id: node.dataset.previewDraft!, node, image, rect: image?.getBoundingClientRect() ?? null }
}

function captureActiveControl(viewport: HTMLElement) {
  const { activeElement } = document
  if (!(activeElement instanceof HTMLElement) || !viewport.contains(activeElement)) return null
  // The control is kept by action and value, not as a node, because the node may be gone after the
  // drawing.
  const { action, value } = activeElement.dataset
  return action ? { action, value } : null
}

/** A session has no id of its own before it starts. */
export function sameCheckinSession(previous: CheckinLayoutSnapshot | null, root: HTMLElement) {
  const { checkinOwner, checkinSession, checkinPage } = root.dataset
  if (!previous || previous.owner !== checkinOwner) return false
  // Going from preparation without an id to running with s1 is the same session. From running s1
  // to finished s2 is not.
  return previous.session === checkinSession || (previous.page === 'preparation' && checkinPage === 'running')
}

/**
 * The shell's patch keeps what stays on the page. This adds what outlives the change to another page of the
 * check-in, and connects the control that ends an exercise and the motion.
 */
export function restoreCheckinLayout(
  viewport: HTMLElement,
  previous: CheckinLayoutSnapshot | null,
  disclosures: Map<string, Record<string, boolean>>,
  app: CheckinHost,
) {
  connectSlideEnd(viewport, app)
  const root = pageRoot(viewport)
  // Filed before openAsLeft reads the map, and on every drawing, so the entry of a page holds its
  // latest state and replaces the older one.
  if (previous) disclosures.set(pageKey(previous), previous.disclosures)
  if (root) {
    const isSame = sameCheckinSession(previous, root)
    // On the same page of the same session the patch has kept disclosures, scroll and focus, so
    // none of them is touched here.
    if (previous && isSame && previous.page === root.dataset.checkinPage) {
      // The dialog was there before and no scrim is left now, yet the page is the same: the
      // exercise goes on, and a slide that had reached confirming has to go back.
      const isAnswered = previous.endDialog && !one(viewport, '.dialog-scrim')
      if (isAnswered && previous.endDialog?.slideComplete) rewindSlideEnd(viewport)
    } else {
      // This also runs without a snapshot, so a first drawing opens whatever the map already knows
      // of the page.
      openAsLeft(root, disclosures)
      if (previous && isSame) scrollAsLeft(root, previous)
      // The session doesn't matter here, only the student. Coming from home, scroll and focus are
      // left alone.
      if (previous && previous.owner === root.dataset.checkinOwner && previous.page !== 'home') {
        beginAtTop(viewport, root)
      }
    }
    // Has to follow beginAtTop, which would set the restored position of the list back to 0.
    restoreRecordList(root, app)
  }
  // Not awaited: the layout is complete by now, and motion joins when its code has loaded. A
  // viewport without a check-in page is passed on too, so that its motion can be disconnected.
  void connectCheckinMotion(viewport, previous, app)
}

const pageKey = ({
  owner = '',
  session = '',
  page = '',
}: {
  owner?: string
  session?: string
  page?: string
}) => [owner, session, page].join(':')

function openAsLeft(root: HTMLElement, memory: Map<string, Record<string, boolean>>) {
  const { checkinOwner: owner, checkinSession: session, checkinPage: page } = root.dataset
  const left = memory.get(pageKey({ owner, session, page })) ?? {}
  for (const element of all(root, '[data-checkin-disclosure]')) {
    const wasOpen = left[element.dataset.checkinDisclosure!]
    // An unknown name keeps what the markup says, whereas a remembered false closes a disclosure
    // that was drawn open.
    if (wasOpen !== undefined) (element as HTMLDetailsElement).open = wasOpen
  }
}

function scrollAsLeft(root: HTMLElement, { scroll }: CheckinLayoutSnapshot) {
  for (const element of all(root, '[data-checkin-scroll]')) {
    // An area that wasn't on the page before starts at 0, 0.
    const { left = 0, top = 0 } = scroll.get(element.dataset.checkinScroll!) ?? {}
    Object.assign(element, { scrollLeft: left, scrollTop: top })
  }
}

/** To the shell this is still the same screen: whoever walks by keyboard or listens starts at the new title. */
function beginAtTop(viewport: HTMLElement, root: HTMLElement) {
  const scroller = root.closest('[data-scroll-key]')
  if (scroller) scroller.scrollTop = 0
  const { activeElement } = document
  // With nothing focused, contains(null) is false, so matches is never called on null. A disabled
  // control counts as lost because it no longer answers the keyboard.
  const isLost = !viewport.contains(activeElement) || activeElement!.matches(':disabled')
  // Nothing inside an inert part can take the focus, so the title is left alone there.
  const title = isLost && !root.closest('[inert]') && one(root, 'h1')
  if (!title) return
  // A heading takes focus from a script only with a tabindex; -1 allows that without making it a
  // stop for the Tab key.
  title.tabIndex = -1
  title.focus({ preventScroll: true })
}

function restoreRecordList(root: HTMLElement, { ui }: CheckinHost) {
  const scroller = root.closest('[data-scroll-key]')
  if (root.dataset.checkinPage !== 'records' || !scroller || !ui.checkin?.restoreRecordScroll) return
  scroller.scrollTop = ui.checkin.recordListScroll ?? 0
  // The wish is used up, so later drawings of the list don't pull the student back to the old
  // position.
  ui.checkin.restoreRecordScroll = false
}
