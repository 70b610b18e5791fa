// Grey where the mask is empty, in its colours where the mask is painted.
uniform Picture _MaskTex;
uniform float _MaskOverView;  // 1: the mask covers the camera's view; 0: the picture
uniform float _Cover = 1.0;   // how much of the grey is seen: 0 hides what isn't painted

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv);
  float painted = Read(_MaskTex, mix(uv, inView, _MaskOverView)).a;
  return mix(Gray(picture) * _Cover, picture, painted) * tint * _Color;
}
