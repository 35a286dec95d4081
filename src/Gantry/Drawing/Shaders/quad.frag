// Draws sprites, texts and effects. All colours are premultiplied by alpha.
in vec2 place;
in vec2 spot;
in vec4 color;
out vec4 picture;
uniform sampler2D surface;
uniform sampler2D cutout;
uniform vec4 clipRange;
uniform vec2 clipSharpness;
uniform float grey;
uniform vec2 scroll; // moves the texture over its quad; what leaves on one side comes back on the other

#ifdef ONE_COPY
uniform float copy;
#endif

// The mipmap for a pixel. A picture that is squeezed in one direction only stays sharp in the other. The -0.5 makes it half a level sharper
// than usual, which suits pictures with dark rims.
float copyFor(vec2 spot) {
    vec2 right = dFdx(spot) * vec2(textureSize(surface, 0)), up = dFdy(spot) * vec2(textureSize(surface, 0));
    return 0.5 * log2(max(min(dot(right, right), dot(up, up)), 1.0)) - 0.5;
}

#ifdef PLAIN
void main() { picture = textureLod(surface, spot, copy) * color; }
#else
void main() {
#ifndef ONE_COPY
    float copy = copyFor(spot);
#endif
    vec4 c = textureLod(surface, scroll == vec2(0.0) ? spot : fract(spot + scroll), copy) * color;
#ifdef CUTOUT
    c *= texture(cutout, spot).r;
#endif
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), grey);
    vec2 inside = (1.0 - abs((place + clipRange.xy) * clipRange.zw)) * clipSharpness;
    picture = c * clamp(min(inside.x, inside.y), 0.0, 1.0);
}
#endif
