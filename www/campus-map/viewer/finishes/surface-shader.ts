/*
 * Splices GLSL into the stock shaders of three.js at named chunks. The vertex part passes on world
 * position, normal and optional attributes; the fragment part then sets colour, roughness, normal,
 * environment light and final output, in that order. The fragment steps end up in one main
 * function, so later ones read variables such as grain, seam, wet and campusHeight that the colour
 * step declares. Defines on the material choose the branches, and CAMPUS_SURFACE selects the
 * pattern.
 */
import { ShaderChunk } from 'three'
import { EARLIER_BUILD } from '../earlier/build'
import { GROUND_REFLECTION_SHADER } from '../reflections/ground-uniforms'
import { GLAZING_INTERIOR_SHADER, SURFACE_NOISE_SHADER } from './surface-noise'

/**
 * Inserted into both stages, because a varying has to be declared alike on either side.
 */
const varyings = /* glsl */ `
varying vec3 vCampusWorld;
varying vec3 vCampusNormal;
#ifdef CAMPUS_BEVEL
  varying vec3 vCampusEdge;
#endif
#ifdef CAMPUS_PANE_UV
  varying vec2 vCampusPane;
#endif
#ifdef CAMPUS_INTERIOR
  varying vec4 vCampusInterior;
#endif
`

const vertexHead = /* glsl */ `
${varyings}
#ifdef CAMPUS_BEVEL
  attribute vec3 campusEdgeDistance;
#endif
#ifdef CAMPUS_PANE_UV
  attribute vec2 campusPaneUv;
#endif
#ifdef CAMPUS_INTERIOR
  attribute vec4 campusInterior;
#endif
`

/**
 * Runs where transformed and objectNormal already exist. The instance matrix has to be applied
 * here, since transformed doesn't contain it; without it, every instance would show the pattern of
 * the same spot. The normal isn't brought to length one, so the fragment side normalizes it before
 * use.
 */
const vertexBody = /* glsl */ `
mat4 campusPlace = modelMatrix;
#ifdef USE_INSTANCING
  campusPlace = modelMatrix * instanceMatrix;
#endif
vCampusWorld = (campusPlace * vec4(transformed, 1.0)).xyz;
vCampusNormal = mat3(campusPlace) * objectNormal;
#ifdef CAMPUS_BEVEL
  vCampusEdge = campusEdgeDistance;
#endif
#ifdef CAMPUS_PANE_UV
  vCampusPane = campusPaneUv;
#endif
#ifdef CAMPUS_INTERIOR
  vCampusInterior = campusInterior;
#endif
`

/**
 * Blend 0 shows the current scan, 1 the next. The macro reads campusScanUv, which the colour step
 * declares, so it can only be used from there on.
 */
const fadingScan = /* glsl */ `
  uniform sampler2D campusNextAlbedo;
  uniform sampler2D campusNextRough;
  uniform sampler2D campusNextNormal;
  uniform float campusScanBlend;
  #define CAMPUS_SCANNED(now, next) mix(texture2D(now, campusScanUv), texture2D(next, campusScanUv), campusScanBlend).rgb
`
/**
 * Drops its second argument, so the shared code may name the campusNext samplers even though this
 * variant never declares them.
 */
const plainScan = '#define CAMPUS_SCANNED(now, next) texture2D(now, campusScanUv).rgb'

/**
 * The noise has to come before the glazing, which calls campusHash and campusJoint: GLSL knows a
 * function only after its declaration.
 */
const fragmentHead = /* glsl */ `
${varyings}
uniform float campusWetness;
uniform float campusDiffuseIBL;
uniform float campusSpecularIBL;
#ifdef CAMPUS_SCAN
  uniform sampler2D campusAlbedoMap;
  uniform sampler2D campusRoughMap;
  uniform sampler2D campusScanNormal;
  uniform float campusScanScale;
  uniform vec2 campusScanStrength;
  uniform vec3 campusScanMean;
  ${EARLIER_BUILD ? plainScan : fadingScan}
#endif
${GROUND_REFLECTION_SHADER}
${SURFACE_NOISE_SHADER}
#ifdef CAMPUS_INTERIOR
  ${GLAZING_INTERIOR_SHADER}
#endif
`

