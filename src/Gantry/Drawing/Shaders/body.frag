#include light
#include shade
in vec3 place;
in vec3 normal;
in vec4 paint;
in vec2 matter;
out vec4 picture;
uniform vec4 tint;   // multiplies the result; alpha = opacity
uniform float flash; // share of white

void main() {
    vec3 n = normalize(normal);
    float lit = mix(0.25, 1.0, quickShade(place + toLight * 0.5));
    vec3 c = light(paint.rgb, n, normalize(eye - place), paint.a, matter.x, matter.y, lit);
    picture = vec4(toScreen(mix(c, vec3(1.0), flash)) * tint.rgb, 1.0) * tint.a;
}
