// Pale grey but where the mask is painted. Unlike "reveal" it greys the tint too, which is all the colour of a layer.
uniform Picture _MaskTex;
uniform float _MaskOverView;  // 1: the mask covers the camera's view; 0: the picture

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv) * tint;
  vec4 cover = mix(Gray(picture), vec4(0.72, 0.72, 0.72, 1.0) * picture.a, 0.45);
  return mix(cover, picture, Read(_MaskTex, mix(uv, inView, _MaskOverView)).a);
}
