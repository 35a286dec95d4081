// Scales the scenery down to the size in which the world is drawn.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;

void main() {
    gl_FragDepth = texture(sceneryDepth, spot).r;
    picture = texture(scenery, spot);
}
