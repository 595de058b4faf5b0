/*
 * Lays a reflector over each water mesh that is flat and wide enough, as found when a model is
 * attached. The mirrors share one captures record: prepare sets whether they may capture and must
 * run before the frame is drawn, and invalidate makes each of them capture again at its next draw
 * at rest. In motion they go on showing their last picture, with a cheaper shader path.
 */
import { Mesh, type Object3D, type PerspectiveCamera, type Scene, type ShaderMaterial, Vector3 } from 'three'
import { Reflector } from 'three/addons/objects/Reflector.js'
import { isShown } from '../shared/features'
import {
  captureWhenChanged,
  disposeMirror,
  finishOf,
  MIRROR_VERTEX_SHADER,
  newCaptures,
  type ReflectionFrame,
} from './capture'

const RESOLUTION = 1024
const SMALLEST_SURFACE = 600
const TALLEST_SURFACE = 0.2

/**
 * Ripples fade out as one pixel spans from 0.3 to 1.5 units, where they would only shimmer. The
 * four extra samples for a settled view weigh 0.5 together, so brightness stays the same. Water
 * seen from straight above reflects about 2 percent before strength is applied, and opacity never
 * exceeds 0.8.
 */
const shader = {
  name: 'CampusWater',
  uniforms: {
    color: { value: null },
    tDiffuse: { value: null },
    textureMatrix: { value: null },
    strength: { value: 0.5 },
    settledDetail: { value: 1 },
  },
  vertexShader: MIRROR_VERTEX_SHADER,
  fragmentShader: /* glsl */ `
uniform vec3 color;
uniform sampler2D tDiffuse;
uniform float strength;
uniform float settledDetail;
varying vec4 vCoord;
varying vec3 vWorld;
void main() {
  vec2 w = vWorld.xz;
  float detail = 1.0 - smoothstep(0.3, 1.5, length(fwidth(w)));
  vec2 ripple = vec2(sin(2.3 * w.x + 1.1 * w.y), cos(5.4 * w.y - 1.8 * w.x))
    + 0.35 * vec2(cos(6.1 * w.y), sin(8.0 * w.x + 2.2 * w.y));
  vec2 uv = clamp(vCoord.xy / vCoord.w + ripple * 0.0007 * detail, 0.002, 0.998);
  vec3 base = texture2D(tDiffuse, uv).rgb;
  if (settledDetail > 0.5) {
    vec2 s = vec2(0.0004, 0.0008) * (1.0 + 0.4 * ripple.x);
    base = 0.5 * base + 0.125 * (texture2D(tDiffuse, uv + s).rgb + texture2D(tDiffuse, uv - s).rgb
      + texture2D(tDiffuse, uv + vec2(s.x, -s.y)).rgb + texture2D(tDiffuse, uv + vec2(-s.x, s.y)).rgb);
  }
  float f0 = pow((1.333 - 1.0) / (1.333 + 1.0), 2.0);
  float fresnel = f0 + (1.0 - f0) * pow(1.0 - min(1.0, abs(normalize(cameraPosition - vWorld).y)), 5.0);
  gl_FragColor = vec4(base * color, clamp(strength * fresnel * 0.8, 0.0, 0.8));
  #include <tonemapping_fragment>
  #include <colorspace_fragment>
}`,
}

/** Mirrors over the large, flat waters of the model. */
export function createWaterReflection(scene: Scene, camera: PerspectiveCamera) {
  let root: Object3D | null = null
  let surfaces: { source: Mesh; mirror: Reflector; state: { captured: boolean } }[] = []
  const captures = newCaptures()

  function addMirror(source: Mesh) {
    // A copy in world coordinates: it can be reshaped and disposed of without touching the model's
    // own geometry.
    const geometry = source.geometry.clone().applyMatrix4(source.matrixWorld)
    geometry.computeBoundingBox()
    const box = geometry.boundingBox!
    const size = box.getSize(new Vector3())
    // The footprint is that of the bounding box, so a winding or slanting shape counts as larger
    // than its real surface. A rejected copy is disposed of at once.
    if (size.y > TALLEST_SURFACE || size.x * size.z < SMALLEST_SURFACE) return geometry.dispose()

    const height = (box.min.y + box.max.y) / 2
    // The surface is brought to height 0 and turned to face +z, the direction a reflector mirrors
    // along. The rotation below lays it flat again.
    geometry.translate(0, -height, 0).rotateX(Math.PI / 2)
    const mirror = new Reflector(geometry, {
      textureWidth: RESOLUTION,
      textureHeight: RESOLUTION,
      color: 0xe0eeeb,
      clipBias: 0.0005,
      multisample: 4,
      shader,
    })
    mirror.name = 'Cached shoreline reflection'
    mirror.rotation.x = -Math.PI / 2
    // Slightly above the water, so the two don't flicker: a surface from 1.95 to 2.05 has its
    // middle at 2 and its mirror at 2.035.
    mirror.position.y = height + 0.035
    mirror.renderOrder = 2
    Object.assign(mirror.material, { transparent: true, depthWrite: false })
    const state = captureWhenChanged(mirror, scene, camera, captures)
    scene.add(mirror)
    surfaces.push({ source, mirror, state })
  }

  return {
    attach(next: Object3D | null) {
      // Meshes added later to the same root are not picked up; only another root starts a new
      // search.
      if (next === root) return
      for (const { mirror } of surfaces) disposeMirror(mirror)
      surfaces = []
      root = next
      root?.updateMatrixWorld(true)
      root?.traverse((node) => {
        if (node instanceof Mesh && finishOf(node) === 'water') addMirror(node)
      })
    },
    prepare({ moving, quality, strength }: ReflectionFrame) {
      // Read by the drawing hooks of all the mirrors, so one assignment serves them all.
      captures.allowed = !moving
      for (const { source, mirror, state } of surfaces) {
        // In motion, a mirror without a capture stays hidden, as it may not make one then.
        mirror.visible =
          isShown(source) && (!moving || state.captured) && quality !== 'balanced' && strength > 0
        const { uniforms } = mirror.material as ShaderMaterial
        uniforms.strength!.value = strength
        uniforms.settledDetail!.value = moving ? 0 : 1
      }
    },
    invalidate() {
      captures.changes += 1
    },
    get diagnostics() {
      return {
        surfaces: surfaces.length,
        updates: captures.made,
        mode: 'cached planar shoreline',
        retainDuringMotion: true,
      }
    },
  }
}
