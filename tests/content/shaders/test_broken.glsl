uniform float _Amount = 0.5;
vec4 Shade() {
  return vec4(_Amuont);
}
