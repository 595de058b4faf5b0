/** Where [0, 0] of the campus plane lies: open sea, since the campus exists nowhere. */
export const campusOrigin = { lon: 151.24, lat: 27.36 }

const radians = Math.PI / 180
const equator = 6378137
const flattening = 0.00669437999014

// Metres in one degree at the origin, on the ellipsoid that maps use.
const sine = Math.sin(campusOrigin.lat * radians)
const bend = 1 - flattening * sine * sine
const metresNorth = (radians * equator * (1 - flattening)) / bend ** 1.5
const metresEast = (radians * equator * Math.cos(campusOrigin.lat * radians)) / Math.sqrt(bend)

/** Degrees to the campus plane: metres east and north of the origin. Every data file uses this projection. */
export function lonLatToPlane(lon: number, lat: number): [number, number] {
  return [(lon - campusOrigin.lon) * metresEast, (lat - campusOrigin.lat) * metresNorth]
}

export function planeToLonLat(x: number, y: number): [number, number] {
  return [campusOrigin.lon + x / metresEast, campusOrigin.lat + y / metresNorth]
}
