/** One card: a rounded picture that slides within its frame as the card travels. */
export const cardVertex = `#version 300 es
in vec2 corner;
uniform vec4 uRect;
uniform vec2 uResolution;
out vec2 vLocal;
void main() {
  vLocal = vec2(corner.x, -corner.y) * uRect.zw;
  vec2 pixel = uRect.xy + vLocal;
  gl_Position = vec4(pixel.x / uResolution.x * 2.0 - 1.0, 1.0 - pixel.y / uResolution.y * 2.0, 0.0, 1.0);
}`

/**
 * The distance to the rounded outline is negative inside. Times uDpr it counts device pixels, so
 * mask is 0.5 on the outline and 1 from half a pixel inside, which smooths the edge. The picture
 * covers the card: its longer side is cropped, then both are divided by 1.08. For a square card
 * and a 2:1 image scale.x is 0.5 / 1.08 = 0.463, which leaves 0.537 spare, so at.x can move 0.268
 * either way while uShift stays within -1 and 1. The colour is multiplied by alpha before it is
 * written, and lensFragment divides by alpha to get it back.
 */
export const cardFragment = `#version 300 es
precision highp float;
in vec2 vLocal;
uniform sampler2D tMap;
uniform vec2 uSize;
uniform vec2 uImage;
uniform float uRadius;
uniform float uAlpha;
uniform float uReady;
uniform float uShift;
uniform float uDpr;
uniform vec3 uPlaceholder;
out vec4 color;
void main() {
  float radius = min(uRadius, min(uSize.x, uSize.y) * 0.5);
  vec2 q = abs(vLocal) - uSize * 0.5 + radius;
  float edge = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
  float mask = clamp(0.5 - edge * uDpr, 0.0, 1.0);
  float card = uSize.x / uSize.y;
  float image = uImage.x / max(uImage.y, 1.0);
  // a little closer than the frame, so that there is room to slide
  vec2 scale = (image > card ? vec2(card / image, 1.0) : vec2(1.0, image / card)) / 1.08;
  vec2 at = vec2(vLocal.x, -vLocal.y) / uSize * scale + 0.5;
  at.x += uShift * (1.0 - scale.x) * 0.5;
  vec3 picture = mix(uPlaceholder, texture(tMap, at).rgb, uReady);
  float alpha = mask * uAlpha;
  color = vec4(picture * alpha, alpha);
}`

/**
 * The corners are clip coordinates already, so they cover the whole target when they run from -1
 * to 1. Nothing is passed on: lensFragment finds its place from gl_FragCoord, which counts from
 * the bottom, hence its flip of uCenter.y. There s runs from 0 at uInner inside the outline to 1
 * at uOuter outside. At 0 both ramp and slope are 0, so the scene is read unmoved. At 0.5 ramp is
 * 0.5 and slope peaks at 16 * 0.0625 = 1; at 1 slope is 0 again. So swirl and parted colours
 * belong to this band, while the lift stays full beyond it.
 */
export const lensVertex = `#version 300 es
in vec2 corner;
void main() { gl_Position = vec4(corner, 0.0, 1.0); }`

/** The strip seen through the lens: flat inside its outline, lifted, swirled and parted into colours outside. */
export const lensFragment = `#version 300 es
precision highp float;
const int TAPS = 12;
uniform sampler2D tScene;
uniform vec2 uResolution;
uniform float uDpr;
uniform vec2 uCenter;
uniform vec2 uHalf;
uniform float uAngle;
uniform float uExponent;
uniform float uInner;
uniform float uOuter;
uniform float uFlow;
uniform float uCurl;
uniform float uDispersion;
uniform float uStrength;
uniform float uSceneAlpha;
out vec4 color;
vec2 turn(vec2 v, float angle) {
  float c = cos(angle), s = sin(angle);
  return vec2(c * v.x - s * v.y, s * v.x + c * v.y);
}
vec2 shorten(vec2 step, vec2 texels) {
  return step * min(1.0, 3.0 / max(length(step * texels), 0.0001));
}
void main() {
  vec2 p = gl_FragCoord.xy / uDpr;
  vec2 uv = p / uResolution;
  vec2 rel = p - vec2(uCenter.x, uResolution.y - uCenter.y);
  vec2 local = turn(rel, -uAngle);
  vec2 k = max(abs(local) / uHalf, 0.00001);
  float nd = pow(pow(k.x, uExponent) + pow(k.y, uExponent), 1.0 / uExponent);
  vec2 gradient = pow(k, vec2(uExponent - 1.0)) * sign(local) / uHalf * pow(nd, 1.0 - uExponent);
  float steep = max(length(gradient), 0.000001);
  float edge = (nd - 1.0) / steep;
  vec2 normal = turn(gradient / steep, uAngle);
  vec2 along = vec2(-normal.y, normal.x);
  float s = clamp((edge + uInner) / (uInner + uOuter), 0.0, 1.0);
  float ramp = s * s * s * (s * (6.0 * s - 15.0) + 10.0);
  float slope = 16.0 * s * s * (1.0 - s) * (1.0 - s);
  float reach = rel.x / (uResolution.x * 0.5);
  float side = smoothstep(0.02, 0.3, abs(reach)) * (uCurl == 0.0 ? sign(reach) : uCurl);
  float lift = ramp * side * uFlow * uStrength;
  vec2 swirl = along * along.y * side * slope * uFlow * uStrength * 0.35;
  vec2 shifted = uv + (vec2(0.0, -lift) - swirl) / uResolution;
  // bent places would otherwise pick a coarser picture and blur
  vec2 texels = vec2(textureSize(tScene, 0));
  vec2 dx = shorten(dFdx(shifted), texels);
  vec2 dy = shorten(dFdy(shifted), texels);
  vec4 seen = textureGrad(tScene, shifted, dx, dy);
  vec2 spread = vec2(0.0, side * slope * uFlow * uStrength) / uResolution * uDispersion;
  float width = length(spread * texels);
  if (seen.a > 0.002 && width > 0.25) {
    vec3 base = seen.rgb / seen.a;
    vec3 sum = vec3(0.0);
    vec3 weights = vec3(0.0);
    for (int tap = 0; tap < TAPS; tap++) {
      float at = (float(tap) + 0.5) / float(TAPS);
      vec4 one = textureGrad(tScene, shifted + spread * (at - 0.5), dx, dy);
      vec3 weight = max(1.0 - abs(at - vec3(0.15, 0.5, 0.85)) * 2.6, 0.0) * one.a;
      sum += one.rgb / max(one.a, 0.0001) * weight;
      weights += weight;
    }
    vec3 parted = mix(base, sum / max(weights, 0.0001), clamp(2.0 * weights, 0.0, 1.0));
    seen.rgb = mix(seen.rgb, clamp(parted, 0.0, 1.0) * seen.a, smoothstep(0.25, 1.5, width));
  }
  color = seen * uSceneAlpha;
}`
