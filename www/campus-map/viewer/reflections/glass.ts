/*
 * Picks the glass plane with the best score for the resting camera and lays one reflector over it.
 * The owner attaches a model, then calls prepare before each frame is drawn; the capture itself
 * happens during drawing, in the hook set by captureWhenChanged. While the view moves, the chosen
 * mirror and its last picture stay, and a new choice waits until it rests. The counter in captures
 * links invalidate to that hook.
 */
import {
  BufferGeometry,
  Float32BufferAttribute,
  Frustum,
  type Material,
  Matrix4,
  type Object3D,
  type PerspectiveCamera,
  Quaternion,
  type Scene,
  type ShaderMaterial,
  Vector3,
} from 'three'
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
import { extractGlassPlanes, type GlassPlane } from './glass-planes'

const RESOLUTION = 768
const FARTHEST = 260

/**
 * The reflector clones these uniforms and fills in those that are null. The five samples weigh 0.4
 * + 4 * 0.15 = 1, so blurring keeps the brightness. Opacity grows as the view gets flatter: at
 * strength 0.8 it is about 0.02 head-on and 0.52 at a grazing angle.
 */
const shader = {
  name: 'CampusGlass',
  uniforms: {
    color: { value: null },
    tDiffuse: { value: null },
    textureMatrix: { value: null },
    strength: { value: 0.8 },
    facadeNormal: { value: new Vector3() },
  },
  vertexShader: MIRROR_VERTEX_SHADER,
  fragmentShader: /* glsl */ `
uniform vec3 color;
uniform sampler2D tDiffuse;
uniform float strength;
uniform vec3 facadeNormal;
varying vec4 vCoord;
varying vec3 vWorld;
void main() {
  vec2 waves = vec2(sin(0.6 * vWorld.y), cos(0.3 * vWorld.x + 0.5 * vWorld.z)) * 0.0002;
  vec2 uv = vCoord.xy / vCoord.w + waves;
  vec2 s = vec2(0.0013);
  vec3 base = 0.4 * texture2D(tDiffuse, uv).rgb
    + 0.15 * (texture2D(tDiffuse, uv + s).rgb + texture2D(tDiffuse, uv - s).rgb
    + texture2D(tDiffuse, uv + vec2(s.x, -s.y)).rgb + texture2D(tDiffuse, uv + vec2(-s.x, s.y)).rgb);
  float facing = min(1.0, abs(dot(normalize(cameraPosition - vWorld), facadeNormal)));
  float f0 = pow((1.52 - 1.0) / (1.52 + 1.0), 2.0);
  float fresnel = f0 + (1.0 - f0) * pow(1.0 - facing, 5.0);
  gl_FragColor = vec4(base * color, clamp(strength * fresnel * 0.65, 0.0, 0.65));
  #include <tonemapping_fragment>
  #include <colorspace_fragment>
}`,
}

/**
 * Asked again for each choice and each frame, because finish and visibility can change after the
 * planes were extracted.
 */
const isVisibleGlass = ({ source }: GlassPlane) => finishOf(source) === 'glass' && isShown(source)

