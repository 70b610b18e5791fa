#pragma clear_with_picture
vec4 Shade() { return Read(_MainTex, uv).a * tint; }
