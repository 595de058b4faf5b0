import type { Plan } from './buildings'
import type { Wing } from './shapes'

/** How far hipped roofs reach over their walls, and how steep they are. */
export const overhang = 0.75
export const pitch = 0.58
/** The roof of a bent house rises the same everywhere. */
export const bentRise = 3.4

const riseOver = ([, , width, depth]: Wing) => (Math.min(width, depth) / 2 + overhang) * pitch

/** Where the walls of a house under tiles end; its height is that of the ridge. */
export function eavesOf({ shape, height }: Pick<Plan, 'shape' | 'height'>) {
  const rises = 'front' in shape ? [bentRise] : 'wings' in shape ? shape.wings.map(riseOver) : [0]
  return height - Math.max(...rises)
}
