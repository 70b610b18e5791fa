// A finished page without its hero, who eats meanwhile from what lies on it.
uniform Picture _CutTex;  // in place of the whole page
uniform float _Age;       // seconds, four in all
uniform vec4 _Treat;      // its middle and half its size, in the picture

// Two bites from the side of him who sits in the middle, so that it can still be recognised, and then it is whole
// again. Where it is gone, what lies on its other side goes on.
vec2 Eat(vec2 place) {
  vec2 extent = max(_Treat.zw, vec2(0.0001)), from = (place - _Treat.xy) / extent;
  if (max(abs(from.x), abs(from.y)) > 1.0) return place;
  float side = _Treat.x < 0.5 ? 1.0 : -1.0, bites = clamp(floor((_Age + 0.4) / 1.2), 0.0, 2.0);
  float edge = 1.2 - 0.6 * bites - 0.2 * abs(sin(4.2 * from.y + bites));
  float regrown = 2.4 * smoothstep(3.2, 3.8, _Age) - 1.2;
  return side * from.x > edge && from.y > regrown ? vec2(clamp(_Treat.x - side * extent.x * 1.05, 0.01, 0.99), place.y) : place;
}

vec4 Shade() { return Read(_CutTex, Eat(uv)) * tint; }
