// Draws the shell of a body, enlarged by a fixed width on the screen. Only its back is drawn, so that it appears as an outline around the
// body.
#include parts
uniform vec2 width;

void main() {
    vec3 place = placed(cornerPlace);
    vec4 at = toPicture * vec4(place, 1.0);
    vec4 further = toPicture * vec4(place + turned(cornerOutwards.xyz) * 0.05, 1.0);
    vec2 way = further.xy / further.w - at.xy / at.w;
    float far = length(way);
    if (far > 0.000001) at.xy += way / far * width * at.w * min(1.0, far * 400.0);
    at.z += 0.0003 * at.w; // slightly farther away, so that no lines appear in the creases between parts
    gl_Position = at;
}
