// The light of the world in one place: ground and buildings compute it once a vertex, since their faces are flat, units once a
// pixel.
//
// In software a pixel pays for each uniform number that it reads as much as for twenty sums. So pixels read none: corners hand them on.
#ifdef PIXELS
flat in vec4 given[7];
#define eye given[0].xyz
#define sunWay given[1].xyz
#define sunColour given[2].xyz
#define skyColour given[3].xyz
#define groundColour given[4].xyz
#define rimColour given[5].xyz
#define fog given[6]
#define fogWay vec3(given[1].w, given[2].w, given[3].w)
#define time given[4].w
#else
uniform vec3 eye;
uniform vec3 sunWay;
uniform vec3 sunColour;
uniform vec3 skyColour;
uniform vec3 groundColour;
uniform vec3 rimColour;
uniform vec4 fog; // colour, haze a unit
uniform vec4 fogWay; // where it begins, share a unit when it grows evenly, 1 when it grows with the square
uniform float time;
#endif

// What only surrounds a fight keeps its hue, and gives up some of its colour and light.
vec3 quiet(vec3 colour, float share)
{
    return mix(colour, dot(colour, vec3(0.3, 0.6, 0.1)) * vec3(0.85, 0.9, 1.05), share) * (1.0 - 0.2 * share);
}

// Faces and hands are known by their gloss: they let light through, so that no hat or evening turns them brown. 0 or 1.
float skinOf(float gloss)
{
    return step(0.01, gloss) * step(gloss, 0.04);
}

// Splits the light of a spot into what the sun gives, which shadows take away, and the rest.
void light(vec3 at, vec3 n, vec4 tone, float gloss, vec3 lamps, out vec3 direct, out vec3 rest)
{
    vec3 paint = tone.rgb * tone.rgb; // near enough from screen colours to light
    vec3 toEye = eye - at;
    float far = length(toEye);
    vec3 v = toEye / far;
#if defined(STAGE) && !defined(PIXELS)
    // Of what is seen from its edge only a pixel here and there is drawn: lit as if it lay flat it doesn't break into dark dashes.
    n = normalize(mix(vec3(0.0, 1.0, 0.0), n, smoothstep(0.02, 0.3, dot(n, v))));
#endif
    direct = vec3(0.0);
    if (gloss < 0.0)
    {
        rest = paint * (-gloss) * (0.75 + 0.25 * dot(n, v));
    }
    else
    {
#ifdef MOVING
        float skin = skinOf(gloss);
        float sun = smoothstep(-0.25, 0.95, dot(n, sunWay)); // bodies turn slowly from light to shade: one sees that they are round
        sun = mix(sun, 1.0, 0.5 * skin);
        tone.a = mix(tone.a, 1.0, 0.6 * skin);
#else
        float sun = smoothstep(-0.15, 0.6, dot(n, sunWay));
#endif
        float edge = 1.0 - max(dot(n, v), 0.0);
        vec3 rim = rimColour * (edge * edge * edge) * smoothstep(-0.3, 0.6, n.y) * (1.0 - 0.85 * smoothstep(0.94, 0.995, n.y)) * tone.a; // level ground has no rim: far away it would be white
        vec3 around = mix(groundColour, skyColour, n.y * 0.5 + 0.5) * (0.25 + 0.75 * tone.a);
#ifdef MOVING
        around = mix(around, vec3(dot(around, vec3(0.34))), 0.7 * skin);
#endif
        direct = paint * sunColour * (sun * (0.6 + 0.4 * tone.a)) + rim * (0.7 * sun);
        rest = paint * (around + lamps) + rim * 0.3;
#ifdef MOVING
        // Metal mirrors a bright sky and dark ground.
        float above = smoothstep(-0.1, 0.5, 2.0 * dot(n, v) * n.y - v.y);
        float metal = 1.0 + min(gloss, 1.0) * (1.1 * above - 0.65);
        direct = direct * metal + sunColour * (edge * edge * edge * sun * 0.35); // edges catch the sun
        rest *= metal;
#endif
        if (gloss > 0.0)
        {
            float spark = max(dot(n, normalize(v + sunWay)), 0.0);
            spark *= spark;
            spark *= spark;
            spark *= spark;
            spark *= spark;
            vec3 shine = (paint * 0.7 + 0.3) * gloss;
            direct += shine * (spark * sun * 0.9);
            rest += shine * (spark * 0.18 + edge * 0.22 * skyColour);
        }
    }

    float way = max(far - fogWay.x, 0.0);
    float depth = fog.w * way;
    float haze = fogWay.y > 0.0 ? min(way * fogWay.y, 1.0) : 1.0 - exp(-mix(depth, depth * depth, fogWay.z));
    direct *= 1.0 - haze;
    rest = mix(rest, fog.rgb * fog.rgb, haze);
}
