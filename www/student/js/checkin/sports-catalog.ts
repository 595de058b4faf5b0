/*
 * Holds the sports with their stored value, both names and icon, and registers a set of glyphs
 * with the icon module as it loads. Importing the table therefore has an effect beyond its data.
 * The icon is a column of its own because it can't be derived from the value: table_tennis has a
 * hyphen in its icon name, while health_qigong keeps the underscore. The value "other" equals
 * OTHER_SPORT_TYPE in session.ts, so both have to change together.
 */
import { addSportGlyphs } from '../icons'
import { REFERENCE_SPORT_GLYPHS } from './sport-reference-glyphs'

// A module body runs once, on the first import, and normally before the code of its importer. The
// glyphs are thus handed over before that code reads an icon name from the table.
addSportGlyphs(REFERENCE_SPORT_GLYPHS)

/** The sports a student can record, in the order of the picker. */
export const SPORT_OPTIONS = [
  { value: 'running', zh: '跑步', en: 'Running', icon: 'sport-running' },
  { value: 'basketball', zh: '篮球', en: 'Basketball', icon: 'sport-basketball' },
  { value: 'football', zh: '足球', en: 'Football', icon: 'sport-football' },
  { value: 'badminton', zh: '羽毛球', en: 'Badminton', icon: 'sport-badminton' },
  { value: 'table_tennis', zh: '乒乓球', en: 'Table tennis', icon: 'sport-table-tennis' },
  { value: 'swimming', zh: '游泳', en: 'Swimming', icon: 'sport-swimming' },
  { value: 'fitness', zh: '健身', en: 'Fitness', icon: 'sport-fitness' },
  { value: 'cycling', zh: '骑行', en: 'Cycling', icon: 'sport-cycling' },
  { value: 'aerobics', zh: '健美操', en: 'Aerobics', icon: 'sport-aerobics' },
  { value: 'cheerleading', zh: '啦啦操', en: 'Cheerleading', icon: 'sport-cheerleading' },
  { value: 'health_qigong', zh: '健身气功', en: 'Chinese health qigong', icon: 'sport-health_qigong' },
  {
    value: 'dragon_lion_dance',
    zh: '舞龙舞狮',
    en: 'Dragon and lion dance',
    icon: 'sport-dragon_lion_dance',
  },
  { value: 'frisbee', zh: '飞盘', en: 'Frisbee', icon: 'sport-frisbee' },
  { value: 'golf', zh: '高尔夫', en: 'Golf', icon: 'sport-golf' },
  { value: 'kayaking', zh: '皮划艇', en: 'Kayaking', icon: 'sport-kayaking' },
  { value: 'pilates', zh: '普拉提', en: 'Pilates', icon: 'sport-pilates' },
  { value: 'rugby', zh: '橄榄球', en: 'Rugby', icon: 'sport-rugby' },
  { value: 'self_defense', zh: '防身术', en: 'Self defense', icon: 'sport-self_defense' },
  { value: 'stretch_flex', zh: '伸展与柔韧', en: 'Stretch and flex', icon: 'sport-stretch_flex' },
  { value: 'tennis', zh: '网球', en: 'Tennis', icon: 'sport-tennis' },
  { value: 'yoga', zh: '瑜伽', en: 'Yoga', icon: 'sport-yoga' },
  { value: 'orienteering', zh: '定向运动', en: 'Orienteering', icon: 'sport-orienteering' },
  {
    value: 'outdoor_leadership',
    zh: '户外领导力',
    en: 'Outdoor leadership',
    icon: 'sport-outdoor_leadership',
  },
  {
    value: 'chinese_archery',
    zh: '中华射道',
    en: 'The Dao of Chinese archery',
    icon: 'sport-chinese_archery',
  },
  { value: 'other', zh: '其他', en: 'Other', icon: 'sport-other' },
] as const
