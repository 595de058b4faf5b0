/*
 * Supplies the wording, sample evidence and extra markup that turn the check-in into a visible
 * simulation. Some functions return markup for others to place, such as the dialog and the
 * evidence preview. The decorating function works the other way: it takes a screen that is already
 * rendered, looks for known anchors in it and inserts its parts there. What it inserts depends on
 * the workspace records, the check-in state and the phase of the session. The buttons and file
 * inputs carry only action names, so no click is handled here.
 */
import type { ExerciseRecordView, RecordProof } from './api'
import type { CheckinHost } from './checkin/checkin-host'
import { checkinState } from './checkin/checkin-state'
import { recordSportName } from './checkin/record-texts'
import { type ExerciseSessionMirror, isLive, isRunning } from './checkin/session'
import { tx } from './i18n'
import { icon } from './icons'
import { html, type Markup } from './markup'
import { data } from './shell/attributes'
import type { SportsDialogSpec } from './shell/contract'

// What the simulation says and shows besides the check-in itself

export const SAMPLE_PHOTO = '/student/quelmaris-demo-campus.jpg'
/**
 * The draft with this id is the campus example; `proofPicker` looks for it to tell whether the
 * example has been added.
 */
export const SAMPLE_DRAFT_ID = 'quelmaris-example'

/** Nothing here is submitted, reviewed or credited. */
export const simulationWording = new Map([
  ['到点自动结束', ['到点自动结束', 'Automatically ends after']],
  ['预计计入', ['模拟预计时长', 'Simulated duration']],
  [
    '现场拍摄的凭证保存在本机，确认提交后才上传。结束运动后仍可补拍。',
    [
      '现场拍摄的凭证保存在本机，确认后保存为本机模拟记录。结束运动后仍可补拍。',
      'Proof stays in this browser and is saved as a local simulated record.',
    ],
  ],
  [
    '记录已提交，审核状态与计入时长请查看打卡记录。',
    [
      '已生成本机模拟记录，不送交审核、不计入真实学时。',
      'Local simulated record saved. It is not submitted for review and earns no real sports hours.',
    ],
  ],
  ['提交成功', ['模拟提交完成', 'Simulation saved']],
  ['提交打卡', ['保存模拟记录', 'Submit check-in']],
  ['现场照片', ['运动照片', 'On-site photo']],
  ['审核阶段暂不可用', ['模拟 · 未送审', 'Review stage unavailable']],
] satisfies [string, [string, string]][])

export const simulationNotice = () =>
  tx(
    '前端模拟 · 运动与凭证仅保存在本机，不计入真实学时。',
    'Simulation · Workouts and evidence stay in this browser and do not count toward real sports hours.',
  )

/**
 * Each call builds a new object, so a caller can change its copy without touching another. The
 * duration is null because the example is a picture.
 */
export const sampleEvidence = (): RecordProof & { name: string; source: string } => ({
  name: '校园运动示例.jpg',
  fileName: '校园运动示例.jpg',
  type: 'image',
  durationSeconds: null,
  source: SAMPLE_PHOTO,
})

/** Only what this browser itself holds is shown; no address of a record leads out of the page. */
export function safePreviewHtml(source: string, type: string) {
  // Prefixes are enough for blob and data addresses, but the sample photo has to match exactly:
  // the same path with `?x` behind it is refused. A data address has to name an image or a video,
  // so `data:text/html,` is refused whatever `type` says.
  const isLocal = /^(?:blob:|data:(?:image|video)\/)/.test(source) || source === SAMPLE_PHOTO
  if (!isLocal) {
    return html`<p>${tx('该凭证没有可用的本机预览。', 'No local preview is available for this evidence.')}</p>`
  }
  // Only the exact type 'video' gives a player. Anything else that passed the check above is shown
  // as an image, so the type can't make a refused source visible.
  return type === 'video'
    ? html`<video class="demo-media" src="${source}" controls playsinline></video>`
    : html`<img class="demo-media" src="${source}" alt="${tx('运动凭证预览', 'Workout evidence preview')}">`
}

/**
 * Builds the whole dialog as markup. In each button the action is spread after `args`, so an
 * argument that is also called `action` can't replace it.
 */
