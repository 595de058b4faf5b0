export { CampusLocationLink } from './campus-location-link'
export {
  buildingFromParams,
  CAMPUS_BUILDINGS,
  type CampusBuildingEntry,
  campusExploreLink,
  campusPointToLonLat,
  resolveCampusBuilding,
  safeExploreReturnPath,
} from './campus-map-links'
export type {
  CampusSceneController,
  CampusSceneOptions,
  CampusSceneSelection,
} from './campus-scene'

/** The bridge to the 3D campus is large: screens load it when they show the map. */
export const loadCampusScene = () => import('./campus-scene')
