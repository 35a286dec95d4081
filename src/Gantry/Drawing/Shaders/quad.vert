layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerSpot;
layout(location = 2) in vec4 cornerColor;
uniform mat4 toPicture;
uniform vec4 tint;
out vec2 place;
out vec2 spot;
out vec4 color;

void main() {
    place = cornerPlace.xy;
    spot = cornerSpot;
    color = cornerColor * tint;
    gl_Position = toPicture * vec4(cornerPlace, 1.0);
}
