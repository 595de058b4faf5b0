export interface Size {
  width: number
  height: number
}

export interface Point {
  x: number
  y: number
}

/** A picture drawn about its own centre, which lies (x, y) from the middle of the stage. */
export interface Zoom extends Point {
  scale: number
}

/** Where fingers took hold: their middle, how far apart they are, and how the picture lay. */
export interface Hold {
  middle: Point
  distance: number
  zoom: Zoom
}

export const fitted: Zoom = { scale: 1, x: 0, y: 0 }

const clamp = (value: number, limit: number) => Math.min(limit, Math.max(-limit, value))

/** The picture fits the stage and is never enlarged. */
export function fitInside(natural: Size, stage: Size): Size {
  const ratio = Math.min(stage.width / natural.width, stage.height / natural.height, 1)
  return { width: natural.width * ratio, height: natural.height * ratio }
}

/** Its edges don't come inside the stage; what is smaller than the stage stays in the middle. */
export const keepInside = ({ scale, x, y }: Zoom, picture: Size, stage: Size): Zoom => ({
  scale,
  x: clamp(x, Math.max(0, (picture.width * scale - stage.width) / 2)),
  y: clamp(y, Math.max(0, (picture.height * scale - stage.height) / 2)),
})

/** The point of the picture that lay between the fingers stays between them. */
export function pinch({ middle, distance, zoom }: Hold, now: { middle: Point; distance: number }): Zoom {
  const scale = Math.min(5, Math.max(1, (zoom.scale * now.distance) / Math.max(1, distance)))
  const growth = scale / zoom.scale
  return {
    scale,
    x: now.middle.x - (middle.x - zoom.x) * growth,
    y: now.middle.y - (middle.y - zoom.y) * growth,
  }
}

/** A double tap comes closer to the tapped point, given from the middle of the stage, or goes back. */
export const toggleZoom = ({ scale }: Zoom, tap: Point): Zoom =>
  scale > 1 ? fitted : { scale: 2.5, x: -tap.x * 1.5, y: -tap.y * 1.5 }
