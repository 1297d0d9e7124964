// Steps of effects that change a finished picture. DIM: way is a veil before it.
in vec2 at;
uniform sampler2D picture;
uniform vec4 way; // BLUR: one step along x or y. BRIGHT: x from which brightness on. ADD: x how strongly. SHRINK: half a step to the next means
out vec4 result;

void main()
{
#ifdef BLUR
    vec4 sum = texture(picture, at) * 0.2270;
    sum += (texture(picture, at + way.xy * 1.3846) + texture(picture, at - way.xy * 1.3846)) * 0.3162;
    sum += (texture(picture, at + way.xy * 3.2308) + texture(picture, at - way.xy * 3.2308)) * 0.0703;
    result = sum;
#elif defined(SHRINK)
    result = (texture(picture, at + way.xy) + texture(picture, at - way.xy)
        + texture(picture, at + vec2(way.x, -way.y)) + texture(picture, at + vec2(-way.x, way.y))) * 0.25;
#else
    vec4 colour = texture(picture, at);
#ifdef BRIGHT
    float bright = dot(colour.rgb, vec3(0.3, 0.6, 0.1));
    result = colour * clamp((bright - way.x) / (1.001 - way.x), 0.0, 1.0);
#elif defined(DIM)
    result = vec4(mix(colour.rgb, way.rgb, way.a), 1.0);
#else
    result = vec4(colour.rgb * way.x, colour.a * way.y);
#endif
#endif
}
