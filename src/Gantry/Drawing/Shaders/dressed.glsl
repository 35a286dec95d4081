// The colour of a body at one place: its paint in the light, changed by the values of its material.
#include light
#include shade
uniform vec4 tint; // multiplies the result; alpha = opacity
uniform vec4 mood; // shares from 0 to 1: x = white, y = grey, z = colours from the ramp, w = crumbled away
uniform float shaded;
uniform sampler2D ramp;

vec4 dressed(vec3 place, vec3 n, vec4 paint, vec3 matter) {
    float lit = shaded > 0.5 ? mix(0.25, 1.0, quickShade(place + toLight * 0.5)) : 1.0;
    vec3 c = toScreen(mix(light(paint.rgb, n, normalize(eye - place), paint.a, matter.x, matter.y, lit), vec3(1.0), mood.x));
    float bright = dot(c, vec3(0.3, 0.59, 0.11));
    vec3 faded = mix(c, vec3(bright), mood.y);
#ifdef RARE
    if (mood.z > 0.5) faded = texture(ramp, vec2(bright, 0.5)).rgb;
#endif
    c = mix(faded, c, matter.z); // the colours of the side stay visible
    return vec4(c * tint.rgb, 1.0) * tint.a;
}