/** One mirror, over the glass wall that matters most from where one stands. */
export function createGlassReflection(scene: Scene, camera: PerspectiveCamera) {
  let root: Object3D | null = null
  let planes: GlassPlane[] = []
  let active: { plane: GlassPlane; mirror: Reflector; state: { captured: boolean } } | undefined
  const captures = newCaptures()

  function disposeActive() {
    if (active) disposeMirror(active.mirror)
    active = undefined
  }

  function activate(plane: GlassPlane | undefined) {
    // The same plane keeps its mirror, and with it the picture already captured.
    if (plane === active?.plane) return
    disposeActive()
    if (!plane) return
    // A reflector mirrors along its own z axis. The world corners are therefore moved to the
    // origin and turned to face +z, and the mirror's own rotation and position bring them back.
    const turn = new Quaternion().setFromUnitVectors(new Vector3(0, 0, 1), plane.normal)
    const origin = plane.normal.clone().multiplyScalar(plane.distance)
    const geometry = new BufferGeometry()
      .setAttribute('position', new Float32BufferAttribute(plane.vertices, 3))
      .translate(-origin.x, -origin.y, -origin.z)
      .applyQuaternion(turn.clone().invert())
    geometry.computeVertexNormals()

    const mirror = new Reflector(geometry, {
      textureWidth: RESOLUTION,
      textureHeight: RESOLUTION,
      color: 0xd5e5e8,
      clipBias: 0.0003,
      multisample: 4,
      shader,
    })
    mirror.name = 'Cached existing glass facade reflection'
    mirror.quaternion.copy(turn)
    // A small step off the wall keeps the mirror from flickering against the glass it covers.
    mirror.position.copy(origin).addScaledVector(plane.normal, 0.012)
    mirror.renderOrder = 3
    Object.assign(mirror.material, { transparent: true, depthWrite: false })
    uniformsOf(mirror).facadeNormal!.value.copy(plane.normal)
    const state = captureWhenChanged(mirror, scene, camera, captures)
    scene.add(mirror)
    active = { plane, mirror, state }
  }

  const offset = new Vector3()
  function scoreOf(plane: GlassPlane, frustum: Frustum) {
    offset.subVectors(camera.position, plane.center)
    const distance = offset.length()
    // How far the camera stands in front of the plane; negative behind it.
    const before = offset.dot(plane.normal)
    if (distance > FARTHEST || before < 1 || !isVisibleGlass(plane) || !frustum.intersectsBox(plane.bounds))
      return 0
    // Large, near and squarely seen walls win. Area 100 seen from 60 straight ahead gives 100 * 60
    // / 60 / 3600, about 0.028. The floor of 64 stops the distance from counting further within 8
    // units.
    const score = (plane.area * before) / distance / Math.max(64, distance ** 2)
    // The current wall gets a bonus, so two walls of similar score don't swap the mirror back and
    // forth, which would cost a new capture each time.
    return plane === active?.plane ? 1.2 * score : score
  }

  function choosePlane() {
    // This also refreshes matrixWorldInverse, which the frustum needs.
    camera.updateMatrixWorld()
    const view = new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse)
    const frustum = new Frustum().setFromProjectionMatrix(view)
    let best: GlassPlane | undefined
    let bestScore = 0
    for (const plane of planes) {
      const score = scoreOf(plane, frustum)
      if (score <= bestScore) continue
      best = plane
      bestScore = score
    }
    return best
  }

  return {
    attach(next: Object3D | null) {
      if (next === root) return
      disposeActive()
      root = next
      planes = extractGlassPlanes(root)
    },
    prepare({ moving, quality, strength }: ReflectionFrame) {
      const isOn = quality !== 'balanced' && strength > 0
      captures.allowed = !moving
      // At rest, undefined removes the mirror, be it for want of a fitting wall or because
      // reflections are off. In motion it is at most hidden.
      if (!moving) activate(isOn ? choosePlane() : undefined)
      if (!active) return
      const { plane, mirror, state } = active
      // A mirror that has not captured yet would show an empty picture in motion, when captures
      // are not allowed.
      mirror.visible = isOn && isVisibleGlass(plane) && (!moving || state.captured)
      uniformsOf(mirror).strength!.value = strength
    },
    invalidate() {
      captures.changes += 1
    },
    get diagnostics() {
      const shown = active?.mirror.visible ? active : undefined
      return {
        availablePlanes: planes.length,
        activePlanes: shown ? 1 : 0,
        activeMaterial: shown ? ([shown.plane.source.material].flat() as Material[])[0]!.name : null,
        maximumActivePlanes: 1,
        updates: captures.made,
        retainDuringMotion: true,
        frustumCulled: true,
        resolution: RESOLUTION,
      }
    },
  }
}

const uniformsOf = (mirror: Reflector) => (mirror.material as ShaderMaterial).uniforms
