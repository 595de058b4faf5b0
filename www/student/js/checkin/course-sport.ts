import { OTHER_SPORT_TYPE } from './session'

/** The first row of which the name of a class holds a word. 健身气功 holds 健身 too. */
const knownSports: [sportType: string, name: string, words: string[]][] = [
  ['health_qigong', '健身气功', ['气功', 'qigong']],
  ['table_tennis', '乒乓球', ['乒乓球', 'table tennis', 'ping pong', 'ping-pong']],
  ['badminton', '羽毛球', ['羽毛球', 'badminton']],
  ['basketball', '篮球', ['篮球', 'basketball']],
  ['football', '足球', ['足球', 'football', 'soccer']],
  ['swimming', '游泳', ['游泳', 'swimming']],
  ['running', '跑步', ['跑步', '长跑', 'running']],
  ['cycling', '骑行', ['骑行', 'cycling']],
  ['fitness', '健身', ['健身', '体能', '力量训练', 'fitness']],
]

const weekday =
  '(?:周|星期)[一二三四五六日天]|mon(?:day)?|tue(?:sday)?|wed(?:nesday)?|thu(?:rsday)?|fri(?:day)?|sat(?:urday)?|sun(?:day)?'
/** One weekday or several, with their times. */
const schedule = new RegExp(
  `^(?:${weekday})(?:${weekday}|[一二三四五六日天]|[\\s\\d:：.,，、/&和及至~–-])*$`,
  'i',
)
const lastParenthesis = /[（(]([^（()）]*)[）)](?!.*[（(][^（()）]*[）)])/s

/** What a class exercises, as far as its name tells. */
export function courseSportSelection(courseName: string | null | undefined) {
  const name = (courseName ?? '').trim()
  const lower = name.toLowerCase()
  const known = knownSports.find(([, , words]) => words.some((word) => lower.includes(word)))
  if (known) return { sportType: known[0], displayName: known[1], customSportName: null }

  const part = name.match(lastParenthesis)?.[1]?.trim()
  const own = part && !schedule.test(part) ? part : name.replace(/[（(][^（()）]*[）)][\s\d]*$/, '').trim()
  const displayName = own || name || '课程运动'
  return { sportType: OTHER_SPORT_TYPE, displayName, customSportName: displayName }
}
