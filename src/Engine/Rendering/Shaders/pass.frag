// Steps of effects that change a finished picture. DIM: given is a veil before it. FOCUS: it begins to show at x, and covers all from y on.
in vec2 at;
uniform sampler2D picture;
flat in vec4 given; // BLUR: one step along x or y. BRIGHT: x from which brightness on. ADD: x how strongly. SHRINK: half a step to the next means
out vec4 result;

void main()
{
#ifdef BLUR
    vec4 sum = texture(picture, at) * 0.2270;
    sum += (texture(picture, at + given.xy * 1.3846) + texture(picture, at - given.xy * 1.3846)) * 0.3162;
    sum += (texture(picture, at + given.xy * 3.2308) + texture(picture, at - given.xy * 3.2308)) * 0.0703;
    result = sum;
#elif defined(SHRINK)
    result = (texture(picture, at + given.xy) + texture(picture, at - given.xy)
        + texture(picture, at + vec2(given.x, -given.y)) + texture(picture, at + vec2(-given.x, given.y))) * 0.25;
#else
    vec4 colour = texture(picture, at);
#ifdef BRIGHT
    float bright = dot(colour.rgb, vec3(0.3, 0.6, 0.1));
    result = colour * clamp((bright - given.x) / (1.001 - given.x), 0.0, 1.0);
#elif defined(FOCUS)
    float share = smoothstep(given.x, given.y, at.x);
    vec3 rich = mix(vec3(dot(colour.rgb, vec3(0.3, 0.6, 0.1))), colour.rgb, 1.3); // its tone shows through dark glass, its contrasts leave texts alone
    result = vec4(pow(clamp(rich, 0.0, 1.0), vec3(0.8)) * 0.56 * share, share);
#elif defined(DIM)
    result = vec4(mix(colour.rgb, given.rgb, given.a), 1.0);
#else
    result = vec4(colour.rgb * given.x, colour.a * given.y);
#endif
#endif
}
