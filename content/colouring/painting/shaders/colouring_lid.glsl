// An eye's surroundings: it blinks. A lid comes down, with lashes at its edge.
uniform float _Age;  // seconds
uniform vec4 _Eye;   // its middle and half its size, in the picture
uniform vec4 _Skin;

const vec4 kInk = vec4(0.227, 0.165, 0.302, 1.0);

float Closed(float at) { return 1.0 - smoothstep(0.08, 0.15, abs(_Age - at)); }

vec4 Shade() {
  float closed = max(max(Closed(0.25), Closed(0.6)), max(Closed(2.0), Closed(3.6)));
  vec2 from = (uv - _Eye.xy) / (1.2 * _Eye.zw);
  if (closed == 0.0 || dot(from, from) > 1.0) return vec4(0.0);
  float edge = mix(1.2, -0.5, closed) + 0.45 * from.x * from.x;
  if (from.y > edge || closed > 0.9 && from.y < edge - 0.3) return _Skin * tint;
  return from.y > edge - 0.3 ? kInk * tint : vec4(0.0);
}
