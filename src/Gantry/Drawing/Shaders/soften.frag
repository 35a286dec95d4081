// Blurs the scenery beyond the board, so that players look at the board.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;
uniform mat4 toWorld;
uniform vec4 board; // middle x, z, half size x, z
uniform float aspect;

float radius(vec2 at) {
    vec4 p = toWorld * vec4(vec3(at, texture(sceneryDepth, at).r) * 2.0 - 1.0, 1.0);
    vec2 beyond = abs(p.xz / p.w - board.xy) - board.zw;
    return clamp(max(max(beyond.x, beyond.y), 0.0) * 0.14, 0.0, 1.0) * 0.0042;
}

void main() {
    float wide = radius(spot), count = 1.0;
    vec4 sum = texture(scenery, spot);
    if (wide > 0.0002)
        for (int i = 1; i < 40; i++) {
            float share = sqrt(float(i) / 40.0), turn = float(i) * 2.39996;
            vec2 at = spot + vec2(cos(turn), sin(turn) * aspect) * share * wide;
            if (radius(at) < share * wide * 0.6) continue; // sharp places must not spread into blurred ones
            sum += texture(scenery, at);
            count += 1.0;
        }
    picture = sum / count;
}
