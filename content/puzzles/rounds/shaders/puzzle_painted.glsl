// White in the picture's shape, under the paint of a texture that covers the camera's view.
uniform Picture _MaskTex;

vec4 Shade() { return Over(Read(_MaskTex, inView), vec4(1.0)) * Read(_MainTex, uv).a; }
