import { type IUniform, Matrix4, type Texture } from 'three'

/** One record for every finish: what the wet ground mirrors. */
export const groundReflectionUniforms = {
  campusGroundMap: { value: null } as IUniform<Texture | null>,
  /** From a world position to the capture. */
  campusGroundMatrix: { value: new Matrix4() },
  campusGroundAvailable: { value: 0 },
}

/** The blurred capture at a place, and how much it counts. */
export const GROUND_REFLECTION_SHADER = /* glsl */ `
uniform sampler2D campusGroundMap;
uniform mat4 campusGroundMatrix;
uniform float campusGroundAvailable;

vec4 campusGroundReflection(vec3 world, float rough) {
  vec4 p = campusGroundMatrix * vec4(world, 1.0);
  vec2 uv = p.xy / max(p.w, 0.0001);
  vec2 near = smoothstep(vec2(0.0), vec2(0.06), uv) * smoothstep(vec2(0.0), vec2(0.06), 1.0 - uv);
  float valid = step(0.0001, p.w) * near.x * near.y;
  float bias = 2.0 + 3.0 * rough;
  vec2 s = vec2(0.003, 0.006) * (1.0 + 2.0 * rough);
  #define CAMPUS_TAP(o) texture2D(campusGroundMap, uv + (o), bias).rgb
  vec3 colour = 0.28 * CAMPUS_TAP(vec2(0.0));
  colour += 0.12 * (CAMPUS_TAP(vec2(s.x, 0.0)) + CAMPUS_TAP(vec2(-s.x, 0.0))
    + CAMPUS_TAP(vec2(0.0, s.y)) + CAMPUS_TAP(vec2(0.0, -s.y)));
  colour += 0.06 * (CAMPUS_TAP(s) + CAMPUS_TAP(-s) + CAMPUS_TAP(vec2(s.x, -s.y)) + CAMPUS_TAP(vec2(-s.x, s.y)));
  return vec4(colour, valid * campusGroundAvailable);
}
`
