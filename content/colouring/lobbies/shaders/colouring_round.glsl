// A round piece of the picture.
vec4 Shade() { return Read(_MainTex, uv) * (1.0 - smoothstep(0.94, 0.98, length(uv * 2.0 - 1.0))) * tint; }
