// A picture that appears on a sheet wherever nobody has painted.
#pragma clear_with_picture
uniform Picture _PaintTex;
uniform vec4 _Sheet;  // where in the world it lies: its corner and its size

vec4 Shade() {
  vec3 paint = Read(_PaintTex, (world - _Sheet.xy) / _Sheet.zw).rgb;
  return Read(_MainTex, uv) * tint * smoothstep(0.85, 1.0, min(paint.r, min(paint.g, paint.b)));
}
