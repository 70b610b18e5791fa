// A line in the material's colour around what is opaque. It needs that much empty room inside the picture's edges.
// It reads many pixels for each: draw it once into a texture, and show that.
uniform float _OutlineDist = 4.0;  // pixels of the picture
uniform float _Picture = 1.0;      // 0 leaves the picture itself out
uniform vec4 _FillColor;           // what stands in its place then

float MostOnRing(float radius, int count) {
  vec2 reach = radius / _MainTex.size, way = vec2(1.0, 0.0);
  float step = 6.2831853 / float(count), most = 0.0;
  mat2 turn = mat2(cos(step), sin(step), -sin(step), cos(step));
  for (int i = 0; i < count; ++i) {
    most = max(most, ReadOrClear(_MainTex, uv + reach * way).a);
    way = turn * way;
  }
  return most;
}

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv);
  // Where a picture's layers meet it is not quite opaque, and the line's colour would show there as a seam.
  float cover = mix(min(1.5 * picture.a, 1.0), picture.a, _Picture);
  vec4 inside = picture * _Picture + _FillColor * cover * (1.0 - _Picture);
  int some = cover < 1.0 ? 8 : 0;  // none inside; and a loop of unknown length is compiled in a fraction of the time
  float near = max(cover, max(MostOnRing(_OutlineDist, 2 * some), MostOnRing(_OutlineDist / 2.0, some)));
  return (inside + _Color * (near - cover)) * tint;
}
