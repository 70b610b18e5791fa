// A round stamp of a pattern that lies still in the world, so that stamps join without a seam.
uniform Picture _PattTex;

vec4 Shade() { return ReadRepeated(_PattTex, world / 1.5) * (1.0 - smoothstep(0.94, 1.0, length(uv * 2.0 - 1.0))) * tint; }
