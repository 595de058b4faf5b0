import { icons } from '../../core'

const byCategory: Record<string, string> = {
  // stays Chinese: stored words
  学术: icons.cap,
  文化艺术: icons.palette,
  体育运动: icons.heartbeat,
  义工服务: icons.care,
  其他类: icons.shapes,
}

/** The drawing of a kind of clubs; kinds that nobody foresaw share one with "all". */
export const categoryIcon = (category: string) =>
  Object.hasOwn(byCategory, category) ? byCategory[category]! : icons.grid
