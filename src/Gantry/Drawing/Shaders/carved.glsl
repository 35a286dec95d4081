// What one sees of a figure only when it stands before one's eyes: the knife, the brush, and the room in its polish.
// surface: how much is dull, how far it was cut, what is metal, what is glazed; the same all over a triangle, so it is worked out at its corners
vec4 carved(vec3 place, vec3 n, vec4 paint, vec3 matter, vec3 grain, vec3 cut, vec4 surface) {
    float dull = surface.x;
    // hairs of the brush, which was led up and down
    float stroke = sin(grain.x * 83.0 + 2.0 * cut.x + 2.2 * sin(grain.z * 67.0 + grain.y * 5.0 + 2.0 * cut.z));
    paint.rgb *= 1.0 + dull * (0.055 * stroke + 0.075 * cut.y);
    n = normalize(n + surface.y * (0.055 * cut + vec3(0.0, 0.0, 0.03 * stroke)));

    // the room: a dark table below, the bright window above; metal shows it in its own colour, glaze on top of it
    float back = reflect(normalize(place - eye), n).y;
    paint.rgb *= mix(1.0, mix(0.48, 0.94, smoothstep(-0.3, 0.3, back + 0.05 * stroke)), surface.z);
    vec4 c = dressed(place, n, paint, matter);
    c.rgb += c.a * surface.w * vec3(0.2, 0.19, 0.16) * smoothstep(0.42, 0.5, back) * (1.0 - smoothstep(0.72, 0.8, back));
    return c;
}
