// Corners whose position and colour were already calculated on the processor (see Throng.cs).
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec4 cornerColor;
out vec4 color;
#ifdef FLAT
void main() {
    color = cornerColor;
    gl_Position = vec4(cornerPlace, 1.0);
}
#else
#include shade
layout(location = 2) in vec4 cornerShaded; // colour of the corner when it lies in a shadow
uniform vec3 toLight;
uniform mat4 toPicture;

void main() {
    color = mix(cornerShaded, cornerColor, quickShade(cornerPlace + toLight * 0.5));
    gl_Position = toPicture * vec4(cornerPlace, 1.0);
}
#endif
