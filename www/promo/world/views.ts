export type CampusView = 'overview' | 'rotate' | 'top'

/** Where the camera stands from its target, when the campus is 12 units wide. */
const offsets: Record<CampusView, [x: number, y: number, z: number]> = {
  overview: [3.8, 3.6, 4.7],
  rotate: [-4.2, 3.2, 4.2],
  top: [0.01, 6.5, 0.01],
}

/** A window that is taller than wide shows less on its sides, so the camera steps back a little. */
export function placeFor(view: CampusView, target: { x: number; z: number }, width: number, height: number) {
  const factor = width / Math.max(1, height) < 1 ? 1.12 : 1
  const [x, y, z] = offsets[view]
  return [x * factor + target.x, y * factor, z * factor + target.z] as const
}
