/*
 * Builds the sky from the three.js Sky object and changes its fragment shader by text: noise
 * functions go in front, and the colouring of clouds, evening and haze goes right before the line
 * that writes the colour. The weatherCloud uniform links the two sides.
 */
import { Sky } from 'three/addons/objects/Sky.js'

/**
 * Has to match the library's shader letter for letter, as it marks the place for the clouds.
 */
const OUTPUT = 'gl_FragColor = vec4( texColor, 1.0 );'

/**
 * Random values at the corners of a grid, blended smoothly in between; the result stays between 0
 * and 1.
 */
const noise = /* glsl */ `
uniform float weatherCloud;
float cloudHash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float cloudValue(vec2 p) {
  vec2 i = floor(p);
  vec2 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(cloudHash(i), cloudHash(i + vec2(1, 0)), f.x),
    mix(cloudHash(i + vec2(0, 1)), cloudHash(i + vec2(1, 1)), f.x), f.y);
}
`

/**
 * Runs inside the library's main function and uses its texColor, direction and vSunDirection. The
 * three noise weights add up to 1, and the lower bound of 0.08 keeps the division finite at and
 * below the horizon.
 */
const clouds = /* glsl */ `
// As bright as a picture can show, not as the sky is; and warm along the horizon while the sun is low.
float evening = (1.0 - smoothstep(0.38, 0.6, vSunDirection.y)) * (1.0 - smoothstep(0.0, 0.4, direction.y));
texColor = 0.55 * pow(texColor, vec3(1.0 / 2.4)) * mix(vec3(1.0), vec3(1.45, 1.02, 0.68), evening);
vec2 cloudAt = direction.xz / max(direction.y + 0.18, 0.08) * 2.4;
float cloudy = 0.57 * cloudValue(cloudAt) + 0.28 * cloudValue(2.1 * cloudAt) + 0.15 * cloudValue(4.3 * cloudAt);
float cloudShare = smoothstep(0.49, 0.73, cloudy) * smoothstep(0.015, 0.2, direction.y);
texColor = mix(texColor, vec3(0.95, 1.02, 1.08) * (1.1 + 0.8 * cloudy), 0.78 * cloudShare);
texColor = mix(texColor, vec3(0.65, 0.73, 0.81) * (1.0 + 0.45 * cloudy), 0.88 * weatherCloud);
// From high above one sees past the end of the land: there is more of it, in haze.
texColor = mix(texColor, vec3(0.34, 0.38, 0.41), smoothstep(0.02, 0.2, -direction.y));
`

/** Daylight with drifts of cloud, and the veil of the weather over it. */
export function createSky() {
  const sky = new Sky()
  sky.name = 'Daylight atmosphere'
  sky.scale.setScalar(20_000)
  sky.renderOrder = -150 // after the ground, which hides most of it, and before the flat map, which leaves no depth
  const { material } = sky
  const { uniforms } = material
  uniforms.turbidity!.value = 3
  uniforms.rayleigh!.value = 2.2
  uniforms.mieCoefficient!.value = 0.003
  uniforms.mieDirectionalG!.value = 0.82
  uniforms.cloudCoverage!.value = 0 // the library's own clouds
  // At 0 there is no veil; at 1 it covers 88 percent of the colour.
  uniforms.weatherCloud = { value: 0 }
  // Replacing a text that isn't there would change nothing and raise no error, so the clouds would
  // just be gone.
  if (!material.fragmentShader.includes(OUTPUT)) throw new Error('The sky of the 3D library has changed')
  material.fragmentShader = noise + material.fragmentShader.replace(OUTPUT, clouds + OUTPUT)
  return sky
}
