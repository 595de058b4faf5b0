/** What a map notes about a thing, as `amenity: 'toilets'`. */
export type Tags = Record<string, string>

/** The lists under which people look for places. The campus is written, and the map reads it, by these rules. */
export const PLACE_CATEGORIES: Record<string, string> = {
  all: '全部',
  dining: '餐饮',
  shop: '商店',
  transport: '交通',
  health: '医疗',
  facility: '设施',
  office: '办公',
  leisure: '休闲',
  culture: '文化',
  entrance: '入口',
  other: '其他',
}

/**
 * Serves as names and as a whitelist: `known` accepts a tag value only if it is a key here. A new
 * key therefore also changes what `placeType` answers, and every type that `placeType` can answer
 * needs a key, since `placeTypeName` takes the entry for granted.
 */
export const PLACE_TYPE_NAMES: Record<string, string> = {
  dormitory: '宿舍楼',
  university: '教学楼',
  building: '其他建筑',
  restaurant: '餐厅',
  cafe: '咖啡与茶饮',
  food_court: '食堂',
  fast_food: '快餐',
  shop: '商店',
  office: '办公室',
  parking: '停车场',
  bicycle_parking: '自行车停车处',
  parking_entrance: '停车场入口',
  toilets: '洗手间',
  atm: 'ATM',
  drinking_water: '饮水处',
  bench: '休息座椅',
  defibrillator: 'AED 自动体外除颤器',
  fire_hydrant: '消防栓',
  fire_station: '消防站',
  lost_property_office: '失物招领处',
  waste_disposal: '垃圾回收点',
  waste_transfer_station: '垃圾中转站',
  healthcare: '医疗',
  tourism: '文化景点',
  leisure: '休闲设施',
  entrance: '出入口',
  amenity: '其他设施',
  other: '其他地点',
  bus_stop: '公交站',
  road: '道路',
  public_transport: '公共交通',
  library: '图书馆',
  school: '学校',
  college: '学院',
  bank: '银行',
  post_office: '邮政与快递',
  parcel_locker: '快递柜',
  shelter: '遮雨棚',
  waste_basket: '垃圾桶',
  charging_station: '充电站',
  pitch: '运动场',
  garden: '花园',
  park: '公园',
  sports_centre: '体育中心',
  swimming_pool: '游泳池',
  stadium: '体育场',
  playground: '游乐场',
  golf_course: '高尔夫球场',
  gate: '出入口',
  lift_gate: '道闸',
  bollard: '隔离柱',
  water: '水域',
  peak: '山峰',
  place: '地名',
}

/**
 * Asked with the `emergency` and `amenity` values of a place without a name, and ahead of its
 * brand, so a kind listed here hides the brand.
 */
const fallbackNames: Record<string, string> = {
  defibrillator: 'AED 自动体外除颤器',
  fire_hydrant: '消防栓',
  toilets: '洗手间',
  drinking_water: '饮水处',
  bench: '休息座椅',
  parking: '停车场',
  bicycle_parking: '自行车停车处',
  lost_property_office: '失物招领',
  entrance: '出入口',
}

/**
 * Shared by `placeType` and `placeCategory`, so that a clinic is medical in both.
 */
const medical = ['hospital', 'clinic', 'pharmacy', 'doctors', 'dentist']
/**
 * Decides the category only. A `bar` has no key in `PLACE_TYPE_NAMES`, so it is listed under
 * `dining` while its type is `amenity`.
 */
const dining = ['restaurant', 'cafe', 'fast_food', 'food_court', 'bar', 'ice_cream']

/**
 * A missing tag is looked up as an empty string, which none of the lists contains, so the answer
 * is false.
 */
const has = (value: string | undefined, values: string[]) => values.includes(value ?? '')
/** The value itself when it names a type; tag values come from outside, so only the table's own keys count. */
const known = (value: string | undefined) =>
  value && Object.hasOwn(PLACE_TYPE_NAMES, value) ? value : undefined

