in vec3 way;
uniform vec4 fog;
out vec4 result;

void main()
{
    float up = clamp(normalize(way).y * 3.2, 0.0, 1.0);
    vec3 high = fog.rgb * vec3(0.62, 0.62, 0.81);
    result = vec4(mix(fog.rgb * 1.03, high, up), 1.0);
}