/** Colour; leaves height, seam and the rest for the steps that follow. */
const surfaces = /* glsl */ `
vec3 cw = vCampusWorld;
float grain = campusNoise(cw * 13.0);
float macro = campusNoise(cw * 0.16);
float detail = (1.0 - smoothstep(160.0, 650.0, distance(cameraPosition, cw)))
  * (1.0 - smoothstep(0.12, 0.8, length(fwidth(cw))));
vec3 faceNormal = normalize(cross(dFdx(cw), dFdy(cw)) + vec3(0.0, 1e-12, 0.0));
float upright = abs(faceNormal.y);
vec3 along = normalize(vec3(faceNormal.z, 0.0, -faceNormal.x) + vec3(0.00001, 0.0, 0.0));
vec2 st = upright > 0.65 ? cw.xz : vec2(dot(cw, along), cw.y);
float wet = campusWetness * smoothstep(0.65, 0.95, upright) * (0.55 + 0.45 * smoothstep(0.18, 0.8, macro));
float campusHeight = 0.0;
float seam = 0.0;
#ifdef CAMPUS_PANE_UV
  float pane = campusHash(vec3(floor(vCampusPane + 0.0001), 2.0));
#else
  float pane = campusHash(vec3(floor(st / vec2(1.4, 3.2)), 2.0));
#endif

#if CAMPUS_SURFACE == 0 || CAMPUS_SURFACE == 10
  float mineral = campusNoise(cw * 1.6);
  diffuseColor.rgb *= 0.91 + 0.12 * macro + 0.045 * (mineral - 0.5) + 0.075 * (grain - 0.5) * detail;
  diffuseColor.rgb *= 1.0 - 0.055 * exp(-0.25 * max(cw.y, 0.0)) * (1.0 - upright);
  campusHeight = (grain - 0.5) * 0.003 * detail;
  #if CAMPUS_SURFACE == 10
    seam = campusJoint(st, vec2(1.2, 0.6), 0.008) * detail;
    diffuseColor.rgb *= 1.0 - 0.22 * seam;
    campusHeight -= 0.006 * seam;
  #endif
#elif CAMPUS_SURFACE == 1
  #ifdef CAMPUS_PANE_UV
    seam = campusJoint(vCampusPane, vec2(1.0), 0.009) * detail;
    vec2 within = fract(vCampusPane);
    campusHeight = sin(PI * within.x) * sin(PI * within.y) * 0.003 * detail;
  #else
    campusHeight = sin(0.8 * st.x) * cos(0.6 * st.y) * 0.004 * detail;
  #endif
  diffuseColor.rgb *= mix(0.78, 1.12, pane) * (1.0 - 0.45 * seam);
#elif CAMPUS_SURFACE == 3
  diffuseColor.rgb *= 0.85 + 0.17 * macro + 0.17 * grain * detail;
  campusHeight = (grain - 0.5) * 0.005 * detail;
#elif CAMPUS_SURFACE == 4
  seam = campusJoint(st, vec2(1.2, 0.6), 0.014) * detail;
  float slab = campusHash(vec3(floor(st / vec2(1.2, 0.6)), 4.0));
  float mineral = campusNoise(cw * 2.7);
  diffuseColor.rgb *= mix(0.86 + 0.15 * macro + 0.10 * slab + 0.06 * (mineral - 0.5), 0.62, seam);
  campusHeight = (grain - 0.5) * 0.002 * detail - 0.008 * seam;
#elif CAMPUS_SURFACE == 5
  diffuseColor.rgb *= 0.78 + 0.3 * macro + 0.09 * grain * detail;
#elif CAMPUS_SURFACE == 6
  // Waves that are finer than two pixels would show as rings that aren't there.
  float footprint = length(fwidth(cw.xz));
  float ripples = 1.0 - smoothstep(0.15, 0.8, footprint);
  float waves = 1.0 - smoothstep(0.5, 1.2, footprint);
  float wavelets = 1.0 - smoothstep(0.22, 0.55, footprint);
  diffuseColor.rgb *= 0.88 + 0.18 * campusNoise(vec3(cw.x * 0.045, cw.z * 0.045, 9.0));
  campusHeight = 0.004 * sin(2.3 * cw.x + 1.1 * cw.z) * waves + 0.002 * sin(5.4 * cw.z - 1.8 * cw.x) * wavelets
    + 0.0008 * sin(11.0 * cw.x + 3.2 * cw.z) * ripples;
#elif CAMPUS_SURFACE == 7
  diffuseColor.rgb *= 0.9 + 0.08 * macro + 0.05 * campusNoise(cw * 0.65) + 0.025 * (grain - 0.5) * detail;
  campusHeight = (grain - 0.5) * 0.003 * detail;
  wet *= step(-0.05, cw.y);
#elif CAMPUS_SURFACE == 8
  seam = campusJoint(st, vec2(4.0), 0.012) * detail;
  float sheet = campusHash(vec3(floor(st / 4.0), 5.0));
  diffuseColor.rgb *= 0.88 + 0.10 * macro + 0.055 * sheet - 0.12 * seam;
  campusHeight = (grain - 0.5) * 0.003 * detail - 0.003 * seam;
#elif CAMPUS_SURFACE == 11
  float cells = campusJoint(st, vec2(0.17), 0.003) * detail;
  float modules = campusJoint(st, vec2(1.02, 1.7), 0.016) * detail;
  diffuseColor.rgb = mix(diffuseColor.rgb, vec3(0.13, 0.17, 0.21), 0.5 * cells + 0.5 * modules);
#elif CAMPUS_SURFACE == 13
  vec2 tileFootprint = fwidth(st);
  float tileDetail = 1.0 - smoothstep(0.035, 0.16, max(tileFootprint.x, tileFootprint.y));
  float tile = campusHash(vec3(floor(st / vec2(0.12, 0.24)), 3.0));
  seam = campusJoint(st, vec2(0.12, 0.24), 0.002) * tileDetail;
  diffuseColor.rgb *= 0.95 + 0.06 * macro + (0.16 * (tile - 0.5) - 0.18 * seam) * tileDetail;
  campusHeight = -0.0015 * seam + (grain - 0.5) * 0.001 * tileDetail;
#endif

#ifdef CAMPUS_GROUND
  diffuseColor.rgb *= 1.0 - 0.16 * wet;
#endif
#ifdef CAMPUS_SCAN
  vec2 campusScanUv = st / campusScanScale;
  vec3 scanned = CAMPUS_SCANNED(campusAlbedoMap, campusNextAlbedo);
  diffuseColor.rgb *= mix(vec3(1.0), clamp(scanned / campusScanMean, 0.35, 1.8), campusScanStrength.x);
#endif
`

