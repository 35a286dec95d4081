// Shadows of everything that never moves, found in a shadow map. 0 = in shadow, 1 = lit.
uniform sampler2D shadows;
uniform mat4 toShadows;

float reached(vec2 at, float depth) { return depth > texture(shadows, at).r ? 0.0 : 1.0; }

float softShade(vec3 place, float spread) {
    vec3 s = (toShadows * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    if (s.x < 0.0 || s.y < 0.0 || s.x > 1.0 || s.y > 1.0) return 1.0;
    float sum = 0.0;
    for (int x = -2; x <= 2; x++)
        for (int y = -2; y <= 2; y++) sum += reached(s.xy + vec2(x, y) * spread, s.z - 0.0012);
    return sum / 25.0;
}

float quickShade(vec3 place) {
    vec3 s = (toShadows * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    return reached(s.xy, s.z);
}
