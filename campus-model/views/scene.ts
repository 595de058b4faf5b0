/*
 * Sets up a three.js scene with sun, sky, land and fog, and offers two functions on the window to
 * drive it. openCampus loads a model and swaps its water for mirrors; look then draws one still
 * picture from a given view. There is no animation loop, so the canvas changes only when look is
 * called, and openCampus has to finish first for the campus to be in it.
 */
import {
  ACESFilmicToneMapping,
  BackSide,
  DirectionalLight,
  FogExp2,
  HemisphereLight,
  Mesh,
  MeshStandardMaterial,
  PerspectiveCamera,
  PlaneGeometry,
  PMREMGenerator,
  Scene,
  ShaderMaterial,
  SphereGeometry,
  Vector3,
  WebGLRenderer,
} from 'three'
import { GLTFLoader } from 'three/examples/jsm/loaders/GLTFLoader.js'
import { Reflector } from 'three/examples/jsm/objects/Reflector.js'

/** Metres east, north and up. */
type Spot = [number, number, number]

export interface View {
  from: Spot
  to: Spot
  /**
   * The camera's vertical field of view in degrees.
   */
  angle: number
}

declare global {
  interface Window {
    openCampus: (model: string) => Promise<void>
    look: (view: View) => void
  }
}

/**
 * three.js has y up and z toward the south here, so north changes its sign: [214, -640, 6] becomes
 * (214, 6, 640).
 */
const inScene = ([east, north, up]: Spot) => new Vector3(east, up, -north)
const sunDirection = new Vector3(-0.45, 0.62, 0.65).normalize()

/**
 * Keeps the drawn frame, so a screenshot taken some time after the single render still finds it.
 */
const renderer = new WebGLRenderer({ antialias: true, preserveDrawingBuffer: true })
renderer.setSize(innerWidth, innerHeight)
renderer.toneMapping = ACESFilmicToneMapping
renderer.shadowMap.enabled = true
document.body.append(renderer.domElement)

const scene = new Scene()
// Thickens with the square of the distance: about 5 percent at 1000 metres. The sky's own shader
// takes no part in it.
scene.fog = new FogExp2('#cfe0e4', 0.00022)
scene.add(new HemisphereLight('#dcebf2', '#8f9a78', 0.55))
const sun = new DirectionalLight('#fff0dc', 2.7)
sun.castShadow = true
sun.shadow.mapSize.set(4096, 4096)
sun.shadow.normalBias = 0.1
scene.add(sun, sun.target)

/** Blue above, pale toward the land, with a few soft clouds. */
const sky = new Mesh(
  new SphereGeometry(9000, 48, 24),
  new ShaderMaterial({
    side: BackSide,
    depthWrite: false,
    vertexShader: `varying vec3 way; void main() {
      way = position; gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0); }`,
    fragmentShader: `varying vec3 way;
      float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
      float noise(vec2 p) { vec2 i = floor(p), f = fract(p); f = f * f * (3.0 - 2.0 * f);
        return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + 1.0), f.x), f.y); }
      void main() {
        vec3 d = normalize(way);
        vec3 blue = mix(vec3(0.62, 0.80, 0.86), vec3(0.10, 0.30, 0.50), smoothstep(0.0, 0.55, d.y));
        vec2 p = d.xz / (d.y + 0.22) * 1.7;
        float cloud = noise(p) * 0.55 + noise(p * 2.3) * 0.3 + noise(p * 5.1) * 0.15;
        float shown = smoothstep(0.52, 0.74, cloud) * smoothstep(0.02, 0.16, d.y);
        gl_FragColor = vec4(mix(blue, vec3(0.97, 0.98, 0.96), shown * 0.85), 1.0); }`,
  }),
)
scene.add(sky)

// In many pieces: one huge face loses its depth close to the eye.
const land = new Mesh(
  new PlaneGeometry(16000, 16000, 32, 32),
  new MeshStandardMaterial({ color: '#93ab78', roughness: 1 }),
)
// A plane is made upright, facing z; this lays it down facing up. It sits a little below zero so
// that it doesn't flicker through ground at that height.
land.rotation.x = -Math.PI / 2
land.position.y = -0.4
scene.add(land)

