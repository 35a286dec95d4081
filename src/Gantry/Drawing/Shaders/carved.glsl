// Adds details that are visible only when a figure is near: knife marks, brush strokes and reflections of the room.
// surface: x = how dull it is, y = how deep the knife marks are, z = how metallic, w = how glazed. The shader of the corners calculates
// this, because it hardly changes within a triangle.
vec4 carved(vec3 place, vec3 n, vec4 paint, vec3 matter, vec3 grain, vec3 cut, vec4 surface) {
    float dull = surface.x;
    // brush strokes, which run up and down
    float stroke = sin(grain.x * 83.0 + 2.0 * cut.x + 2.2 * sin(grain.z * 67.0 + grain.y * 5.0 + 2.0 * cut.z));
    paint.rgb *= 1.0 + dull * (0.055 * stroke + 0.075 * cut.y);
    n = normalize(n + surface.y * (0.055 * cut + vec3(0.0, 0.0, 0.03 * stroke)));

    // The room is a dark table below and a bright window above. Metal reflects it in its own colour, and glaze adds white light.
    float back = reflect(normalize(place - eye), n).y;
    paint.rgb *= mix(1.0, mix(0.48, 0.94, smoothstep(-0.3, 0.3, back + 0.05 * stroke)), surface.z);
    vec4 c = dressed(place, n, paint, matter);
    c.rgb += c.a * surface.w * vec3(0.2, 0.19, 0.16) * smoothstep(0.42, 0.5, back) * (1.0 - smoothstep(0.72, 0.8, back));
    return c;
}
