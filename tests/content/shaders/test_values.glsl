uniform float _Red = 1.0;
uniform vec2 _GreenBlue = vec2(0.0, 1.0);
vec4 Shade() { return vec4(_Red, _GreenBlue, 1.0); }
