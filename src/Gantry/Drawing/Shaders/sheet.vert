// Projects a body along the light onto the ground. That is its shadow, as seen from above.
#include parts
uniform vec3 toLight;
uniform vec4 sheet; // middle x, z, half width x, z

void main() {
    vec3 p = placed(cornerPlace);
    p -= toLight * (max(p.y, 0.0) / toLight.y);
    gl_Position = vec4((p.xz - sheet.xy) / sheet.zw, 0.0, 1.0);
}
