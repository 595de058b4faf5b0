import { timeOfDay } from '../../core'

/** What one might ask at this hour of the campus. */
export function suggestedAssistantQuestion(now: number) {
  const hour = Number(timeOfDay(now).slice(0, 2))
  if (hour < 11) return '帮我整理今天接下来的课程安排。'
  if (hour < 14) return '推荐中午在校园里吃饭和休息的好去处。'
  if (hour < 18) return '推荐今天值得参加的校园活动。'
  return '帮我看看明天的课程和近期可以预约的交流。'
}
