in vec3 way;
flat in vec3 low;
out vec4 result;

void main()
{
    float up = clamp(normalize(way).y * 3.2, 0.0, 1.0);
    vec3 high = low * vec3(0.62, 0.62, 0.81);
    result = vec4(mix(low * 1.03, high, up), 1.0);
}
