/*
 * Turns a building's record and the evidence attached to it into page nodes for the details panel.
 * buildingSummary gives the badge, services, facts and source; leadingNotes gives the warnings to
 * read first, and closingNotes the origins and open questions. Each returns a flat array that the
 * caller has to insert. Most evidence is optional, and the small helpers return an empty array
 * where theirs is missing, so the lists can be spread together without further checks.
 */
import { makeElement } from '../shared/page'
import { badge, factList, foldedSection, outwardLink, serviceList } from './place-details'
import type { CampusBuilding, Polygon } from './records'

/**
 * What was estimated, and what remains to be verified. estimate shows the two under one title,
 * paired gives each a lead of its own.
 */
interface Estimate {
  summary_zh: string
  remaining_zh: string
}

/**
 * Both heights are measured from the base ground: height_m is the top of the part, not its
 * thickness, so a raised part has a min_height_m above 0.
 */
interface Part {
  id: string
  source_url: string
  geometry: Polygon[]
  min_height_m: number
  height_m: number
  height_status: string
}

/**
 * Components are profiles themselves and can nest. The notes here read only the facade summary,
 * the description and the solar zones of the outermost profile.
 */
export interface DetailProfile {
  facade_summary_zh?: string
  description_zh?: string
  pv_zones?: unknown[]
  kind?: string
  view_edge?: number
  edges?: number[]
  anchors?: [[number, number], [number, number]][]
  components?: (DetailProfile & { preferred_view?: boolean })[]
}

/** What the data may know about a building beyond its outline. */
export interface BuildingEvidence {
  parts?: Part[]
  part_gap_area_m2?: number
  source_timestamp?: string
  uncertainty_display?: Estimate
  courtyard_photo?: Estimate
  photo_volume?: Estimate
  podium_photo?: Estimate
  library_terraces?: Estimate
  library_roof_edges?: Estimate
  d6_screen_photo?: boolean
  official_map_label?: { label_zh: string; source_url: string }
  material_reference?: { summary_zh: string; source: { url: string } }
  geometry_observations?: { summary_zh: string; sources: { url: string }[] }[]
  detail_profile?: DetailProfile
  detail_sources?: { url: string }[]
}

/**
 * Only changes the type; nothing is checked at run time. Readers must therefore treat each field
 * as possibly absent.
 */
export const evidenceOf = (building: CampusBuilding) => building as unknown as BuildingEvidence

const HEIGHT_STATUS_LABELS: Record<string, string> = {
  mapped: '地图已有高度记录',
  estimated: '按楼层估算',
  mixed: '分体含地图高度与估算',
  unknown: '未知 · 仅显示轮廓',
  surveyed: '有实测记录',
}
/**
 * A status without an entry gives an empty text, not the raw key.
 */
const statusLabel = (status: string) => HEIGHT_STATUS_LABELS[status] ?? ''

/** Words and data stay apart in texts of their own, so that the words can be read in another language. */
const paragraph = (...content: (string | Node)[]) => {
  const element = makeElement('p')
  element.append(...content)
  return element
}
const strong = (...text: string[]) => {
  const element = makeElement('b')
  element.append(...text)
  return element
}

function facts(
  building: CampusBuilding,
  { parts = [], uncertainty_display, detail_profile }: BuildingEvidence,
) {
  const hasParts = parts.length > 0
  // Uncertainty goes before parts: a doubtful outline is labelled as an original estimate even if
  // it has parts. With parts the figure is the highest top, otherwise plainly the building's
  // height.
  const height = uncertainty_display ? '原始估高（未显示为实体）' : hasParts ? '最大顶高' : '建筑高度'
  const facade = detail_profile
    ? (detail_profile.facade_summary_zh ?? '主立面按航拍估算，背面及端面待核实')
    : '展示用近似色，待实拍校准'
  const isUnverified = building.construction_status === 'construction_unverified'
  // An unknown height status shows words in place of the number, whatever height_m holds. A
  // missing area counts as 0 and reads as 0 m². The area is passed in two pieces so that its
  // Chinese word stays a text of its own.
  return factList([
    [height, building.height_status === 'unknown' ? '待核实' : `${building.height_m.toFixed(2)} m`],
    [hasParts ? '最多层数' : '地图楼层', String(building.levels ?? '未标注')],
    ['轮廓面积', ['约 ', `${Math.round(building.area_m2 ?? 0).toLocaleString()} m²`]],
    ['地面高程', '未知，暂置统一基准'],
    ['立面材质', facade],
    ['建设状态', isUnverified ? '地图标为施工，当前状态待核实' : '地图收录，现状待核实'],
  ])
}

