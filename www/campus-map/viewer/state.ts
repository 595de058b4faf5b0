import {
  type Group,
  type LineSegments,
  type Material,
  type Mesh,
  type Object3D,
  type PerspectiveCamera,
  Raycaster,
  type Scene,
  Vector2,
  type WebGLRenderer,
} from 'three'
import { BUILT_IN_CAMPUS, type CampusData } from './data/built-in-campus'
import type { FinishMaterials } from './finishes/finish-materials'
import type { RouteOverlay } from './host/route-overlay'
import { errorLog } from './load-error'
import type { CampusBuilding, CampusPlace } from './places/records'
import type { CampusTools, PlaceData, SearchAndLabels } from './places/services'
import type { SurroundingMap, SurroundingsFile } from './places/surrounding-map'
import type { CameraTween } from './scene/camera-tween'
import type { ControlsStepper } from './scene/controls-stepper'
import { type DeviceProfile, readDeviceProfile } from './scene/device-profile'
import type { NavigationRegion } from './scene/navigation-region'
import type { CampusOrbitControls } from './scene/orbit-controls'
import type { RenderScheduler } from './scene/render-scheduler'
import type { Visuals } from './scene/visuals'
import type { Weather } from './scene/weather'
import type { Feature } from './shared/features'
import { byId } from './shared/page'
import type { TexturePipeline } from './textures/pipeline'

export type CampusView = 'all' | '1' | '2'

/** What start-up makes before the first frame; nothing may ask for it earlier. */
interface Stage {
  texturePipeline: TexturePipeline
  finishFactory: FinishMaterials
  renderer: WebGLRenderer
  scene: Scene
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  controlsStepper: ControlsStepper
  scheduler: RenderScheduler
  tween: CameraTween
  region: NavigationRegion
  visuals: Visuals
  datumPlane: Mesh
}

const initial = {
  stage: byId('stage'),
  statusLine: byId('status'),
  deviceProfile: readDeviceProfile() as DeviceProfile,
  campusData: BUILT_IN_CAMPUS as CampusData,

  // what is in the scene
  modelRoot: null as Group | null,
  shownLod: -1,
  /** Counts requests for a level: only the newest one may change the scene. */
  lodRequest: 0,
  lodModels: new Map<number, Group>(),
  lodLoads: new Map<number, Promise<Group>>(),
  /** What each mesh came with, and what it wears instead. */
  loadedMaterials: new WeakMap<Object3D, Material>(),
  finishMaterials: new WeakMap<Object3D, Material>(),
  /** Records of the buildings in merged meshes that were picked before. */
  batchFeatureCache: new WeakMap<Object3D, Map<number, Feature>>(),
  selectionOutline: null as LineSegments | null,
  routeOverlay: undefined as RouteOverlay | undefined,
  weatherControl: undefined as Weather | undefined,

  // what is chosen; at most one of the two
  selectedBuilding: null as CampusBuilding | null,
  selectedPlace: null as CampusPlace | null,
  campusView: 'all' as CampusView,
  topView: false,
  /** Of the outlines that the present view shows, and how far away it is seen whole. */
  viewBounds: undefined as CampusData['bounds'] | undefined,
  framingDistance: 2000,

  // the places, once their files have arrived
  search: undefined as SearchAndLabels | undefined,
  tools: undefined as CampusTools | undefined,
  placeData: undefined as PlaceData | undefined,
  surroundingsData: undefined as SurroundingsFile | undefined,
  surroundingMap: undefined as SurroundingMap | undefined,

  // how far start-up has come; times in ms since the page started
  codeReadyAt: performance.now(),
  ready: false,
  readyAt: 0,
  readyPosted: false,
  /** Ends when all surfaces and lights are there, or won't come. */
  finishing: undefined as Promise<void> | undefined,
  viewRestored: false,
  userMoved: false,

  // motion and frames
  dragging: false,
  controlsMoving: false,
  lastMotionAt: Number.NEGATIVE_INFINITY,
  /** Light devices draw fewer pixels while something moves. */
  motionResolution: false,
  /** What holds the viewer: until it ends, nothing else moves the camera, the size or the model. */
  exclusiveRun: false as false | 'still' | 'check',
  framesDrawn: 0,
  /** How long the drawings of the present run took, in ms. */
  sampledRenderTimes: [] as number[],
  shadowUpdates: 0,
  appliedSize: [0, 0, 0],
  counters: { resize: 0, resizeApplied: 0, controlChange: 0, controlsMoving: 0, lodActivated: 0 },

  // picking
  raycaster: new Raycaster(),
  pointerNdc: new Vector2(),
  pointerDown: null as { x: number; y: number; id: number; dragged: boolean } | null,

  errorLog,
}

/** The one state of the page: the scene and the places read and write it. */
export const viewer = initial as typeof initial & Stage

export const invalidate = () => viewer.scheduler?.invalidate()
