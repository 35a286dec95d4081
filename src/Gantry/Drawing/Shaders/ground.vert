// A picture that lies on the ground.
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerSpot;
uniform vec4 parts[3];
uniform mat4 toPicture;
out vec3 place;
out vec2 spot;

void main() {
    vec4 p = vec4(cornerPlace, 1.0);
    place = vec3(dot(parts[0], p), dot(parts[1], p), dot(parts[2], p));
    spot = cornerSpot;
    gl_Position = toPicture * vec4(place, 1.0);
}
