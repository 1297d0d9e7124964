#include place.glsl
uniform vec4 view[4]; // world to screen, by rows
uniform vec4 sunRows[3]; // world to shadow map
uniform int lampCount;
uniform vec4 lamps[16]; // place and reach, colour: torches and spells
uniform vec4 tint; // with alpha
#ifndef MOVING
uniform float calm; // how quiet it is
#endif
uniform float corners; // 1 sinks those of the picture into blue
uniform vec4 woken; // lamps and windows burn around this place, as far as w says
uniform float sharpness; // of the picture: how large a thing one unit away is in it
out vec3 spot; // in the picture, from its middle, times the distance; alpha
#ifndef SUNLIT
out vec3 inSun;
#endif
#ifdef STAGE
out vec4 cut; // where it lies in the net of its facets; how calm all around is; how thick the clouds are over it
#endif
#if defined(MOVING) || defined(WATER)
out vec3 at;
out vec3 normal;
out vec4 tone;
out vec4 lampsAndGloss;
flat out vec4 given[7];
flat out vec3 tintGiven;
#elif defined(SUNLIT)
out vec3 all; // nothing takes the sun's share away
#else
out vec3 direct;
out vec3 rest;
#endif
#ifdef MOVING
uniform vec4 flash; // blink of who is struck, with its strength
uniform vec4 dye; // turns all colours to shades of this one, as far as its alpha says: stone, ice, poison. Eyes, brows and mouth keep theirs in all but stone
uniform float dyeFrom; // only what lies higher than this in the mesh
flat out vec3 flashGiven;
#endif
#ifdef SWAYING
uniform vec4 gusts[2]; // heavy blows: place on the ground, reach, how far leaves lean away
#endif
#include light.glsl

vec3 lampLight(vec3 at, vec3 n)
{
    vec3 sum = vec3(0.0);
    for (int i = 0; i < lampCount; i++)
    {
        vec3 way = lamps[i * 2].xyz - at;
        float far = length(way);
        float fall = max(0.0, 1.0 - far / lamps[i * 2].w);
        sum += lamps[i * 2 + 1].rgb * (fall * fall) * (0.35 + 0.65 * max(0.0, dot(n, way / far)));
    }

    // However many there are, what they light keeps its colour.
    const float most = 1.3;
    return sum * (most / max(most, max(sum.r, max(sum.g, sum.b))));
}

#if !defined(MOVING) && !defined(WATER)
uniform float clouds; // how much of the sun they take away

// Lamps lie in wet stones.
vec3 lampShine(vec3 at, vec3 n)
{
    vec3 sum = vec3(0.0), v = normalize(eye - at);
    for (int i = 0; i < lampCount; i++)
    {
        vec3 way = lamps[i * 2].xyz - at;
        float far = length(way), fall = max(0.0, 1.0 - far / lamps[i * 2].w);
        float spark = max(dot(n, normalize(v + way / far)), 0.0);
        spark *= spark;
        spark *= spark;
        spark *= spark;
        spark *= spark;
        sum += lamps[i * 2 + 1].rgb * (fall * spark * spark);
    }

    return sum;
}

// Clouds wander over the ground: -2 to 2.
float thick(vec2 at)
{
    vec2 p = at * 0.62 + time * vec2(0.11, 0.07);
    return sin(p.x + 1.4 * sin(p.y * 0.8)) + sin(p.y * 1.2 + 1.3 * sin(p.x * 0.7 + 2.0));
}
#endif

// What glows by itself is only an ember where nobody has woken it.
float burning(float gloss, vec3 at)
{
    return gloss < 0.0 ? gloss * mix(0.015, 1.0, clamp((woken.w - distance(woken.xyz, at)) * 0.5, 0.0, 1.0)) : gloss;
}

