#include parts
void main() { gl_Position = toPicture * vec4(placed(cornerPlace), 1.0); }
