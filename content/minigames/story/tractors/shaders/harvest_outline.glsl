// The picture's outline, drawn within its edge. A breath of its colours stays: several crops are equally round.
const vec4 kInk = vec4(0.33, 0.22, 0.16, 1.0);
const float kWidth = 8.0;  // pixels of the picture

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv);
  float inside = 1.0;
  for (int i = 0; i < 12; ++i) {
    float angle = 6.2831853 * float(i) / 12.0;
    inside = min(inside, ReadOrClear(_MainTex, uv + kWidth / _MainTex.size * vec2(cos(angle), sin(angle))).a);
  }
  return mix(kInk * picture.a, picture * 0.4, inside) * tint;
}
