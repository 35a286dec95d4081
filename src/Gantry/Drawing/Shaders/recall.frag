// Beyond the board, takes the pixels of the last fine picture, so that the surroundings stay blurred while the camera moves.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;
uniform sampler2D fine;
uniform mat4 toWorld;
uniform mat4 toFine;
uniform vec4 board; // middle x, z, half size x, z

void main() {
    float depth = texture(sceneryDepth, spot).r;
    gl_FragDepth = depth;
    picture = texture(scenery, spot);
    vec4 p = toWorld * vec4(vec3(spot, depth) * 2.0 - 1.0, 1.0);
    p /= p.w;
    vec2 beyond = abs(p.xz - board.xy) - board.zw;
    if (max(beyond.x, beyond.y) < 0.0) return;
    vec4 then = toFine * p;
    vec2 at = then.xy / then.w * 0.5 + 0.5;
    if (clamp(at, 0.0, 1.0) == at) picture = texture(fine, at);
}
