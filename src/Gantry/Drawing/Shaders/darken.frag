// The shadows of all that moves, multiplied onto the scenery.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D dimmed;

void main() {
    float dark = texture(dimmed, spot).r * texelFetch(scenery, ivec2(gl_FragCoord.xy), 0).a;
    picture = vec4(mix(vec3(1.0), vec3(0.54, 0.52, 0.62), dark), 1.0);
}
