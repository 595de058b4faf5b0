import {
  type Camera,
  type Line,
  Matrix4,
  type Mesh,
  type Object3D,
  type Scene,
  type WebGLRenderer,
} from 'three'
import type { Reflector } from 'three/addons/objects/Reflector.js'
import type { Quality } from '../scene/render-settings'

/** What the reflections need to know about the frame that is drawn next. */
export interface ReflectionFrame {
  moving: boolean
  quality: Quality
  /** 0 to 1.8 */
  strength: number
  wetness: number
}

export const isReflector = (node: Object3D): node is Reflector =>
  (node as Partial<Reflector>).isReflector === true

const isLine = (node: Object3D) => (node as Partial<Line>).isLine === true

/** Mirrors show neither each other nor lines such as rain and outlines. */
export function withoutMirrorsAndLines(scene: Scene, capture: () => void, except?: Object3D) {
  const hidden: Object3D[] = []
  scene.traverseVisible((node) => {
    if (node !== except && (isReflector(node) || isLine(node))) hidden.push(node)
  })
  for (const node of hidden) node.visible = false
  try {
    capture()
  } finally {
    for (const node of hidden) node.visible = true
  }
}

/** Remembers from where a capture was made. */
export function createViewMemory(camera: Camera) {
  const world = new Matrix4()
  const projection = new Matrix4()
  return {
    isSame: () => world.equals(camera.matrixWorld) && projection.equals(camera.projectionMatrix),
    keep() {
      world.copy(camera.matrixWorld)
      projection.copy(camera.projectionMatrix)
    },
  }
}

/** Where a point of the surface lies in the mirror's picture, and in the world. */
export const MIRROR_VERTEX_SHADER = /* glsl */ `
uniform mat4 textureMatrix;
varying vec4 vCoord;
varying vec3 vWorld;
void main() {
  vCoord = textureMatrix * vec4(position, 1.0);
  vWorld = (modelMatrix * vec4(position, 1.0)).xyz;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`

/** What the mirrors of one kind share. */
export const newCaptures = () => ({
  /** Only while the view rests. */
  allowed: false,
  /** Counts what has changed in the scene. */
  changes: 0,
  made: 0,
})

/** Lets a mirror capture the scene only when the view rests and something has changed since the last time. */
export function captureWhenChanged(
  mirror: Reflector,
  scene: Scene,
  camera: Camera,
  captures: ReturnType<typeof newCaptures>,
) {
  const capture = mirror.onBeforeRender as unknown as (
    renderer: WebGLRenderer,
    scene: Scene,
    camera: Camera,
  ) => void
  const view = createViewMemory(camera)
  const state = { captured: false }
  let at = -1
  mirror.onBeforeRender = (renderer, _, from) => {
    if (scene.overrideMaterial || from !== camera || !captures.allowed) return
    if (at === captures.changes && view.isSame()) return
    withoutMirrorsAndLines(scene, () => capture.call(mirror, renderer, scene, camera), mirror)
    view.keep()
    at = captures.changes
    state.captured = true
    captures.made += 1
  }
  return state
}

export function disposeMirror(mirror: Reflector) {
  mirror.removeFromParent()
  mirror.geometry.dispose()
  mirror.dispose()
}

/** The finish of a mesh's surface, if it has one. */
export const finishOf = (mesh: Mesh) => [mesh.material].flat()[0]?.userData.visualFinish as string | undefined
