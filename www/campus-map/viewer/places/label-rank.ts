/*
 * Decides how important the label of an entry is and which icon it gets, from its name, tags and
 * category. The checks run from the strongest to the weakest and the first that applies settles
 * the rank, so their order matters.
 */
import { campusLandmarks } from '../../../../contracts/campus-landmarks'
import { type CampusPlace, type Entry, isPlace, nameOf } from './records'

const { lakes, village } = campusLandmarks
const landmarks = ['学习资源', '图书馆', '体育馆', '大学会堂', '高等研究院', village]
const small = ['bench', 'bicycle_parking', 'waste_disposal', 'waste_basket', 'recycling', 'parking_entrance']

const mentions = (text: string, words: readonly string[]) => words.some((word) => text.includes(word))

/** 0 is what everybody knows, 3 what only somebody close by looks for. */
export function labelRank(entry: Entry): 0 | 1 | 2 | 3 {
  const text = nameOf(entry)
  const { tags = {} } = entry
  // Stands before the check for small things, so a bench named after the library still ranks 0.
  if (mentions(text, landmarks) || ['town', 'village', 'suburb'].includes(tags.place ?? '')) return 0
  // Buildings have no place category, so they leave here.
  if (!isPlace(entry)) return 1
  if (tags.emergency || small.includes(tags.amenity ?? '')) return 3
  if (mentions(text, ['停车场入口', '垃圾', '消防栓', '失物招领'])) return 3
  // Compares the whole name: a bare 入口 ranks 3, while a longer name that contains it goes on to
  // the checks below.
  if (['出入口', '入口', '道闸'].includes(text)) return 3
  const green = ['park', 'garden'].includes(tags.leisure ?? '')
  if (entry.category === 'entrance' || isWater(entry) || green) return 1
  return ['office', 'facility', 'other'].includes(entry.category) ? 3 : 2
}

const isWater = ({ tags, name }: CampusPlace) =>
  tags.natural === 'water' || !!tags.water || mentions(name, lakes)

const categoryIcons: Record<string, string> = {
  dining: 'dining',
  shop: 'shop',
  transport: 'bus',
  health: 'medical',
  facility: 'pin',
  office: 'building',
  leisure: 'leaf',
  culture: 'culture',
  entrance: 'gate',
}

export function labelIcon(entry: Entry) {
  if (!isPlace(entry)) return 'building'
  // Roads come before water and categories; a category without an icon gets the pin.
  if (entry.road || entry.tags.highway === 'road') return 'road'
  return isWater(entry) ? 'water' : (categoryIcons[entry.category] ?? 'pin')
}
