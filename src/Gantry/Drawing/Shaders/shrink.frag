// Scales the scenery from double size down to the size in which it is shown.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;

void main() {
    gl_FragDepth = texture(sceneryDepth, spot).r;
    picture = texture(scenery, spot);
}
