out vec4 picture;
uniform vec4 tint;

void main() { picture = tint; }
