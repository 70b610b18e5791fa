// Mud in blotches, but for what the mask says was wiped. Olive: no animal has a coat of that colour.
uniform Picture _MaskTex;

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv) * tint;
  float blotches = smoothstep(-0.5, 0.7, sin(uv.x * 17.0 + 2.0 * sin(uv.y * 9.0)) + sin(uv.y * 21.0 + 2.0 * sin(uv.x * 11.0)));
  vec3 mud = mix(vec3(0.50, 0.46, 0.30), vec3(0.32, 0.29, 0.18), blotches);
  vec4 cover = vec4(mix(Gray(picture).rgb * vec3(0.80, 0.74, 0.52), mud * picture.a, 0.68), picture.a);
  return mix(cover, picture, Read(_MaskTex, uv).a);
}
