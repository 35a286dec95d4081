layout(location = 0) in vec2 cornerPlace;
out vec2 spot;

void main() {
    spot = cornerPlace * 0.5 + 0.5;
#ifdef FRONT
    gl_Position = vec4(cornerPlace, -1.0, 1.0); // nearest possible depth, which hides what is drawn later
#else
    gl_Position = vec4(cornerPlace, 0.0, 1.0);
#endif
}
