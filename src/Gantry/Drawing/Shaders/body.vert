#include parts
out vec3 place;
out vec3 normal;
out vec4 paint;
out vec3 matter; // shine, glow, whether it wears the owner's colour
uniform vec3 teamMain;
uniform vec3 teamLight;

void main() {
    place = placed(cornerPlace);
    normal = turned(cornerNormal.xyz);
    vec3 c = cornerMatter.z > 0.75 ? teamMain : cornerMatter.z > 0.25 ? teamLight : cornerPaint.rgb;
    paint = vec4(c * c, cornerPaint.a);
    matter = vec3(cornerMatter.xy, cornerMatter.z > 0.25 ? 1.0 : 0.0);
    gl_Position = toPicture * vec4(place, 1.0);
}
