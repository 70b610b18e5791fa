// A page on which one blinks and dances. What is around him gives way like rubber.
uniform float _Age;  // seconds, four in all
uniform vec4 _Hero;  // each: its middle and half its size, in the picture
uniform vec4 _EyeA;
uniform vec4 _EyeB;
uniform vec4 _Treat;

float Closed(float at) { return 1.0 - smoothstep(0.06, 0.13, abs(_Age - at)); }

const float kLid = 1.12;  // of the eye's size

vec2 Blink(vec2 place, vec4 eye, float closed) {
  vec2 from = (place - eye.xy) / max(eye.zw * kLid, vec2(0.0001));
  if (max(abs(from.x), abs(from.y)) > 1.0) return place;
  return vec2(place.x, eye.y + eye.w * kLid * clamp(from.y / (1.0 - 0.88 * closed), -1.0, 1.0));
}

// Four bites from the side of him who sits in the middle, and then a new one grows. Where it is gone, what lies on
// its other side goes on.
vec2 Eat(vec2 place) {
  vec2 extent = max(_Treat.zw, vec2(0.0001)), from = (place - _Treat.xy) / extent;
  if (max(abs(from.x), abs(from.y)) > 1.0) return place;
  float side = _Treat.x < 0.5 ? 1.0 : -1.0, bites = clamp(floor((_Age - 0.2) / 0.6), 0.0, 4.0);
  float edge = 1.2 - 0.6 * bites - 0.2 * abs(sin(4.2 * from.y + bites));
  float regrown = 2.4 * smoothstep(3.2, 3.8, _Age) - 1.2;
  return side * from.x > edge && from.y > regrown ? vec2(clamp(_Treat.x - side * extent.x * 1.05, 0.01, 0.99), place.y) : place;
}

vec4 Shade() {
  vec2 from = (uv - _Hero.xy) / max(_Hero.zw, vec2(0.0001));
  vec2 toEdge = min(uv, 1.0 - uv);
  float near = (1.0 - smoothstep(0.75, 1.5, length(from))) * smoothstep(0.0, 0.07, min(toEdge.x, toEdge.y));
  float power = near * smoothstep(0.5, 0.9, _Age) * (1.0 - smoothstep(3.3, 3.9, _Age));
  float aboveFeet = 0.5 + 0.5 * from.y;
  float beat = 6.2831853 * (_Age - 0.5);
  vec2 place = uv;
  place.x -= power * aboveFeet * 0.16 * _Hero.z * sin(beat);
  place.y -= power * aboveFeet * 0.13 * _Hero.w * abs(sin(beat));
  float closed = max(max(Closed(0.25), Closed(0.6)), max(Closed(2.0), Closed(3.6)));
  return Read(_MainTex, Eat(Blink(Blink(place, _EyeA, closed), _EyeB, closed))) * tint;
}
