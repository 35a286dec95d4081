in vec2 spot;
out vec4 picture;
uniform sampler2D drawn;
uniform sampler2D shine;
uniform float vignette;
uniform float saturation;
uniform float flipped; // pictures that are shown later are kept from the top

void main() {
    vec2 from = vec2(spot.x, flipped > 0.5 ? 1.0 - spot.y : spot.y);
#ifdef SAME_SIZE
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
    picture = c;
}
