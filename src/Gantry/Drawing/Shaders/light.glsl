// The light of the whole game: sun from behind the viewer's left shoulder, sky from above, and light from the wooden table below.
uniform vec3 toLight;
uniform vec3 eye;

vec3 light(vec3 paint, vec3 normal, vec3 toEye, float openness, float shine, float glow, float lit) {
    float direct = clamp(dot(normal, toLight) * 0.86 + 0.14, 0.0, 1.0) * lit;
    vec3 sky = mix(vec3(0.25, 0.20, 0.19), vec3(0.38, 0.42, 0.51), normal.y * 0.5 + 0.5);
    vec3 c = paint * (sky * mix(openness * openness, openness, 0.35) + vec3(1.22, 1.10, 0.90) * direct * mix(1.0, openness, 0.45));
    c += paint * paint * vec3(0.27, 0.12, 0.07) * (1.0 - openness);
    vec3 halfway = normalize(toLight + toEye);
    c += vec3(1.0, 0.95, 0.86) * pow(max(dot(normal, halfway), 0.0), 10.0 + 80.0 * shine) * shine * 0.75 * lit * openness;
    float aside = 1.0 - max(dot(normal, toEye), 0.0);
    float rim = aside * aside * aside * (0.35 + 0.65 * max(normal.y, 0.0));
    c += mix(paint, vec3(0.8, 0.86, 1.0), 0.45) * rim * 0.34 * openness;
    return mix(c, paint * 1.22 + vec3(0.05, 0.02, 0.0), glow);
}

vec3 toScreen(vec3 c) {
    c *= 1.02;
    c /= 1.0 + max(c - 0.78, 0.0) * 0.55;
    return sqrt(clamp(c, 0.0, 1.0));
}
