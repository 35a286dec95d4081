out vec4 picture;
#ifdef FAR
in vec4 color;

void main() { picture = color; }
#else
#include dressed
in vec3 place;
in vec3 normal;
in vec4 paint;
in vec3 matter;
#ifdef NEAR
in vec3 grain;
in vec3 cut;
in vec4 surface;
#endif

// A random number from 0 to 1 for each small cube of space. Bodies crumble cube by cube.
float crumb(vec3 p) { return fract(sin(dot(floor(p * 14.0), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }

#ifdef NEAR
#include carved
#endif

void main() {
#ifdef RARE
    if (mood.w > 0.0 && crumb(place) < mood.w) discard;
#endif
#ifdef NEAR
    picture = carved(place, normalize(normal), paint, matter, grain, cut, surface);
#else
    picture = dressed(place, normalize(normal), paint, matter);
#endif
}
#endif