/** The body of the panel, before its actions and the notes on evidence come in. */
export function buildingSummary(building: CampusBuilding): Node[] {
  const evidence = evidenceOf(building)
  const phase = building.phase === '1' ? '一期' : '二期'
  // Only the status 'estimated' gets the sentence about conversion from storeys; every other
  // status, unknown included, gets the general caution.
  const measured =
    building.height_status === 'estimated'
      ? '。高度按公开楼层与估计层高换算，尚未实测。'
      : '。地图记录不等同于实地测量。'
  return [
    badge(phase, statusLabel(building.height_status)),
    ...(building.publicPlace ? serviceList(building.publicPlace) : []),
    facts(building, evidence),
    outwardLink('查看原始地图记录 ↗', building.source_url ?? '', 'source-link'),
    paragraph('记录更新：', evidence.source_timestamp?.slice(0, 10) ?? '', measured),
  ]
}

const estimate = (title: string, { summary_zh, remaining_zh }: Estimate) => [
  paragraph(strong(title)),
  paragraph(summary_zh),
  paragraph(remaining_zh),
]

/** What must be known before anything else is read. */
export function leadingNotes({ d6_screen_photo, courtyard_photo, uncertainty_display }: BuildingEvidence) {
  // The order is fixed: screen, courtyard, uncertain outline. A building can have several of them,
  // or none, which gives an empty array.
  const notes: Node[] = []
  // The flag only switches this text on. Its figures are written out here and not read from the
  // record, so they have to be changed by hand if the model changes.
  if (d6_screen_photo) {
    notes.push(
      paragraph(strong('D6前部已采用照片比例 · 尺寸估算')),
      paragraph(
        '前部中段暂按13.2米、两侧9.9米及弧形格栅表达；曲率、分格、厚度和色彩均未实测。原地图统一14.62米分体记录保留，不能据本模型认定地图高度错误。',
      ),
      paragraph(
        '下部翼楼、门厅进深、支撑和地形仍待核实；格栅后为不透明背景，不表示入口可通行。轻量档省略细格栅。',
      ),
    )
  }
  if (courtyard_photo) notes.push(...estimate('内院已按照片比例挖空 · 尺寸及院底估算', courtyard_photo))
  if (uncertainty_display) notes.push(...estimate('待核轮廓 · 已采用 B 方案', uncertainty_display))
  return notes
}

/**
 * Puts a separator before each link but the first. Names count from 1: two sources under the
 * observations become 实景参考 1 ↗ and 实景参考 2 ↗.
 */
const links = (name: (position: number) => string, sources: { url: string }[]) =>
  paragraph(...sources.flatMap(({ url }, index) => [index ? ' · ' : '', outwardLink(name(index + 1), url)]))

