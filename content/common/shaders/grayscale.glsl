// The picture without its colours.
vec4 Shade() { return Gray(Read(_MainTex, uv)) * tint * _Color; }
