/*
 * Builds the small illustrations that the guide shows above each step's words. A few helpers make
 * the recurring pieces, such as cards, rows and pills, and ARTWORKS puts them together under the
 * keys that the steps name. Each entry is a function, so tx picks the language when a step is
 * drawn and not when the module loads. The pieces are spans and icons without any action, so a
 * drawing that looks like a control does nothing when it is pressed.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { type Content, html } from '../markup'

const artworkIcon = (name: string) => html`<span class="art-icon">${icon(name, 21)}</span>`

/**
 * An empty line short-circuits to an empty string, so no small element is left behind for a title
 * that stands alone.
 */
const titledLine = (iconName: string, title: string, line = '') =>
  html`<span class="art-line">${artworkIcon(iconName)}<span><b>${title}</b>${line && html`<small>${line}</small>`}</span></span>`

/**
 * Takes any number of pieces and sets them in the order given, which lets one card hold several
 * rows or an icon followed by its label.
 */
const card = (...content: Content[]) => html`<span class="art-card">${content}</span>`

/**
 * The tone becomes part of the class name, is-next or is-done, so a new tone needs its own style
 * as well as a place in this type.
 */
const statusArtworkRow = (iconName: string, label: string, tone: 'next' | 'done') =>
  html`<span class="art-status is-${tone}">${icon(iconName, 18)}${label}</span>`

const guideInfoRow = (iconName: string, label: string) =>
  html`<span class="art-check">${icon(iconName, 18)}<span class="ui-grow">${label}</span>${icon('check', 16)}</span>`

const evidencePill = (iconName: string, label: string) =>
  html`<span class="art-pill">${icon(iconName, 16)}${label}</span>`

/** Looks like a code, and says nothing to a camera. */
function courseCodeMark() {
  // The same five numbers serve as rows and as columns, which makes 25 cells.
  const side = [0, 1, 2, 3, 4]
  // Fills the whole border, as 0 and 4 are the indexes that divide by 4, and inside it the cells
  // whose row and column add up to a multiple of 3. Those are (1,2), (2,1) and (3,3), so 19 of the
  // 25 cells are on. The pattern is fixed and carries no data.
  const isFilled = (row: number, column: number) =>
    row % 4 === 0 || column % 4 === 0 || (row + column) % 3 === 0
  // The cells come out row by row in one flat list, with nothing marking the end of a row; the
  // five columns have to come from the style of art-code.
  const cells = side.flatMap((row) =>
    side.map((column) => html`<i${isFilled(row, column) ? html` class="on"` : ''}></i>`),
  )
  return html`<span class="art-code">${cells}</span>`
}

/** Small drawings of what the student is going to see, made of the client's own pieces. */
export const ARTWORKS = {
  // The second card writes out its line by hand because titledLine begins with an icon, and here
  // the code pattern takes that place.
  courseJoin: () => [
    card(
      titledLine(
        'qr-code-scanner',
        tx('课程二维码或邀请码', 'Course QR code or invitation code'),
        tx('由老师提供', 'Provided by your teacher'),
      ),
    ),
    card(
      html`<span class="art-line">${courseCodeMark()}<span><b>${tx('扫码或手动输入', 'Scan or enter it manually')}</b><small>${tx('下一步核对课程信息', 'Next, review course details')}</small></span></span>`,
    ),
    statusArtworkRow('check', tx('两种方式都可加入课程', 'Both options let you join'), 'done'),
  ],

  joinRequest: () => [
    card(
      titledLine(
        'menu-book',
        tx('核对课程信息', 'Review course details'),
        tx('课程、教学班和老师', 'Course, section, and instructor'),
      ),
    ),
    card(
      guideInfoRow('person', tx('确认个人资料', 'Confirm your details')),
      guideInfoRow('assignment', tx('确认身份并加入', 'Confirm identity and join')),
    ),
    statusArtworkRow('check-circle', tx('加入成功后完成邮箱验证', 'Verify email after joining'), 'done'),
  ],

  // The play sign and the status row share one fragment, so they count as a single item of this
  // list.
  startExercise: () => [
    card(
      titledLine(
        'menu-book',
        tx('选择课程和运动项目', 'Choose a course and activity'),
        tx('从首页或“运动”进入', 'Open it from Home or Exercise'),
      ),
    ),
    html`<span class="art-play">${icon('play-arrow', 48)}</span>${statusArtworkRow('timer', tx('开始运动计时', 'Start activity timing'), 'next')}`,
  ],

  // The time of 00:32:18 and the bar at 62% are fixed samples. Neither follows a running exercise,
  // and the two aren't derived from each other.
  exerciseRecord: () => [
    titledLine('directions-run', tx('运动中', 'While exercising')),
    card(
      html`<span class="art-time">${icon('timer', 20)}<span class="num">00:32:18</span><span class="art-pause">${icon('pause', 20)}</span></span>`,
      html`<span class="ui-bar" style="--at: 62%"><i></i></span>`,
      html`<span class="art-pills">${evidencePill('camera-alt', tx('拍照', 'Photo'))}${evidencePill('videocam', tx('录像', 'Video'))}</span>`,
    ),
    html`<small class="art-note">${icon('pause', 16)}${tx('暂停后可继续本次运动', 'Resume this activity after a pause')}</small>`,
  ],

  submittedRecords: () => [
    titledLine('history', tx('完成记录', 'Complete record')),
    card(
      guideInfoRow('description', tx('补充说明', 'Add notes')),
      guideInfoRow('camera-alt', tx('提交全部保留凭证', 'Submit all retained proof')),
      guideInfoRow('check', tx('提交本次打卡', 'Submit this check-in')),
    ),
    statusArtworkRow('history', tx('在“记录”中查看历史', 'Review history in Records'), 'next'),
  ],

  // Both tiles are cards inside one wrapper, each given an icon and a label as separate pieces, so
  // that they can stand side by side.
  applications: () => [
    titledLine('assignment', tx('个人中心 · 服务', 'Profile · Services')),
    html`<span class="art-tiles">${card(icon('fitness-center', 24), tx('免测申请', 'Test exemption'))}${card(icon('assignment', 24), tx('校队或社团', 'Team or club'))}</span>`,
    statusArtworkRow(
      'upload-file',
      tx('查看状态、补充材料或重新提交', 'Check status, add documents, or resubmit'),
      'done',
    ),
  ],
}
