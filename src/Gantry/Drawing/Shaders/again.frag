// Copies a picture of the same size.
out vec4 picture;
uniform sampler2D drawn;

void main() { picture = texelFetch(drawn, ivec2(gl_FragCoord.xy), 0); }