function partNotes({ parts = [], part_gap_area_m2: gap = 0 }: BuildingEvidence) {
  if (parts.length === 0) return []
  // Up to 0.1 m² the gap goes unmentioned, which keeps tiny remainders such as 0.04 from being
  // shown as 0.0 m². A gap of 12.34 reads 12.3 m².
  const rest = gap > 0.1 ? `分体未覆盖轮廓的约 ${gap.toFixed(1)} m² 区域暂留空。` : ''
  const records = foldedSection('分体高度与来源')
  const list = makeElement('ul')
  for (const { id, source_url, min_height_m, height_m, height_status } of parts) {
    const item = makeElement('li')
    // A part from 4.2 to 14.62 reads 4.2–14.6 m. The status is appended separately so that it can
    // be translated apart from the numbers.
    const range = `${min_height_m.toFixed(1)}–${height_m.toFixed(1)} m`
    item.append(
      outwardLink(`${id} ↗`, source_url),
      makeElement('br'),
      `${range} · `,
      statusLabel(height_status),
    )
    list.append(item)
  }
  records.append(paragraph('区间为基准地面以上底部至顶部；楼层换算的底高与顶高均为估算。'), list)
  return [
    paragraph(
      strong(String(parts.length), ' 个公开建筑分体'),
      '，高度与楼层显示其中最大值。各分体分别保留高差与架空部分。',
      rest,
    ),
    records,
  ]
}

function observationNotes(observations: NonNullable<BuildingEvidence['geometry_observations']>) {
  const section = foldedSection('已知几何缺口')
  // Known gaps in the shape are unfolded from the start, unlike the list of parts, which is left
  // as foldedSection makes it.
  section.open = true
  for (const { summary_zh, sources } of observations) {
    section.append(
      paragraph(summary_zh),
      links((position) => `实景参考 ${position} ↗`, sources),
    )
  }
  section.append(paragraph('这些区域尚未完成实景形状验收。'))
  return [section]
}

function profileNotes({ detail_profile, detail_sources = [] }: BuildingEvidence) {
  if (!detail_profile) return []
  // A profile without a description is described as having horizontal window bands, so any other
  // facade needs its own description_zh.
  const { description_zh = '横向窗带', pv_zones = [] } = detail_profile
  const solar = pv_zones.length ? '、屋顶光伏覆盖区' : ''
  return [
    paragraph(
      strong('局部照片细节'),
      `：${description_zh}${solar}`,
      '。位置对应公开轮廓，细节尺寸与颜色为照片估算。',
    ),
    paragraph('拍摄日期未知。近景及标准档可见。'),
    ...(detail_sources.length ? [links(() => '照片参考 ↗', detail_sources)] : []),
  ]
}

/**
 * Gives two paragraphs, each with its own bold lead, or nothing when the estimate is absent.
 */
const paired = (title: string, rest: string, found?: Estimate) =>
  found
    ? [paragraph(strong(title), `：${found.summary_zh}`), paragraph(strong(rest), `：${found.remaining_zh}`)]
    : []

/** Where shapes, materials and heights come from, and what is still open. */
export function closingNotes(evidence: BuildingEvidence): Node[] {
  // The order of the array below is the reading order: parts, label, wall material, shape gaps,
  // photo details, then the photo estimates.
  const { official_map_label: label, material_reference: material, geometry_observations = [] } = evidence
  return [
    ...partNotes(evidence),
    ...(label
      ? [
          paragraph(
            strong('学校地图标识'),
            `：${label.label_zh} · `,
            outwardLink('查看手绘地图 ↗', label.source_url),
            '。此项核对建筑标识，不表示尺寸已实测。',
          ),
        ]
      : []),
    ...(material
      ? [
          paragraph(
            strong('墙面主材依据'),
            `：${material.summary_zh} `,
            outwardLink('设计方项目说明 ↗', material.source.url),
          ),
          paragraph('墙面颗粒为显示估算，颗粒大小、起伏及实际反射尚未测量；轻量视图省略微表面。'),
        ]
      : []),
    ...(geometry_observations.length ? observationNotes(geometry_observations) : []),
    ...profileNotes(evidence),
    ...paired('照片估算体量', '尚待核实', evidence.photo_volume),
    ...paired('裙楼曲面估算', '待核实', evidence.podium_photo),
    ...paired('台阶与种植估算', '待核实', evidence.library_terraces),
    ...paired('屋顶边墙估算', '待核实', evidence.library_roof_edges),
  ]
}
