#include light
#include shade
in vec3 place;
in vec3 normal;
in vec4 paint;
in vec3 matter;
out vec4 picture;
uniform vec4 tint;  // multiplies the result; alpha = opacity
uniform vec4 mood;  // share of white, of grey, of the ramp, of what has crumbled away
uniform float shaded;
uniform sampler2D ramp;

float crumb(vec3 p) { return fract(sin(dot(floor(p * 14.0), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }

void main() {
#ifdef RARE
    if (mood.w > 0.0 && crumb(place) < mood.w) discard;
#endif
    vec3 n = normalize(normal);
    float lit = shaded > 0.5 ? mix(0.25, 1.0, quickShade(place + toLight * 0.5)) : 1.0;
    vec3 c = toScreen(mix(light(paint.rgb, n, normalize(eye - place), paint.a, matter.x, matter.y, lit), vec3(1.0), mood.x));
    float bright = dot(c, vec3(0.3, 0.59, 0.11));
    vec3 faded = mix(c, vec3(bright), mood.y);
#ifdef RARE
    if (mood.z > 0.5) faded = texture(ramp, vec2(bright, 0.5)).rgb;
#endif
    c = mix(faded, c, matter.z); // whose it is stays plain
    picture = vec4(c * tint.rgb, 1.0) * tint.a;
}
