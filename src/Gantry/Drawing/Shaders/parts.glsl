// The corners of a body. The matrix of each rigid part is given as three rows.
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec4 cornerNormal;
layout(location = 2) in vec4 cornerOutwards;
layout(location = 3) in vec4 cornerPaint;
layout(location = 4) in vec4 cornerMatter; // x = shine, y = glow, z = team, w = part
uniform vec4 parts[72];
uniform mat4 toPicture;

int part() { return int(cornerMatter.w * 255.0 + 0.5) * 3; }

vec3 placed(vec3 p) {
    int i = part();
    vec4 q = vec4(p, 1.0);
    return vec3(dot(parts[i], q), dot(parts[i + 1], q), dot(parts[i + 2], q));
}

vec3 turned(vec3 d) {
    int i = part();
    return vec3(dot(parts[i].xyz, d), dot(parts[i + 1].xyz, d), dot(parts[i + 2].xyz, d));
}
