// A finished page whose hero does something: drawn once without him, and once it is he alone.
uniform Picture _BehindTex;  // blue where he is, red and green where the paint lies that goes on behind him
uniform float _IsHero;
uniform float _Age;  // seconds, four in all
uniform vec4 _Page;  // each: its middle and half its size, in the picture
uniform vec4 _EyeA;
uniform vec4 _EyeB;
uniform vec4 _Treat;

const vec4 kInk = vec4(0.227, 0.165, 0.302, 1.0);

vec3 Behind(vec2 place) { return Read(_BehindTex, 0.5 + 0.5 * (place - _Page.xy) / _Page.zw).rgb; }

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

// Lines go on between two paints.
vec4 Scenery() {
  vec2 reach = 4.0 * _Page.zw / _BehindTex.size, across = vec2(reach.x, -reach.y);
  vec3 a = Behind(uv + reach), b = Behind(uv - reach), c = Behind(uv + across), d = Behind(uv - across);
  if (max(max(a.b, b.b), max(c.b, d.b)) < 0.5) return Read(_MainTex, Eat(uv));
  vec2 apart = abs(a.rg - b.rg) + abs(c.rg - d.rg);
  if (apart.x + apart.y > 0.006) return kInk;
  return Read(_MainTex, clamp(_Page.xy + (2.0 * Behind(uv).rg - 1.0) * _Page.zw, 0.01, 0.99));
}

float Closed(float at) { return 1.0 - smoothstep(0.08, 0.15, abs(_Age - at)); }

// Of the colours around an eye the one that most of them are like.
vec4 Skin(vec4 eye) {
  vec4 around[8];
  for (int i = 0; i < 8; ++i) {
    float angle = 0.7853982 * float(i);
    around[i] = Read(_MainTex, eye.xy + 1.5 * eye.zw * vec2(cos(angle), sin(angle)));
  }
  int best = 0;
  float least = 1000.0;
  for (int i = 0; i < 8; ++i) {
    float away = 0.0;
    for (int j = 0; j < 8; ++j) away += min(distance(around[i], around[j]), 0.3);
    if (away < least) { least = away; best = i; }
  }
  return around[best];
}

// A lid comes down, with lashes at its edge.
vec4 Blink(vec4 seen, vec4 eye, float closed) {
  vec2 from = (uv - eye.xy) / max(1.2 * eye.zw, vec2(0.0001));
  if (closed == 0.0 || dot(from, from) > 1.0) return seen;
  float edge = mix(1.2, -0.5, closed) + 0.45 * from.x * from.x;
  if (from.y > edge) return Skin(eye);
  return from.y > edge - 0.3 ? kInk : closed > 0.9 ? Skin(eye) : seen;
}

vec4 Hero() {
  float closed = max(max(Closed(0.25), Closed(0.6)), max(Closed(2.0), Closed(3.6)));
  vec4 seen = Blink(Blink(Read(_MainTex, uv), _EyeA, closed), _EyeB, closed);
  return seen * smoothstep(0.35, 0.65, Behind(uv).b);
}

vec4 Shade() { return (_IsHero > 0.5 ? Hero() : Scenery()) * tint; }
