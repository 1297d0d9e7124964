in vec3 way;
flat in vec3 low;
flat in vec3 high;
flat in float drift;
out vec4 result;

// How high a bank of clouds stands there: round heads, in groups with clear sky between them.
float bank(float at, float wide)
{
    return (0.3 * abs(sin(at * 7.0)) + 0.5 * abs(sin(at * 3.0 + 1.0)) + 0.2 * abs(sin(at * 17.0))) * smoothstep(-0.2, 0.5, sin(at * wide));
}

void main()
{
    vec3 look = normalize(way);
    float up = clamp(look.y * 3.2, 0.0, 1.0), around = atan(look.x, look.z);
    vec3 colour = mix(low * 1.03, high, up);
    vec3 white = mix(colour, vec3(1.0), 0.6);

    // Two banks over the horizon: flat below, where they sink into the haze, and bright at their heads.
    float far = bank(around + 2.0 + drift, 2.0) * 0.1, near = bank(around + drift * 2.0, 3.0) * 0.17;
    float from = look.y - 0.015;
    if (from > 0.0 && from < far)
        colour = mix(colour, white, 0.5 * from / far + 0.25);
    from = look.y - 0.045;
    if (from > 0.0 && from < near)
        colour = mix(colour, white, 0.6 * from / near + 0.4);
    result = vec4(colour, 1.0);
}
