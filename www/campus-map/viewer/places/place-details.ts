/*
 * Turns a place's record into page elements: labelled rows, links and folded sections. detailRows
 * collects what is known and drops the empty rows; renderPlaceRecords shows these with the raw
 * attributes, while serviceList picks just three of them. Both draw through factList, which asks
 * contactLink for an address and hoursInWords for opening hours. The Chinese labels double as keys
 * between these steps, so renaming one in detailRows means renaming it where it is compared.
 */
import { PLACE_TYPE_NAMES, placeType } from '../../../../contracts/place-kinds'
import { makeElement } from '../shared/page'
import type { CampusPlace } from './records'

/** A value may come in pieces, where words stand beside data. */
type Row = [label: string, value: string | string[]]

/** What the map says about a place, in the order in which people ask. */
export function detailRows(place: CampusPlace): [label: string, value: string][] {
  const { tags, lon, lat } = place
  // Missing parts stay undefined here and are filtered out before joining, so no stray separators
  // appear.
  const address = ['addr:street', 'addr:housenumber', 'addr:unit', 'addr:door'].map((key) => tags[key])
  const hasPosition = Number.isFinite(lon) && Number.isFinite(lat)
  // Where several sources are joined by ||, an empty string also falls through to the next. A
  // building tagged just 'yes' says nothing about its use and gives an empty row.
  const rows: [string, unknown][] = [
    ['英文名称', place.name_en],
    ['类型', PLACE_TYPE_NAMES[placeType(tags)]],
    ['所在建筑', place.building_name],
    ['楼层', place.floor || tags['level:ref'] || tags.level],
    ['位置', address.filter(Boolean).join(' · ')],
    ['营业时间', tags.opening_hours],
    ['设施', tags.amenity],
    ['建筑用途', tags.building === 'yes' ? '' : tags.building],
    ['商店类型', tags.shop],
    ['品牌', tags.brand],
    ['运营方', tags.operator],
    ['菜系', tags.cuisine],
    ['应急设施', tags.emergency],
    ['设备位置', tags['defibrillator:location']],
    ['电话', tags.phone || tags['contact:phone']],
    ['邮箱', tags.email || tags['contact:email']],
    ['网站', tags.website || tags['contact:website']],
    ['通行条件', tags.access],
    ['无障碍', tags.wheelchair],
    ['备注', tags.note],
    ['描述', tags.description],
    ['地图坐标', hasPosition ? `${lon!.toFixed(6)}, ${lat!.toFixed(6)}` : ''],
  ]
  // Null and undefined become empty text and go, as does mere white space. A number 0 that got
  // this far would stay, as "0".
  return rows
    .map(([label, value]): [string, string] => [label, String(value ?? '')])
    .filter(([, value]) => value.trim() !== '')
}

/** Where a value leads, if it is something one can open, call or write to. */
export function contactLink(label: string, value: unknown) {
  const text = String(value).trim()
  if (label === '网站') {
    // The link element serves as a parser. It would resolve a relative text against the page
    // itself, hence the test for a scheme; text without one is shown plain.
    const link = makeElement('a')
    link.href = text
    return /^https?:\/\//i.test(text) && link.host ? link.href : undefined
  }
  // Spaces and brackets go, plus and hyphen stay: "+1 (23) 45-67" becomes "tel:+12345-67".
  if (label === '电话' && /^[\d+\s();-]{3,70}$/.test(text)) return `tel:${text.replace(/[\s()]/g, '')}`
  if (label === '邮箱' && /^[^\s<>@]+@[^\s<>@]+\.[^\s<>@]+$/.test(text)) {
    // Encoding keeps a ? or & in the text from starting mail fields such as a subject.
    return `mailto:${encodeURIComponent(text)}`
  }
  return undefined
}

/** Where something is, and what. */
export function badge(where: string, what: string) {
  const element = makeElement('span', 'badge')
  element.append(where, ' · ', what)
  return element
}

/** A link that opens elsewhere without telling where from. */
export function outwardLink(text: string, address: string, className?: string) {
  const link = Object.assign(makeElement('a', className, text), { href: address })
  return Object.assign(link, { target: '_blank', rel: 'noreferrer' })
}

const days: Record<string, string> = {
  Mo: '周一',
  Tu: '周二',
  We: '周三',
  Th: '周四',
  Fr: '周五',
  Sa: '周六',
  Su: '周日',
}

/** Opening hours as maps write them, with the days as words: "Mo-Fr 08:00-17:00". */
export const hoursInWords = (hours: string) =>
  hours === '24/7'
    ? ['全天开放']
    : hours
        .split(/\b((?:Mo|Tu|We|Th|Fr|Sa|Su)\b-?)/)
        .filter(Boolean)
        .flatMap((part) => {
          // "Mo-Fr 08:00-17:00" is split into "Mo-", "Fr" and " 08:00-17:00", which gives 周一, 至,
          // 周五 and the time unchanged. Parts that don't begin with a day pass through as they are.
          const day = days[part.slice(0, 2)]
          return day ? [day, ...(part.endsWith('-') ? ['至'] : [])] : [part]
        })

/** What people want to know before they go there. */
export function serviceList(place: CampusPlace) {
  // An empty array instead of an empty list, so the caller can spread the result either way.
  const rows = detailRows(place).filter(([label]) => ['营业时间', '电话', '网站'].includes(label))
  return rows.length ? [factList(rows)] : []
}

export function factList(rows: Row[]) {
  const list = makeElement('dl')
  for (const [label, value] of rows) {
    const definition = makeElement('dd')
    // Links need the whole text, but a value in pieces is appended piece by piece, which keeps
    // words and data in separate text nodes.
    const text = [value].flat().join('')
    const address = contactLink(label, text)
    // Hours come first because they have no address and would otherwise be written as plain text.
    if (label === '营业时间') definition.append(...hoursInWords(text))
    else if (!address) definition.append(...[value].flat())
    else if (label === '网站') definition.append(outwardLink(text, address))
    else definition.append(Object.assign(makeElement('a', '', text), { href: address }))
    list.append(makeElement('dt', '', label), definition)
  }
  return list
}

export function foldedSection(summary: string, className?: string) {
  const section = makeElement('details', className)
  section.append(makeElement('summary', '', summary))
  return section
}

/**
 * Unlike detailRows this drops nothing: an empty value keeps its row, and null reads "null".
 */
const plainRows = (record: Record<string, unknown>) =>
  Object.entries(record).map(([key, value]): Row => [key, String(value)])

export function renderPlaceRecords(container: ParentNode, place: CampusPlace) {
  container.append(factList(detailRows(place)))
  const attributes = foldedSection('全部公开属性', 'part-records')
  // Raw keys such as "phone" don't match the labels that contactLink knows, so these values stay
  // plain text.
  attributes.append(factList(plainRows(place.tags)))
  container.append(attributes)
  // Without sources, or with an empty list of them, the second section is left out.
  if (!place.mapSources?.length) return

  const sources = foldedSection('源地图地点信息', 'part-records')
  const note = place.vectorOnly
    ? '位置采用源地图标注点；楼层未标注时保持空白。'
    : '已与原有地点合并，保留原始坐标与公开属性。'
  sources.append(makeElement('p', '', note))
  // One heading and one list per source, so that values of different origin stay apart.
  for (const { dataset, layer, properties } of place.mapSources) {
    const name = dataset === 'full' ? '完整地图' : '基础地图'
    sources.append(makeElement('p', '', `${name} · ${layer}`), factList(plainRows(properties)))
  }
  container.append(sources)
}
