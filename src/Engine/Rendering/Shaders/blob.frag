in vec2 at;
out vec4 result;
#ifdef OPENING
uniform vec4 edge;
#endif

void main()
{
#ifdef OPENING
    if (dot(at, at) > 1.0)
        discard;
    result = edge;
#else
    float dark = 0.42 * (1.0 - smoothstep(0.35, 1.0, length(at)));
    result = vec4(vec3(0.07, 0.05, 0.16) * dark, dark);
#endif
}
