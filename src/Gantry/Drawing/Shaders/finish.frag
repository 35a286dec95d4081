in vec2 spot;
out vec4 picture;
uniform sampler2D drawn;
uniform sampler2D shine;
uniform float vignette;
uniform float saturation;
uniform float flipped; // 1 = the target is a texture, whose rows are stored from the top
uniform float solid; // 1 = the result is opaque

// Colours of a candle-lit evening: more contrast, dark places slightly blue, bright places slightly golden.
vec3 evening(vec3 c) {
    c = mix(c, c * c * (3.0 - 2.0 * c), 0.4);
    return c * mix(vec3(0.90, 0.96, 1.08), vec3(1.07, 1.01, 0.92), smoothstep(0.1, 0.7, dot(c, vec3(0.3, 0.59, 0.11))));
}

#ifdef LENS
uniform vec3 lens; // x = distance between the colours, y = strength of the blur, z = its radius

vec3 seen(vec2 at) {
    vec2 way = (at - 0.5) * dot(at - 0.5, at - 0.5) * 2.0;
    vec3 c = vec3(texture(drawn, at - way * lens.x).r, texture(drawn, at).g, texture(drawn, at + way * lens.x).b);
    vec3 sum = c;
    for (int i = 0; i < 8; i++) {
        float turn = float(i) * 2.39996;
        sum += texture(drawn, at + vec2(cos(turn), sin(turn)) * lens.z * sqrt(float(i + 1) / 8.0)).rgb;
    }
    return mix(c, sum / 9.0, clamp(lens.y * dot(at - 0.5, at - 0.5) * 4.0, 0.0, 1.0));
}
#endif

#ifdef SOFT_EDGES
float bright(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }

// The direction of the edge at a pixel, found from the brightness of the four pixels diagonally beside it. At most three pixels long.
vec2 wayAlong(float nw, float ne, float sw, float se) {
    vec2 way = vec2(sw + se - nw - ne, nw + sw - ne - se);
    float slack = max((nw + ne + sw + se) * 0.03, 0.008);
    return clamp(way / (min(abs(way.x), abs(way.y)) + slack), -3.0, 3.0);
}

// Smooths an edge by blending the pixels along it.
vec4 softened(vec2 at) {
#ifdef SAME_SIZE
    // Reads whole pixels and blends between them by itself, so each is read only once.
    ivec2 p = ivec2(gl_FragCoord.xy), last = textureSize(drawn, 0) - 1;
    ivec2 low = max(p - 1, 0), high = min(p + 1, last);
    vec4 own = texelFetch(drawn, p, 0);
    vec3 northwest = texelFetch(drawn, ivec2(low.x, high.y), 0).rgb, northeast = texelFetch(drawn, high, 0).rgb;
    vec3 southwest = texelFetch(drawn, low, 0).rgb, southeast = texelFetch(drawn, ivec2(high.x, low.y), 0).rgb;
    vec2 way = wayAlong(bright(northwest), bright(northeast), bright(southwest), bright(southeast)) / 3.0;
    vec2 far = abs(way);
    vec3 beside = texelFetch(drawn, ivec2(low.x, p.y), 0).rgb + texelFetch(drawn, ivec2(high.x, p.y), 0).rgb;
    vec3 above = texelFetch(drawn, ivec2(p.x, low.y), 0).rgb + texelFetch(drawn, ivec2(p.x, high.y), 0).rgb;
    vec3 across = way.x * way.y > 0.0 ? southwest + northeast : northwest + southeast;
    return vec4(mix(mix(own.rgb, beside * 0.5, far.x), mix(above, across, far.x) * 0.5, far.y), own.a);
#else
    vec2 pixel = 1.0 / vec2(textureSize(drawn, 0));
    vec4 own = texture(drawn, at);
    float nw = bright(texture(drawn, at + vec2(-pixel.x, pixel.y)).rgb), ne = bright(texture(drawn, at + pixel).rgb);
    float sw = bright(texture(drawn, at - pixel).rgb), se = bright(texture(drawn, at + vec2(pixel.x, -pixel.y)).rgb);
    vec2 way = wayAlong(nw, ne, sw, se) * pixel;
    return vec4((texture(drawn, at - way / 3.0).rgb + texture(drawn, at + way / 3.0).rgb) * 0.5, own.a);
#endif
}
#endif

void main() {
    vec2 from = vec2(spot.x, flipped > 0.5 ? 1.0 - spot.y : spot.y);
#if defined(LENS)
    vec4 c = vec4(seen(from), texture(drawn, from).a);
#elif defined(SOFT_EDGES)
    vec4 c = softened(from);
#elif defined(SAME_SIZE)
    vec4 c = texelFetch(drawn, ivec2(from * vec2(textureSize(drawn, 0))), 0);
#else
    vec4 c = texture(drawn, from);
#endif
#ifdef SHINES
    c.rgb += texture(shine, from).rgb;
#endif
    vec2 off = spot - 0.5;
    c.rgb *= 1.0 - vignette * dot(off, off);
    c.rgb = mix(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), c.rgb, saturation);
    picture = vec4(evening(c.rgb), max(c.a, solid));
}
