// Mud in blotches, but for what the mask says was wiped.
uniform Picture _MaskTex;

vec4 Shade() {
  vec4 picture = Read(_MainTex, uv) * tint;
  float blotches = smoothstep(-0.5, 0.7, sin(uv.x * 17.0 + 2.0 * sin(uv.y * 9.0)) + sin(uv.y * 21.0 + 2.0 * sin(uv.x * 11.0)));
  vec3 mud = mix(vec3(0.62, 0.46, 0.31), vec3(0.47, 0.33, 0.21), blotches);
  vec4 cover = vec4(mix(Gray(picture).rgb * vec3(0.85, 0.66, 0.48), mud * picture.a, 0.68), picture.a);
  return mix(cover, picture, Read(_MaskTex, inView).a);
}
