// What one sees of a figure only when it stands before one's eyes: the knife, the brush, and the room in its polish.
vec4 carved(vec3 place, vec3 n, vec4 paint, vec3 matter, vec3 grain, vec3 cut) {
    float rough = 1.0 - smoothstep(0.1, 0.5, matter.y); // what glows has no surface, and faces are painted with care
    float dull = rough * mix(1.0, 0.3, smoothstep(0.45, 0.8, matter.x)) * (1.0 - 0.8 * smoothstep(0.86, 0.94, matter.x));
    // hairs of the brush, which was led up and down
    float stroke = sin(grain.x * 83.0 + 2.0 * cut.x + 2.2 * sin(grain.z * 67.0 + grain.y * 5.0 + 2.0 * cut.z));
    paint.rgb *= 1.0 + dull * (0.055 * stroke + 0.075 * cut.y);
    n = normalize(n + (0.25 * rough + 0.75 * dull) * (0.055 * cut + vec3(0.0, 0.0, 0.03 * stroke)));

    // the room: a dark table below, the bright window above; metal shows it in its own colour, glaze on top of it
    float back = reflect(normalize(place - eye), n).y;
    float metal = smoothstep(0.8, 0.85, matter.x) * (1.0 - matter.z);
    paint.rgb *= mix(1.0, mix(0.48, 0.94, smoothstep(-0.3, 0.3, back + 0.05 * stroke)), metal);
    vec4 c = dressed(place, n, paint, matter);
    float glaze = matter.x * smoothstep(0.45, 0.6, matter.x) * rough;
    c.rgb += c.a * glaze * vec3(0.2, 0.19, 0.16) * smoothstep(0.42, 0.5, back) * (1.0 - smoothstep(0.72, 0.8, back));
    return c;
}
