#include parts
uniform vec3 teamMain;
uniform vec3 teamLight;
#ifdef FAR
// Small figures have triangles of a few pixels, so it is enough to calculate the light at the corners.
#include dressed
out vec4 color;
#else
out vec3 place;
out vec3 normal;
out vec4 paint;
out vec3 matter; // x = shine, y = glow, z = 1 where the figure wears the colours of its side
#ifdef NEAR
out vec3 grain; // position in the part, so that brush strokes move with it
out vec3 cut; // waves in the surface, like the marks of a carving knife
out vec4 surface;
#endif
#endif

void main() {
    vec3 c = cornerMatter.z > 0.75 ? teamMain : cornerMatter.z > 0.25 ? teamLight : cornerPaint.rgb;
    vec4 worn = vec4(c * c, cornerPaint.a);
    vec3 made = vec3(cornerMatter.xy, cornerMatter.z > 0.25 ? 1.0 : 0.0);
    vec3 at = placed(cornerPlace), way = turned(cornerNormal.xyz);
#ifdef FAR
    color = dressed(at, normalize(way), worn, made);
#else
    place = at;
    normal = way;
    paint = worn;
    matter = made;
#ifdef NEAR
    // no brush strokes and knife marks where the paint glows; the paint of skin does so a little
    float rough = 1.0 - smoothstep(0.1, 0.5, made.y);
    float dull = rough * mix(1.0, 0.3, smoothstep(0.45, 0.8, made.x)) * (1.0 - 0.8 * smoothstep(0.86, 0.94, made.x));
    // see carved.glsl
    surface = vec4(
        dull,
        0.25 * rough + 0.75 * dull,
        smoothstep(0.8, 0.85, made.x) * (1.0 - made.z),
        made.x * smoothstep(0.45, 0.6, made.x) * rough
    );
    grain = cornerPlace;
    cut = sin(cornerPlace.yzx * vec3(13.0, 11.0, 12.0) + 2.5 * sin(cornerPlace.zxy * vec3(7.0, 9.0, 8.0)));
#endif
#endif
    gl_Position = toPicture * vec4(at, 1.0);
}
