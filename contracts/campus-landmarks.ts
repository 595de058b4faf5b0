/** Names and buildings that the map treats in their own way. */
export const campusLandmarks = {
  lakes: ['澜湖', '星汀湖'],
  village: '芦岸村',
  /** Glass crown, podium and round skylight. */
  library: 'way/9924421993',
  /** Pale edges round their roofs stand out from 20 m up. */
  paleEdges: ['relation/9081309053', 'way/9471382662', 'relation/9138031616'],
}