/**
 * Joints and grain roughen the surface: 0.7 with grain 0.5 and a full seam becomes 0.82. Wetness
 * is mixed in last so that neither pattern nor scan can undo it; at wet 0.5, a roughness of 0.9
 * drops to 0.59.
 */
const roughness = /* glsl */ `
#if CAMPUS_SURFACE == 0 || CAMPUS_SURFACE == 3 || CAMPUS_SURFACE == 4 || CAMPUS_SURFACE == 8 || CAMPUS_SURFACE == 10 || CAMPUS_SURFACE == 13
  roughnessFactor = clamp(roughnessFactor + 0.15 * (grain - 0.5) * detail + 0.12 * seam, 0.08, 1.0);
#elif CAMPUS_SURFACE == 1
  roughnessFactor = clamp(roughnessFactor + 0.045 * pane + 0.2 * seam, 0.06, 0.5);
#endif
#ifdef CAMPUS_SCAN
  roughnessFactor = clamp(roughnessFactor + 0.22 * (CAMPUS_SCANNED(campusRoughMap, campusNextRough).r - 0.5), 0.06, 1.0);
#endif
#ifdef CAMPUS_GROUND
  roughnessFactor = mix(roughnessFactor, 0.28, wet);
#endif
`

/** Flat between the edges, turned towards the neighbour close to them. */
const bevel = /* glsl */ `
#ifdef CAMPUS_BEVEL
  float toEdge = min(vCampusEdge.x, min(vCampusEdge.y, vCampusEdge.z));
  vec3 across = cross(dFdx(vViewPosition), dFdy(vViewPosition));
  float span = dot(across, across);
  vec3 flatNormal = span > 0.0 && span < 1e20 ? across * inversesqrt(span) : normal;
  if (dot(flatNormal, normal) < 0.0) flatNormal = -flatNormal;
  normal = normalize(mix(flatNormal, normal, 0.7 * (1.0 - smoothstep(0.0, 0.08, toEdge))));
#endif
`

/**
 * Both cross products are taken from the bevelled normal before the bump changes it, and both
 * blocks share them. The bump tilts the normal by the screen-space slope of campusHeight; the 1e-8
 * keeps normalize from getting a zero vector when the surface is seen edge-on. The scan derives
 * its tangents from how campusScanUv changes between pixels, so the geometry needs no tangent
 * attribute. Where the UVs don't change, unit is 0 and the normal stays as it was.
 */
