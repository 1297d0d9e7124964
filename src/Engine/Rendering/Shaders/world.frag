#ifndef SUNLIT
in vec3 inSun;
uniform sampler2D shadows;
#endif
in vec3 spot;
out vec4 result;
#if defined(MOVING) || defined(WATER)
in vec3 at;
in vec3 normal;
in vec4 tone;
in vec4 lampsAndGloss;
flat in vec3 tintGiven;
#define PIXELS
#include light.glsl
#ifdef WATER
#include water.glsl
#else
flat in vec3 flashGiven;
#endif
#elif defined(SUNLIT)
in vec3 all;
#else
in vec3 direct;
in vec3 rest;
#endif

#ifdef STAGE
in vec4 cut;

// Where one fights, the ground is cut like all else: wide facets, each with a tone of its own, and a warm light gathers in the middle of the picture.
vec3 stage(float aside, float bright)
{
    vec2 low = floor(cut.xy), off = cut.xy - low;
    float own = fract(dot(low, vec2(0.051, 0.704)) + (off.x > off.y ? 0.45 : 0.0)) - 0.5;
    float pool = max(0.0, 1.0 - 5.0 * aside) * max(0.0, 1.2 - 0.6 * bright); // white floors would glare
    float shade = smoothstep(0.6, 0.74, 0.45 * cut.w + 2.0 * aside); // clouds keep off the middle
    vec3 edge = vec3(1.1, 0.5, 0.0) * (shade * (1.0 - shade)); // light is golden where it ends
    return (1.0 + cut.z * (vec3(0.5, 0.33, 0.08) * own + vec3(0.8, 0.52, 0.05) * pool - vec3(0.28, 0.23, 0.14)))
        * (1.0 + cut.z * (edge - vec3(1.25, 1.12, 0.8) * shade));
}
#endif

#ifndef SUNLIT
// The share of the sun that arrives: four neighbours in the shadow map, blended. Seen from close by, sixteen make wide, even edges.
float lit()
{
    if (abs(inSun.x - 0.5) > 0.498 || abs(inSun.y - 0.5) > 0.498)
        return 1.0;
#ifdef SOFT
    vec2 size = vec2(textureSize(shadows, 0));
    vec2 spot = inSun.xy * size - 0.5;
    vec2 share = fract(spot), rest = 1.0 - share, low = floor(spot) / size, high = low + 2.0 / size;
    vec4 a = step(inSun.z, textureGather(shadows, low)), b = step(inSun.z, textureGather(shadows, vec2(high.x, low.y)));
    vec4 c = step(inSun.z, textureGather(shadows, vec2(low.x, high.y))), d = step(inSun.z, textureGather(shadows, high));
    vec4 rows = vec4(rest.x * a.w + a.z + b.w + share.x * b.z, rest.x * a.x + a.y + b.x + share.x * b.y,
        rest.x * c.w + c.z + d.w + share.x * d.z, rest.x * c.x + c.y + d.x + share.x * d.y);
    return dot(rows, vec4(rest.y, 1.0, 1.0, share.y)) / 9.0;
#else
    vec2 share = fract(inSun.xy * vec2(textureSize(shadows, 0)) - 0.5);
    vec4 s = step(inSun.z, textureGather(shadows, inSun.xy));
    return mix(mix(s.w, s.z, share.x), mix(s.x, s.y, share.x), share.y);
#endif
}
#endif

void main()
{
#ifdef WATER
    vec3 direct, rest;
    water(at, normalize(normal), tone, lampsAndGloss.w, lampsAndGloss.rgb, direct, rest);
#elif defined(MOVING)
    vec3 direct, rest;
    light(at, normalize(normal), tone, lampsAndGloss.w, lampsAndGloss.rgb, direct, rest);
    rest += flashGiven * (0.3 + 0.7 * tone.rgb);
#endif
#if defined(SUNLIT) && defined(MOVING)
    vec3 colour = direct + rest;
#elif defined(SUNLIT)
    vec3 colour = all;
#else
    float sun = lit();
#ifdef MOVING
    sun = max(sun, 0.6 * skinOf(lampsAndGloss.w));
#endif
    vec3 colour = direct * sun + rest;
#ifndef MOVING
    colour += vec3(0.02, 0.0, 0.06) * (1.0 - sun); // the sky lies in shadows
#endif
#endif
#ifdef WATER
    colour = quiet(colour, given[5].w);
#endif
#if defined(MOVING) || defined(WATER)
    colour *= tintGiven;
#endif
    vec2 off = spot.xy * gl_FragCoord.w;
    float aside = dot(off, off);
#ifdef STAGE
    colour *= stage(aside, colour.g);
#endif

    // From light to the screen in one curve: shade is deep, highlights keep their hue, and white things their folds in the sun.
    vec3 root = sqrt(colour);
    colour = root * (0.5776 + 0.8725 * root) / (1.0 + root * (1.199 * root - 0.6063));
    colour = mix(vec3(dot(colour, vec3(0.3, 0.6, 0.1))), colour, 1.1);
    colour *= 1.0 - vec3(1.1, 1.0, 0.6) * max(0.0, aside - 0.17); // the corners sink into blue
    result = vec4(colour * spot.z, spot.z);
}
