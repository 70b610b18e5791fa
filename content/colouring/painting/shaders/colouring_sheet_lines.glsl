// Lines on a sheet: printed, so that they shimmer through paint, or of white wax, which paint leaves free.
#pragma clear_with_picture
uniform Picture _PaintTex;
uniform vec4 _Sheet;  // where in the world it lies: its corner and its size
uniform float _Wax;

vec4 Shade() {
  vec3 paint = Read(_PaintTex, (world - _Sheet.xy) / _Sheet.zw).rgb;
  float bare = smoothstep(0.85, 1.0, min(paint.r, min(paint.g, paint.b)));
  vec4 wax = vec4(mix(vec3(1.0), vec3(0.93, 0.95, 0.98), bare), 1.0);
  vec4 printed = mix(vec4(0.0, 0.0, 0.0, 0.14), tint, bare);
  return mix(printed, wax, _Wax) * Read(_MainTex, uv).a;
}