const normals = /* glsl */ `
vec3 surfaceX = dFdx(-vViewPosition);
vec3 surfaceY = dFdy(-vViewPosition);
vec3 acrossY = cross(surfaceY, normal);
vec3 acrossX = cross(normal, surfaceX);
#ifdef CAMPUS_BUMP
  float turn = dot(surfaceX, acrossY);
  normal = normalize(max(abs(turn), 1e-8) * normal
    - sign(turn) * (dFdx(campusHeight) * acrossY + dFdy(campusHeight) * acrossX));
  nonPerturbedNormal = normal;
#endif
#ifdef CAMPUS_SCAN
  vec3 scanNormal = CAMPUS_SCANNED(campusScanNormal, campusNextNormal) * 2.0 - 1.0;
  scanNormal.xy *= campusScanStrength.y * detail;
  vec2 uvX = dFdx(campusScanUv);
  vec2 uvY = dFdy(campusScanUv);
  vec3 tangent = acrossY * uvX.x + acrossX * uvY.x;
  vec3 bitangent = acrossY * uvX.y + acrossX * uvY.y;
  float longest = max(dot(tangent, tangent), dot(bitangent, bitangent));
  float unit = longest == 0.0 ? 0.0 : inversesqrt(longest);
  normal = normalize(tangent * (scanNormal.x * unit) + bitangent * (scanNormal.y * unit)
    + normal * max(0.1, scanNormal.z));
#endif
`

/**
 * The chunk before this fills both values from the environment map and the one after it consumes
 * them, so they can only be scaled here. Ambient light is kept in another variable and stays
 * unchanged.
 */
const light = /* glsl */ `
#if defined(RE_IndirectDiffuse)
  iblIrradiance *= campusDiffuseIBL;
#endif
#if defined(RE_IndirectSpecular)
  radiance *= campusSpecularIBL;
#endif
`

/**
 * Reflection grows as the view gets flatter. Seen head-on, facing is 1 and a pane keeps 0.96 of
 * its room; at 0.5 it keeps 0.93, and at 0 only the specular light is left. Wet ground follows the
 * same curve from 0.025 upwards, scaled by wet.
 */
const coat = /* glsl */ `
// Just above 1 the power below would be no number, and one such pixel blackens every reflection.
float facing = min(1.0, abs(dot(normalize(cameraPosition - vCampusWorld), normalize(vCampusNormal))));
#ifdef CAMPUS_GROUND
  if (campusGroundAvailable > 0.001 && wet > 0.001) {
    vec4 mirrored = campusGroundReflection(vCampusWorld, roughnessFactor);
    float share = wet * (0.025 + 0.975 * pow(1.0 - facing, 5.0)) * mirrored.a;
    outgoingLight = outgoingLight * (1.0 - share) + mirrored.rgb * share;
  }
#endif
#ifdef CAMPUS_INTERIOR
  vec3 room = campusGlazingDepth(vCampusWorld, normalize(vCampusNormal), vCampusInterior);
  outgoingLight = room * (1.0 - (0.04 + 0.96 * pow(1.0 - facing, 5.0))) + totalSpecular;
#endif
`

const after = (shader: string, chunk: string, code: string) => {
  const include = `#include <${chunk}>`
  // A plain replace would return the text unchanged if a chunk were renamed, and the finish would
  // vanish without an error.
  if (!shader.includes(include)) throw new Error(`The 3D library has no shader chunk ${chunk}`)
  return shader.replace(include, `${include}\n${code}`)
}
/**
 * The call with empty code only borrows the check for the chunk; the include itself stays in place
 * for the replace that follows.
 */
const before = (shader: string, chunk: string, code: string) =>
  after(shader, chunk, '').replace(`#include <${chunk}>`, `${code}\n#include <${chunk}>`)

export const patchVertexShader = (shader: string) =>
  after(before(shader, 'common', vertexHead), 'worldpos_vertex', vertexBody)

export function patchFragmentShader(shader: string) {
  // The bevel has to land inside this chunk, ahead of the line that saves nonPerturbedNormal, so
  // that the saved copy is bevelled too. Right at an edge the smooth normal has a share of 0.7, at
  // a distance of 0.04 it has 0.35, and from 0.08 on the face is flat.
  const start = ShaderChunk.normal_fragment_begin.replace(
    'vec3 nonPerturbedNormal',
    `${bevel}\nvec3 nonPerturbedNormal`,
  )
  let patched = after(shader, 'common', fragmentHead)
  // By now diffuseColor holds the base colour, the map and any vertex colours, so the patterns
  // multiply what is already there.
  patched = after(patched, 'color_fragment', surfaces)
  patched = after(patched, 'roughnessmap_fragment', roughness)
  // An include can't be edited from outside, so its expanded text takes its place.
  patched = after(patched, 'normal_fragment_begin', '').replace('#include <normal_fragment_begin>', start)
  patched = after(patched, 'normal_fragment_maps', normals)
  patched = after(patched, 'lights_fragment_maps', light)
  // The next chunk writes outgoingLight to the pixel, which makes this the last place to change
  // it.
  return before(patched, 'opaque_fragment', coat)
}
