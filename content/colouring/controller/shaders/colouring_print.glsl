// The whole picture, smaller, with round corners and a rim in the material's colour.
uniform float _OutlineDist = 16.0;  // the rim's width, in pixels of the picture; twice as much is left free around it

vec4 Shade() {
  vec2 place = (uv - 0.5) * _MainTex.size;
  vec2 size = _MainTex.size - 4.0 * _OutlineDist;
  float radius = 3.0 * _OutlineDist;
  vec2 corner = abs(place) - size / 2.0 + radius;
  float outside = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
  vec4 picture = Read(_MainTex, place / (size - 2.0 * _OutlineDist) + 0.5);
  vec4 print = mix(picture, _Color, smoothstep(-1.0, 1.0, outside + _OutlineDist));
  return print * smoothstep(2.0, -2.0, outside) * tint;
}
