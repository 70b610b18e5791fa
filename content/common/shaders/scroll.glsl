// A picture that repeats, and slides to the left as any of three values grows: _Offset, _Move or _AnimationTime.
uniform vec2 _Tiling = vec2(1.0);  // how often it repeats
uniform vec2 _Offset;              // in sizes of the picture
uniform float _Move;               // a time
uniform float _Speed = 1.0;        // widths for each unit of that time
uniform float _AnimationTime;      // a way
uniform vec4 _MinMax;              // z: widths for each unit of that way

vec4 Shade() {
  vec2 shift = fract(_Offset + vec2(_Move * _Speed + _AnimationTime * _MinMax.z, 0.0));
  return ReadRepeated(_MainTex, uv * _Tiling + shift) * tint * _Color;
}
