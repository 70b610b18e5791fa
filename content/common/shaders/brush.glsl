// A round stamp with a soft rim that fills its square. A stamp in the shape of a picture is drawn with "sprite".
uniform float _Hardness = 0.7;  // the share of the radius that covers fully

vec4 Shade() {
  float fromCenter = length(uv * 2.0 - 1.0);
  return (1.0 - smoothstep(min(_Hardness, 0.99), 1.0, fromCenter)) * tint * _Color;
}
