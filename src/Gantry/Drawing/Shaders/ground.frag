#include light
#include shade
in vec3 place;
in vec2 spot;
out vec4 picture;
uniform sampler2D surface;
uniform float shine;
uniform vec4 lamp; // xyz = middle of the light in the room, w = how far it reaches

void main() {
    vec4 t = texture(surface, spot);
    if (t.a < 0.5) discard;
    float lit = softShade(place + vec3(0.0, 0.03, 0.0), 0.0006);
    vec3 c = light(t.rgb * t.rgb, vec3(0.0, 1.0, 0.0), normalize(eye - place), mix(1.0, lit, 0.25), shine, 0.0, lit);
    float far = length((place - lamp.xyz) * vec3(1.25, 0.0, 0.8));
    c *= mix(1.0, 0.12, smoothstep(lamp.w * 0.45, lamp.w * 1.25, far));
    picture = vec4(toScreen(c), lit);
}
