// What a finished page is cut into while its hero does something: he alone, or the page without him.
uniform Picture _BehindTex;  // blue where he is, red and green where the paint lies that goes on behind him
uniform float _IsHero;
uniform vec4 _Page;  // its middle and half its size, in the picture

const vec4 kInk = vec4(0.227, 0.165, 0.302, 1.0);

vec3 Behind(vec2 place) { return Read(_BehindTex, 0.5 + 0.5 * (place - _Page.xy) / _Page.zw).rgb; }

// Lines go on between two paints.
vec4 Scenery() {
  vec2 reach = 4.0 * _Page.zw / _BehindTex.size, across = vec2(reach.x, -reach.y);
  vec3 a = Behind(uv + reach), b = Behind(uv - reach), c = Behind(uv + across), d = Behind(uv - across);
  if (max(max(a.b, b.b), max(c.b, d.b)) < 0.5) return Read(_MainTex, uv);
  vec2 apart = abs(a.rg - b.rg) + abs(c.rg - d.rg);
  if (apart.x + apart.y > 0.006) return kInk;
  return Read(_MainTex, clamp(_Page.xy + (2.0 * Behind(uv).rg - 1.0) * _Page.zw, 0.01, 0.99));
}

vec4 Hero() { return Read(_MainTex, uv) * smoothstep(0.35, 0.65, Behind(uv).b); }

vec4 Shade() { return _IsHero > 0.5 ? Hero() : Scenery(); }
