// Blurs in one direction what is brighter than a threshold.
in vec2 spot;
out vec4 picture;
uniform sampler2D drawn;
uniform vec2 stride; // distance between two samples
uniform float threshold;
uniform float intensity;

void main() {
    vec3 sum = vec3(0.0);
    float all = 0.0;
    for (int i = -4; i <= 4; i++) {
        float weight = exp(-float(i * i) / 8.0);
        sum += max(texture(drawn, spot + stride * float(i)).rgb - threshold, 0.0) * weight;
        all += weight;
    }
    picture = vec4(sum / all * intensity, 1.0);
}
