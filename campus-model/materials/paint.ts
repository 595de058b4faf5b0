import { landscape } from './noise'
import { png } from './png'
import { normalPixels, paintField } from './relief'

export const paintSize = 128

/** The skin of rolled wall paint: low, soft and even, so that it may repeat every metre. */
export function paintPixels() {
  const skin = landscape('rolled paint', 12, 3)
  return normalPixels(
    paintField(paintSize, (u, v) => skin(u, v)),
    paintSize,
  )
}

/** The normal map that painted walls carry in the models. */
export const paintNormalMap = () => png(paintPixels(), paintSize)