const probe = new Scene()
probe.add(sky.clone())
// The light from all round comes from the sky alone. The far limit of 20000 has to lie beyond the
// sky's radius of 9000, or the sky would be cut away.
scene.environment = new PMREMGenerator(renderer).fromScene(probe, 0, 1, 20000).texture
scene.environmentIntensity = 0.45

/** The lakes mirror what stands round them, more so the flatter one looks. */
function mirror({ geometry }: Mesh) {
  // A copy, because the steps below move the vertices themselves.
  const surface = geometry.clone()
  surface.computeBoundingBox()
  const height = surface.boundingBox!.max.y
  // Reflector takes the surface's local z as the side that mirrors, so the flat lake is brought to
  // height zero and stood upright. The mesh is then laid down again and lifted: a vertex at height
  // 3 goes to 0 and ends at 3.
  surface.translate(0, -height, 0).rotateX(Math.PI / 2)
  // Reflector fills these three uniforms itself, so color has to be declared although the shader
  // doesn't use it. The share of the reflection runs from 0.25 looking straight down to 0.87 along
  // the surface, and the ripples weaken with distance, to half at 50 metres.
  const water = new Reflector(surface, {
    textureWidth: 1600,
    textureHeight: 900,
    multisample: 4,
    shader: {
      name: 'Lake',
      uniforms: { color: { value: null }, tDiffuse: { value: null }, textureMatrix: { value: null } },
      vertexShader: `uniform mat4 textureMatrix; varying vec4 place; varying vec3 world; void main() {
        place = textureMatrix * vec4(position, 1.0); world = (modelMatrix * vec4(position, 1.0)).xyz;
        gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0); }`,
      fragmentShader: `uniform sampler2D tDiffuse; varying vec4 place; varying vec3 world; void main() {
        vec3 eye = cameraPosition - world;
        float near = 1.0 / (1.0 + length(eye) * 0.02);
        vec2 wave = vec2(sin(world.z * 1.9 + sin(world.x * 0.7)), sin(world.x * 1.3 + world.z * 2.7)) * 0.004 * near;
        vec3 seen = texture2D(tDiffuse, place.xy / place.w + wave).rgb;
        float flat_ = 1.0 - abs(normalize(eye).y);
        vec3 deep = vec3(0.07, 0.23, 0.29);
        gl_FragColor = vec4(mix(deep, seen, 0.25 + 0.62 * pow(flat_, 3.0)), 1.0);
        #include <tonemapping_fragment>
        #include <colorspace_fragment>
      }`,
    },
  })
  water.rotation.x = -Math.PI / 2
  water.position.y = height
  return water
}

window.openCampus = async (model) => {
  const { scene: campus } = await new GLTFLoader().loadAsync(model)
  scene.add(campus)
  const lakes: Mesh[] = []
  campus.traverse((node) => {
    if (!(node instanceof Mesh)) return
    node.castShadow = true
    node.receiveShadow = true
    const material = node.material as MeshStandardMaterial
    // Lakes are known only by their material's name, in upper or lower case, so renaming it in the
    // model leaves them without a mirror.
    if (/water/i.test(material.name)) lakes.push(node)
  })
  for (const lake of lakes) {
    scene.add(mirror(lake))
    // The old surface lies at the same height and would fight with the mirror for the same pixels.
    lake.visible = false
  }
}

window.look = ({ from, to, angle }) => {
  // The far limit of 12000 leaves room for the sky's far side, which is more than 9000 metres away
  // from a camera off the centre.
  const camera = new PerspectiveCamera(angle, innerWidth / innerHeight, 0.5, 12000)
  camera.position.copy(inScene(from))
  camera.lookAt(inScene(to))
  // Half the width of the square that gets shadows. Smaller means sharper, as the shadow map has a
  // fixed size: a view over 240 metres gives about 349, one over 866 metres would give 1099 and is
  // held at 900.
  const reach = Math.min(900, 60 + inScene(from).distanceTo(inScene(to)) * 1.2)
  sun.target.position.copy(inScene(to))
  // With the sun 2500 metres from its target and a far limit of 5000, the target lies midway in
  // the shadow's depth.
  sun.position.copy(sun.target.position).addScaledVector(sunDirection, 2500)
  Object.assign(sun.shadow.camera, { left: -reach, right: reach, top: reach, bottom: -reach, far: 5000 })
  // The new limits take effect only once the projection is computed again.
  sun.shadow.camera.updateProjectionMatrix()
  renderer.render(scene, camera)
}
