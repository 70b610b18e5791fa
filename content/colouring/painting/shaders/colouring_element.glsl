// A region of a page: its shape, filled with the paint that lies at the same place of another texture.
#pragma clear_with_picture
uniform Picture _PaintTex;

vec4 Shade() { return Read(_PaintTex, uv) * Read(_MainTex, uv).a * tint; }
