// Copies the kept scenery, and darkens it where shadows of figures fall.
in vec2 spot;
out vec4 picture;
uniform sampler2D scenery;
uniform sampler2D sceneryDepth;
uniform sampler2D dimmed;

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    picture = texelFetch(scenery, at, 0);
#ifdef DARKENED
    picture.rgb *= mix(vec3(1.0), vec3(0.54, 0.52, 0.62), texture(dimmed, spot).r * picture.a);
#endif
    gl_FragDepth = texelFetch(sceneryDepth, at, 0).r;
}
