// A strip of landscape that slides to the left. It is never seen small, so it does without the slow reading of "scroll".
uniform float _AnimationTime;  // a way
uniform vec4 _MinMax;          // z: widths for each unit of that way

vec4 Shade() {
  vec2 at = vec2(fract(uv.x + _AnimationTime * _MinMax.z), uv.y);
  return textureLod(_MainTex.pages, OnPage(_MainTex, at), 0.0) * tint;
}