export function dialogHtml({ title, body, contentHtml, buttons, motion, motionId }: SportsDialogSpec) {
  // A dialog without buttons of its own still gets one that closes it, so the row of actions is
  // not left empty.
  const offered = buttons.length > 0 ? buttons : [{ label: tx('关闭', 'Close'), action: 'dialog.close' }]
  // A falsy `motion` is passed on as it is, while a set `motion` without an id still gives a
  // string, which keeps the two cases apart.
  const marks = data({ checkinEndDialog: motion && (motionId ?? '') })
  return html`<div class="dialog-scrim" ${marks}>
    <div class="dialog" role="dialog" aria-modal="true" aria-labelledby="dialog-title">
      <h2 id="dialog-title">${title || tx('提示', 'Notice')}</h2>
      ${body && html`<p>${body}</p>`}
      ${contentHtml}
      <div class="actions">${offered.map(
        ({ label, action, args, kind }: SportsDialogSpec['buttons'][number], index) =>
          html`<button type="button" class="${buttonClass(kind, index === offered.length - 1)}" ${data({ ...args, action })}>${label}</button>`,
      )}</div>
    </div>
  </div>`
}

/**
 * A kind that is given decides the look; position counts only without one. Two buttons without a
 * kind become tonal and primary. With a danger button last, a plain button before it stays tonal,
 * so the dialog has no primary button.
 */
function buttonClass(kind: SportsDialogSpec['buttons'][number]['kind'], isLast: boolean) {
  if (kind === 'danger') return 'danger-btn'
  return (kind ? kind === 'primary' : isLast) ? 'primary-btn' : 'tonal-btn'
}

/** Adds what only the simulation has to the screen below `root`. */
export function decorateQuelmarisCheckin(
  root: ParentNode,
  app: CheckinHost,
  session: ExerciseSessionMirror | null,
) {
  // Looks only below `root` and gives null when the current screen has no such element.
  const find = (selector: string) => root.querySelector<HTMLElement>(selector)
  const { records } = app.state.workspace
  // A missing anchor means nothing is inserted, so the calls below needn't know which screen is
  // open. Nothing checks for an earlier insertion: a second call on the same elements would add
  // the parts twice, so the screen has to be freshly rendered.
  const place = (element: Element | null, position: InsertPosition, content: Markup) =>
    element?.insertAdjacentHTML(position, String(content))

  place(find('[data-checkin-page="records"] > header'), 'afterend', recordIntro(records.length))
  // The selected id may match no record. The detail page is then left as it was rendered.
  const opened = records.find(({ id }) => id === checkinState(app).selectedRecordId)
  const hero = find('[data-checkin-page="record-detail"] .record-hero')
  if (opened && hero) decorateRecord(hero, opened)

  // The picker depends on a live session, whereas the demo button and the folded evidence below
  // need a running one. The two checks are separate, so one can hold without the other.
  if (isLive(session)) place(find('.evidence'), 'afterbegin', proofPicker(app))
  if (isRunning(session)) {
    place(find('.timer-panel'), 'beforeend', advanceButton())
    if (document.body.classList.contains('ql-embedded')) discloseEvidence(find('.evidence'), app)
  }
  if (session?.phase === 'finished') place(find('.checkin-finished > h1'), 'afterend', steps())

  // Gives each row a spoken name made of sport, date and the hint to open it. A row whose id
  // matches no record keeps the name it has, and a record without a business date is named by its
  // time of submission.
  for (const row of root.querySelectorAll<HTMLElement>('.record-row')) {
    const record = records.find(({ id }) => id === row.dataset.recordId)
    if (!record) continue
    const name = `${recordSportName(record)}，${record.businessDate || record.submittedAt}`
    row.setAttribute('aria-label', `${name} ${tx('查看详情', 'View details')}`)
  }
}

const recordIntro = (count: number) => html`<section class="ql-record-intro">
  <p class="ql-eyebrow">MY MOVEMENT</p>
  <h2>${tx('把坚持，留在日常里。', 'Keep moving, every day.')}</h2>
  <p>${tx(`${count} 条模拟记录 · 点击查看运动与凭证`, `${count} simulated records · View workouts and evidence`)}</p>
</section>`

/**
 * Relies on the caller's selector: `hero` was found inside a `data-checkin-page` element, so
 * `closest` can't come back empty.
 */
function decorateRecord(hero: HTMLElement, { actualDurationSeconds: seconds, hours }: ExerciseRecordView) {
  hero.closest('[data-checkin-page]')!.classList.add('ql-record-detail')
  const label = tx('运动档案 · 模拟数据', 'Workout record · Simulated data')
  hero.insertAdjacentHTML('afterbegin', String(html`<p class="ql-eyebrow">${label}</p>`))
  // Without a usable duration only the heading is added, and the rendered credit stays. The null
  // check looks redundant beside `isFinite`, but it is what narrows the type for the division
  // below.
  if (seconds === null || !Number.isFinite(seconds)) return
  // Zero is a finite number and reads "0 hours"; only a value that isn't a finite number reads
  // "Not credited".
  const credited = Number.isFinite(hours)
    ? tx(`${hours} 小时`, `${hours} hours`)
    : tx('未计入', 'Not credited')
  // Puts the workout time where the credit was, in whole minutes rounded down: 1859 seconds give
  // 30. The credited hours that lose their place here are added again at the end of the hero.
  hero.querySelector('.credit')!.innerHTML = String(
    html`<span class="num">${Math.floor(seconds / 60)}</span> <span><b>${tx('分钟', 'min')}</b>${tx('运动时长', 'Workout duration')}</span>`,
  )
  hero.insertAdjacentHTML(
    'beforeend',
    String(
      html`<p class="ql-detail-credit">${tx('模拟计入学时：', 'Simulated credited hours: ')}${credited}</p>`,
    ),
  )
}

