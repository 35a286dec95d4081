// Like body.frag, but with soft shadows. Alpha holds how much direct light the shadows of figures can take away.
#include light
#include shade
in vec3 place;
in vec3 normal;
in vec4 paint;
in vec3 matter;
out vec4 picture;

void main() {
    vec3 n = normalize(normal);
    float lit = softShade(place + n * 0.05, 0.0007);
    vec3 c = light(paint.rgb, n, normalize(eye - place), paint.a, matter.x, matter.y, lit);
    picture = vec4(toScreen(c), lit * clamp(dot(n, toLight) * 2.0, 0.0, 1.0));
}
