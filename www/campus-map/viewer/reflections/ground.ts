/*
 * Renders the mirrored scene into a texture that ground materials read through the shared
 * uniforms. The reflector is never added to the scene; its drawing hook is called by hand from
 * prepare, so a capture happens before the frame and not within it. A capture is made only at
 * rest, after invalidate or a change of the camera's matrices, and is kept during motion.
 */
import {
  LinearMipmapLinearFilter,
  type PerspectiveCamera,
  PlaneGeometry,
  type Scene,
  type WebGLRenderer,
} from 'three'
import { Reflector } from 'three/addons/objects/Reflector.js'
import { createViewMemory, type ReflectionFrame, withoutMirrorsAndLines } from './capture'
import { groundReflectionUniforms as shared } from './ground-uniforms'

const RESOLUTION = 1024

/** The scene mirrored in the wet ground, captured while the view rests. */
export function createGroundReflection(renderer: WebGLRenderer, scene: Scene, camera: PerspectiveCamera) {
  const reflector = new Reflector(new PlaneGeometry(1, 1), {
    textureWidth: RESOLUTION,
    textureHeight: RESOLUTION,
    multisample: 0,
    clipBias: 0.0001,
  })
  reflector.rotation.x = -Math.PI / 2
  reflector.position.y = 0.12
  reflector.updateMatrixWorld()
  const { texture } = reflector.getRenderTarget()
  // The ground shader reads with a level bias of at least 2, which blurs only if there are
  // mipmaps.
  texture.generateMipmaps = true
  texture.minFilter = LinearMipmapLinearFilter
  shared.campusGroundMap.value = texture

  const view = createViewMemory(camera)
  let dirty = true
  let updates = 0

  function capture() {
    const target = renderer.getRenderTarget()
    const { xr, shadowMap } = renderer
    const before = { xr: xr.enabled, shadows: shadowMap.autoUpdate }
    // A texture must not be read while it is being drawn into, so the ground goes without it
    // during the capture.
    shared.campusGroundMap.value = null
    try {
      withoutMirrorsAndLines(scene, () => {
        const draw = reflector.onBeforeRender as (...call: unknown[]) => void
        draw.call(reflector, renderer, scene, camera)
      })
    } finally {
      shared.campusGroundMap.value = texture
      renderer.setRenderTarget(target)
      xr.enabled = before.xr
      shadowMap.autoUpdate = before.shadows
    }
    const { textureMatrix } = (
      reflector.material as unknown as { uniforms: Record<string, { value: never }> }
    ).uniforms
    // The reflector's matrix starts from its local coordinates. Undoing its world matrix first
    // makes the product accept world positions.
    shared.campusGroundMatrix.value.copy(reflector.matrixWorld).invert().premultiply(textureMatrix!.value)
    view.keep()
    // Reached only when the capture succeeded, so a failed one is tried again at the next resting
    // frame.
    dirty = false
    updates += 1
  }

  return {
    invalidate() {
      dirty = true
    },
    prepare({ moving, quality, strength, wetness }: ReflectionFrame) {
      shared.campusGroundAvailable.value = 0
      if (quality === 'balanced' || strength <= 0 || wetness <= 0 || camera.position.y < 0.3) return
      if (!moving && (dirty || !view.isSame())) capture()
      // Strength can reach 1.8 but the weight stops at 1. Before the first capture it stays 0.
      shared.campusGroundAvailable.value = updates > 0 ? Math.min(1, strength) : 0
    },
    get diagnostics() {
      return {
        updates,
        resolution: RESOLUTION,
        scenePassesPerCapture: 1,
        mode: 'rough planar ground with environment fallback',
        geometryModified: false,
      }
    },
  }
}
