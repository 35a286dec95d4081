// How much the shadows of figures darken each place of the scenery. The result is blurred, so half the size is enough.
out vec4 picture;
uniform sampler2D sceneryDepth;
uniform sampler2D moving;
uniform mat4 toWorld;
uniform vec3 toLight;
uniform vec4 sheet;

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy) * 2;
    vec2 spot = (vec2(at) + 1.0) / vec2(textureSize(sceneryDepth, 0));
    vec4 p = toWorld * vec4(vec3(spot, texelFetch(sceneryDepth, at, 0).r) * 2.0 - 1.0, 1.0);
    p /= p.w;
    vec2 on = ((p.xyz - toLight * (p.y / toLight.y)).xz - sheet.xy) / sheet.zw * 0.5 + 0.5;
    vec2 e = vec2(0.0017, 0.00085);
    float dark = texture(moving, on).r * 2.0 + texture(moving, on + e).r + texture(moving, on - e).r;
    dark += texture(moving, on + vec2(e.x, -e.y)).r;
    dark += texture(moving, on + vec2(-e.x, e.y)).r;
    dark /= 6.0;
    if (clamp(on, 0.0, 1.0) != on) dark = 0.0;
    picture = vec4(dark * (1.0 - smoothstep(0.5, 1.1, p.y)));
}
