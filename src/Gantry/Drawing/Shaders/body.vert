#include parts
out vec3 place;
out vec3 normal;
out vec4 paint;
out vec2 matter;
uniform vec3 teamMain;
uniform vec3 teamLight;

void main() {
    place = placed(cornerPlace);
    normal = turned(cornerNormal.xyz);
    vec3 c = cornerMatter.z > 0.75 ? teamMain : cornerMatter.z > 0.25 ? teamLight : cornerPaint.rgb;
    paint = vec4(c * c, cornerPaint.a);
    matter = cornerMatter.xy;
    gl_Position = toPicture * vec4(place, 1.0);
}
