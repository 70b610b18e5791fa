// A white core in a halo of the stamp's colour.
vec4 Shade() {
  float fromCenter = length(uv * 2.0 - 1.0);
  float halo = 1.0 - smoothstep(0.2, 1.0, fromCenter);
  return mix(tint * halo * halo, vec4(1.0), 1.0 - smoothstep(0.06, 0.24, fromCenter));
}
