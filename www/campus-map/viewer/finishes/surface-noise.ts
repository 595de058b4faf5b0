/** Noise and joints, shared by all surfaces. */
export const SURFACE_NOISE_SHADER = /* glsl */ `
float campusHash(vec3 p) {
  p = fract(p * 0.1031);
  p += dot(p, p.yzx + 33.33);
  return fract((p.x + p.y) * p.z);
}

float campusNoise(vec3 p) {
  vec3 i = floor(p);
  vec3 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec4 low = vec4(campusHash(i), campusHash(i + vec3(1, 0, 0)), campusHash(i + vec3(0, 1, 0)), campusHash(i + vec3(1, 1, 0)));
  vec4 high = vec4(campusHash(i + vec3(0, 0, 1)), campusHash(i + vec3(1, 0, 1)), campusHash(i + vec3(0, 1, 1)), campusHash(i + vec3(1, 1, 1)));
  vec4 z = mix(low, high, f.z);
  vec2 y = mix(z.xy, z.zw, f.y);
  return mix(y.x, y.y, f.x);
}

float campusJoint(vec2 uv, vec2 size, float width) {
  vec2 cell = fract(uv / size);
  vec2 edge = min(cell, 1.0 - cell) * size;
  vec2 a = max(fwidth(uv), vec2(0.002));
  vec2 line = 1.0 - smoothstep(vec2(width), width + a, edge);
  return max(line.x, line.y) * (1.0 - smoothstep(0.3, 1.0, max(a.x, a.y) / min(size.x, size.y)));
}
`

/** A room behind each pane, found by following the view into a box. */
export const GLAZING_INTERIOR_SHADER = /* glsl */ `
vec3 campusGlazingDepth(vec3 world, vec3 normal, vec4 interior) {
  #ifdef CAMPUS_SKYLIGHT
    vec3 u = vec3(1, 0, 0), v = vec3(0, 0, -1), n = vec3(0, 1, 0);
    float depth = 4.6;
  #else
    vec3 u = normalize(vec3(normal.z, 0.0, -normal.x) + vec3(0.00001, 0, 0)), v = vec3(0, 1, 0), n = normal;
    float depth = 5.2;
  #endif
  vec3 view = normalize(world - cameraPosition);
  vec3 ray = vec3(dot(view, u), dot(view, v), max(0.035, -dot(view, n)));
  vec2 size = max(interior.zw, vec2(0.1));
  vec2 cell = floor(interior.xy / size);
  vec2 origin = clamp(interior.xy - cell * size, vec2(0.001), size - 0.001);

  vec2 side = mix(vec2(-1.0), vec2(1.0), step(vec2(0.0), ray.xy));
  vec2 wall = mix(origin, size - origin, step(vec2(0.0), ray.xy)) / max(abs(ray.xy), vec2(0.0001));
  float back = depth / ray.z;
  float way = min(min(wall.x, wall.y), back);
  vec3 hit = vec3(origin, 0.0) + ray * way;

  vec3 tint = vec3(0.115, 0.132, 0.133);
  bool isFlat = wall.y < wall.x && wall.y < back;
  if (isFlat) tint = side.y > 0.0 ? vec3(0.22, 0.225, 0.213) : vec3(0.105, 0.117, 0.115);
  tint *= 0.52 + 0.64 * exp(-0.34 * hit.z);
  vec2 planes = min(hit.xy, size - hit.xy);
  tint *= mix(0.55, 1.0, smoothstep(0.0, 0.3, min(planes.x, planes.y)));
  float joints = campusJoint(hit.xz, vec2(1.2, 0.6), 0.008);
  if (isFlat && side.y < 0.0) tint *= 1.0 - 0.15 * joints;
  tint *= mix(0.86, 1.12, campusHash(vec3(cell, 8.0)));

  #ifdef CAMPUS_SKYLIGHT
    float radius = 0.5 * min(size.x, size.y);
    float rim = smoothstep(radius - 0.6, radius, distance(origin, 0.5 * size));
    tint = mix(tint, vec3(0.065, 0.089, 0.091), 0.7 * rim);
  #else
    float slab = (1.0 - smoothstep(0.06, 0.15, origin.y)) * smoothstep(0.003, 0.015, origin.y);
    tint = mix(tint, vec3(0.19, 0.205, 0.201), 0.8 * slab);
  #endif
  return tint * vec3(0.79, 0.94, 0.97);
}
`
