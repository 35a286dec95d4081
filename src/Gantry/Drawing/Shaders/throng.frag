in vec4 color;
out vec4 picture;

void main() { picture = color; }
