/** What a movement over the feed tabs means: to the right comes "关注", to the left "推荐". Px and px per second. */
export function classifyFeedSwipe(dx: number, dy: number, vx: number): 0 | 1 | undefined {
  const distance = Math.abs(dx)
  if (distance < 1.4 * Math.abs(dy) || distance < 18 || (distance < 40 && Math.abs(vx) < 400)) return
  return dx > 0 ? 0 : 1
}
