import { tx } from '../i18n'

/** A word at the end, by the minutes that will probably count. */
export function endRewardText(credited: unknown) {
  if (credited === 0) return tx('每一次行动，都有意义。', 'Every effort matters.')
  return typeof credited === 'number' && credited > 0 && Number.isFinite(credited)
    ? tx('目标达成，做得不错。', 'Goal reached. Well done.')
    : tx('今天的坚持，已完成。', 'Your effort for today is complete.')
}