void main()
{
    float gloss = (surface.y - 160.0) / 40.0;
#ifdef SWAYING
    if (gloss < 0.0 && vertexNormal.w > 0.0)
        gloss *= 0.72 + 0.08 * sin(time * 9.0 + vertexNormal.w * 20.0); // flames keep their colour, and flicker
#endif
#if defined(MOVING) || defined(WATER)
    at = place();
    gloss = burning(gloss, at);
    normal = turned(vertexNormal.xyz);
    tone = vertexTone;
    lampsAndGloss = vec4(lampLight(at, normal), gloss);
#ifdef MOVING
    float grey = dot(tone.rgb, vec3(0.3, 0.5, 0.2)) * 0.45 + 0.32;
    float dyed = dye.a * clamp((mesh.y + grains.y * mesh.w - dyeFrom) * 20.0, 0.0, 1.0);
    if (surface.x > 39.5)
        dyed *= smoothstep(0.9, 1.0, dyed);
    tone.rgb = mix(tone.rgb, dye.rgb * grey, dyed);
    lampsAndGloss.w = mix(gloss, 0.0, dyed);
    flashGiven = flash.rgb * flash.a;
#endif
    tintGiven = tint.rgb;
    given[0] = vec4(eye, 0.0);
    given[1] = vec4(sunWay, fogWay.x);
    given[2] = vec4(sunColour, fogWay.y);
    given[3] = vec4(skyColour, fogWay.z);
    given[4] = vec4(groundColour, time);
#ifdef MOVING
    given[5] = vec4(rimColour, 0.0);
#else
    given[5] = vec4(rimColour, calm);
#endif
    given[6] = fog;
#else
    vec3 at = place();
    gloss = burning(gloss, at);
    vec3 normal = turned(vertexNormal.xyz);

    // Far away, joints between flat stones are thinner than a pixel: they fade into the stones, or they would crawl.
    float even = 0.0;
    if (surface.x > 0.0)
    {
        vec3 way = eye - at;
#ifdef STAGE
        const float from = 1.5, to = 11.0; // where one fights they are softer from the start
#else
        const float from = 4.0, to = 16.0;
#endif
        even = smoothstep(from, to, dot(way, way) / max(way.y, 0.2) / sharpness);
    }

    normal = normalize(mix(normal, vec3(0.0, 1.0, 0.0), even));
    vec4 tone = vec4(vertexTone.rgb * mix(1.0, surface.x / 128.0, even), mix(vertexTone.a, 1.0, even));
#ifdef SUNLIT
    vec3 direct, rest;
#endif
    light(at, normal, tone, gloss, lampLight(at, normal), direct, rest);
#ifndef STAGE
    direct *= 1.0 - clouds * smoothstep(0.25, 0.75, thick(at.xz));
#endif
    if (gloss > 0.3)
        rest += lampShine(at, normal) * gloss * 0.2;
#ifdef STAGE
    // The light drifts from warm to cool, and the net is bent, or one would see its rows.
    float warmth = sin(at.x * 0.9 + at.z * 0.4) * cos(at.z * 0.7 - at.x * 0.3) * calm;
    direct *= 1.0 + vec3(0.4, 0.2, -0.1) * warmth;
    vec2 bent = at.xz + 0.4 * sin(at.zx * vec2(1.3, 1.5) + vec2(0.0, 1.7));
    cut = vec4(bent.x * 0.8 + bent.y * 0.46, bent.y * 0.92, calm, sunColour.r < 0.7 ? -9.0 : thick(at.xz)); // at night no cloud has a shade
#else
    float share = gloss < 0.0 ? 0.0 : calm; // flames and lit windows stay as warm as they are
    direct = quiet(direct, share);
    rest = quiet(rest, share);
#endif
#ifdef SUNLIT
    all = (direct + rest) * tint.rgb;
#else
    direct *= tint.rgb;
    rest *= tint.rgb;
#endif
#endif
#ifndef SUNLIT
    vec4 off = vec4(at + normal * 0.014, 1.0);
#ifdef MOVING
    off.xyz += sunWay * (0.12 * skinOf(gloss)); // a hat shades a face, and nothing does that lies on it
#endif
    inSun = vec3(dot(sunRows[0], off), dot(sunRows[1], off), dot(sunRows[2], off));
#endif
#ifdef SWAYING
    // Gusts cross the country; trees and grass bow to each in turn.
    float gust = sin(at.x * 0.5 + at.z * 0.3 - time * 0.9) * 0.5 + 0.5;
    float shiver = sin(time * 2.3 + at.x * 1.9 + at.z * 2.7);
    if (gloss < 0.0)
    {
        // Flames lick upwards, each in its own time.
        float lick = sin(time * 7.0 - at.y * 4.0 + at.x * 1.1 + at.z * 1.7) + 0.5 * sin(time * 12.0 - at.y * 7.0 + at.x * 2.1);
        at += vertexNormal.w * lick * vec3(0.07, 0.06, 0.04);
    }
    else
    {
        at.xz += vertexNormal.w * (gust * 0.08 + shiver * 0.025 * (0.3 + gust)) * vec2(0.9, 0.4);
        for (int i = 0; i < 2; i++)
        {
            vec2 away = at.xz - gusts[i].xy;
            float far = length(away), near = max(0.0, 1.0 - far / gusts[i].z);
            at.xz += away * (vertexNormal.w * gusts[i].w * near * near / max(far, 0.2));
        }
    }
#endif
    vec4 world = vec4(at, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
    spot = vec3(gl_Position.xy * (0.5 * corners), tint.a);
}