/**
 * Any falsy answer passes the tags on to the next rule, including the empty string that `shop &&
 * 'shop'` gives for an empty tag.
 */
type Rule = (tags: Tags) => string | false | undefined

/** The first rule that answers decides. */
const first =
  (rules: Rule[], otherwise: string) =>
  (tags: Tags = {}) => {
    for (const rule of rules) {
      const answer = rule(tags)
      if (answer) return answer
    }
    return otherwise
  }

/**
 * Precise rules stand before broad ones. A library in a university building is a `library`,
 * because a known amenity comes before `building`; `amenity: 'cinema'` with `building: 'yes'` is a
 * `building`, because unknown amenities are caught only by the last rule.
 */
export const placeType = first(
  [
    ({ highway }) => has(highway, ['bus_stop', 'road']) && highway,
    ({ public_transport, railway }) => (public_transport || railway) && 'public_transport',
    ({ emergency }) => emergency && (known(emergency) ?? 'amenity'),
    ({ healthcare, amenity }) => (healthcare || has(amenity, medical)) && 'healthcare',
    ({ shop }) => shop && 'shop',
    ({ office }) => office && (office === 'lost_property' ? 'lost_property_office' : 'office'),
    ({ amenity }) => known(amenity),
    ({ building }) => building && (has(building, ['dormitory', 'university']) ? building : 'building'),
    ({ entrance }) => entrance && 'entrance',
    ({ barrier }) => known(barrier),
    ({ natural }) => known(natural),
    ({ place }) => place && 'place',
    ({ tourism }) => tourism && 'tourism',
    ({ leisure }) => leisure && (known(leisure) ?? 'leisure'),
    ({ amenity }) => amenity && 'amenity',
  ],
  'other',
)

/**
 * Reads the tags afresh instead of the answer of `placeType`, so the two can part: a fire hydrant
 * has its own type but the category `health`, and a plain building ends as `other`. Answers have
 * to be keys of `PLACE_CATEGORIES`.
 */
export const placeCategory = first(
  [
    ({ highway, public_transport, railway }) =>
      (has(highway, ['bus_stop', 'road']) || public_transport || railway) && 'transport',
    ({ emergency, healthcare, amenity }) => (emergency || healthcare || has(amenity, medical)) && 'health',
    ({ amenity }) => has(amenity, dining) && 'dining',
    ({ shop }) => shop && 'shop',
    ({ office }) => office && 'office',
    ({ entrance, barrier }) => (entrance || has(barrier, ['gate', 'lift_gate'])) && 'entrance',
    ({ tourism }) => tourism && 'culture',
    ({ leisure }) => leisure && 'leisure',
    ({ amenity }) => amenity && 'facility',
  ],
  'other',
)

/**
 * A cash machine is told apart by its operator, or else its brand; other places get the name of
 * their type.
 */
export function placeTypeName(tags: Tags = {}) {
  if (tags.amenity !== 'atm') return PLACE_TYPE_NAMES[placeType(tags)]!
  const owner = tags.operator || tags.brand
  return owner ? `${owner} ATM` : 'ATM'
}

const fallback = (value: string | undefined) =>
  value && Object.hasOwn(fallbackNames, value) ? fallbackNames[value] : undefined

/**
 * Empty names are skipped like missing ones. The cash machine comes before the brand so that the
 * brand appears together with `ATM`; a nameless restaurant shows its brand alone, a nameless car
 * park `停车场`.
 */
export const placeDisplayName = (tags: Tags = {}) =>
  tags['name:zh'] ||
  tags.name ||
  tags['name:en'] ||
  (tags.amenity === 'atm' && placeTypeName(tags)) ||
  fallback(tags.emergency) ||
  fallback(tags.amenity) ||
  (tags.entrance && '出入口') ||
  tags.brand ||
  placeTypeName(tags)