function proofPicker(app: CheckinHost) {
  const { drafts, finish } = checkinState(app)
  // While the finish is being submitted, both file inputs and the example button are disabled, so
  // the evidence can't be changed from here in the meantime.
  const disabled = finish.submitting && html` disabled`
  const hasSample = drafts.some(({ id }) => id === SAMPLE_DRAFT_ID)
  // Builds one card for a kind of file. The input lies inside its label, so a click anywhere on
  // the card opens the file chooser even though the input itself has the `sr-only` class.
  const option = (
    drawing: string,
    [name, caption, label]: [string, string, string],
    accept: string,
    change: string,
  ) => html`<label class="ql-option">${icon(drawing, 24)}<b>${name}</b><small>${caption}</small>
    <input type="file" class="sr-only" accept="${accept}" aria-label="${label}" ${data({ change })}${disabled}>
  </label>`
  return html`<section class="ql-proof-picker" aria-label="${tx('添加运动凭证', 'Add workout evidence')}">
    <header><h2 class="title-medium">${tx('留下运动的瞬间', 'Capture your workout')}</h2><small>${tx('仅保存在此浏览器', 'Stored in this browser only')}</small></header>
    <div class="ql-options">
      ${option(
        'photo',
        [tx('照片凭证', 'Photo evidence'), 'JPG / PNG / WebP', tx('选择本机照片', 'Choose a photo')],
        'image/jpeg,image/png,image/webp',
        'checkin.nativePhoto',
      )}
      ${option(
        'videocam',
        [
          tx('视频凭证', 'Video evidence'),
          tx('MP4 / WebM · 最长 10 秒', 'MP4 / WebM · Up to 10 seconds'),
          tx('选择本机视频', 'Choose a video'),
        ],
        'video/mp4,video/webm',
        'checkin.nativeVideo',
      )}
    </div>
    <button type="button" class="text-btn wide ql-example" ${data({ action: 'demo.proof' })}${disabled}>${
      hasSample
        ? tx('示例凭证已添加', 'Example evidence added')
        : tx('使用校园示例凭证', 'Use campus example evidence')
    }</button>
  </section>`
}

/**
 * Only names the action; the session isn't changed here.
 */
const advanceButton = () =>
  html`<button type="button" class="text-btn ql-example ql-advance" ${data({ action: 'demo.advance' })}>${tx(
    '演示快进 · 增加 30 分钟',
    'Demo: add 30 minutes',
  )}</button>`

/** In a small frame the exercise itself comes first. */
function discloseEvidence(section: HTMLElement | null, app: CheckinHost) {
  if (!section) return
  // The details element is built anew on each call, so whether it starts open has to come from the
  // check-in state and not from an earlier element.
  const { drafts, quelmarisEvidenceOpen: isOpen } = checkinState(app)
  // Stays false without drafts, so the summary then shows no count; two drafts add " · 2
  // selected".
  const count = drafts.length > 0 && tx(` · ${drafts.length} 项已选`, ` · ${drafts.length} selected`)
  section.insertAdjacentHTML(
    'beforebegin',
    String(
      html`<details class="disclosure checkin-disclosure ql-active-evidence"${isOpen && ' open'}><summary>${tx('添加运动凭证', 'Add workout evidence')}${count}</summary></details>`,
    ),
  )
  // The details element was just inserted before the section, so it is now the previous sibling.
  // `append` moves the section into it instead of copying it, which keeps its nodes, the picker
  // included. Nothing may be inserted between these two steps.
  section.previousElementSibling!.append(section)
}

function steps() {
  const names = [
    tx('核对运动', 'Review workout'),
    tx('添加凭证', 'Add evidence'),
    tx('填写说明', 'Add description'),
  ]
  // The zero is fixed text in front of the number, giving 01 to 03. A list of ten or more steps
  // would need real padding.
  return html`<ol class="ql-proof-steps" aria-label="${tx('完成记录步骤', 'Complete workout record')}">${names.map(
    (name, index) => html`<li><b>0${index + 1}</b> ${name}</li>`,
  )}</ol>`
}
