// The picture flushed with the renderer's colour, as light and as detailed as it is.
vec4 Shade() {
  vec4 shown = Read(_MainTex, uv);
  vec3 flushed = mix(Gray(shown).rgb * tint.a, tint.rgb * shown.a, 0.55);
  return vec4(flushed, shown.a * tint.a) * _Color;
}
