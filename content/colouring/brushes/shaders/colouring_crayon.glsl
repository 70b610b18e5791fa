// Wax on rough paper: the grain lies still, and the stamp's rim reaches only its peaks.
vec4 Shade() {
  vec2 cell = floor(mat2(26.0, 15.0, -15.0, 26.0) * world);
  vec3 mixed = fract(cell.xyx * 0.1031);
  mixed += dot(mixed, mixed.yzx + 33.33);
  float grain = fract((mixed.x + mixed.y) * mixed.z);
  float pressure = 1.0 - smoothstep(0.55, 1.0, length(uv * 2.0 - 1.0));
  return 0.45 * clamp((pressure * 1.02 - grain) * 2.5, 0.0, 1.0) * tint;
}
