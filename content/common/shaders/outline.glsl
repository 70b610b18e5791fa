// A line in the material's colour around what is opaque. It needs that much empty room inside the picture's edges.
// It reads many pixels for each: draw it once into a texture, and show that.
uniform float _OutlineDist = 4.0;  // pixels of the picture
uniform float _Picture = 1.0;      // 0 leaves the picture itself out
uniform vec4 _FillColor;           // what stands in its place then

float MostOnRing(float radius, int count) {
  vec2 reach = radius / _MainTex.size;
  float most = 0.0;
  for (int i = 0; i < count; ++i) {
    float angle = 6.2831853 * float(i) / float(count);
    most = max(most, ReadOrClear(_MainTex, uv + reach * vec2(cos(angle), sin(angle))).a);
  }
  return most;
}

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv);
  // Where a picture's layers meet it is not quite opaque, and the line's colour would show there as a seam.
  float cover = mix(min(1.5 * picture.a, 1.0), picture.a, _Picture);
  vec4 inside = picture * _Picture + _FillColor * cover * (1.0 - _Picture);
  float near = max(cover, max(MostOnRing(_OutlineDist, 16), MostOnRing(_OutlineDist / 2.0, 8)));
  return (inside + _Color * (near - cover)) * tint;
}
