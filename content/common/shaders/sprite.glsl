// The picture as it is, in the material's colour.
vec4 Shade() { return Read(_MainTex, uv) * tint * _Color; }
