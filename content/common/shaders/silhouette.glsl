// The picture's shape, in one colour.
vec4 Shade() { return Read(_MainTex, uv).a * tint * _Color; }
