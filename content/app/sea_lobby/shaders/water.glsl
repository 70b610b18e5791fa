// What swims in the sea, bent by the ripples and with their light on it. Both textures show the whole view.
uniform Picture _ElementTexture;
uniform Picture _WaveTextire;

vec4 Shade() {
  float ripple = Read(_WaveTextire, inView).a;
  vec4 seen = Read(_ElementTexture, inView + vec2(0.006, 0.012) * ripple) * vec4(0.72, 0.82, 0.9, 0.9);
  return Over(vec4(0.16 * ripple), seen);
}
