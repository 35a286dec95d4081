// Lays down the stored scenery with its depth.
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    gl_FragDepth = texelFetch(sceneryDepth, at, 0).r;
    picture = vec4(texelFetch(scenery, at, 0).rgb, 1.0);
}
