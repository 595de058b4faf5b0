const within = (value: number) => Math.min(1, Math.max(0, value))

/** The part of a picture that fills a box of the given ratio; x and y say where it lies, from 0 to 1. */
export function cropRect(width: number, height: number, aspect: number, zoom: number, x: number, y: number) {
  const sw = Math.min(width, height * aspect) / Math.max(1, zoom)
  const sh = sw / aspect
  return { sx: (width - sw) * within(x), sy: (height - sh) * within(y), sw, sh }
}

/** Where the picture lies after the pointer has moved it by some px within a box of `size`. */
export function movedBy(position: number, distance: number, size: number, whole: number, part: number) {
  const range = size * (whole / part - 1)
  return range > 0.001 ? within(position - distance / range) : 0.5
}
