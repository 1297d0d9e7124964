// Water cut like everything else: facets that tilt with the waves, the sky and its clouds in them, a few sparks, and foam that breathes at
// the shore.

// Slow waves in three directions, bent by each other: -1 to 1.
float waves(vec2 p)
{
    p += 0.45 * vec2(sin(p.y * 1.3 + time * 0.45), cos(p.x * 1.1 - time * 0.38));
    return (sin(p.x * 1.9 + p.y * 0.7 + time * 0.5) + sin(p.y * 2.3 - p.x * 0.9 - time * 0.62)
        + sin((p.x + p.y) * 3.1 + time * 0.8) * 0.6) / 2.6;
}

// How high the facet lies at a place, and how it tilts: three corners of a wandering net ride on the waves.
vec3 facet(vec2 p)
{
    const float leaning = 0.2113; // of a net of even triangles against one of squares
    vec2 q = (p + 0.3 * sin(p.yx * 1.3 + vec2(0.0, 1.7))) * 1.25;
    vec2 low = floor(q + (q.x + q.y) * 0.366);
    vec2 off = q - low + (low.x + low.y) * leaning;
    vec2 step1 = off.x > off.y ? vec2(1.0, 0.0) : vec2(0.0, 1.0);
    vec2 a = low - (low.x + low.y) * leaning, b = a + step1 - leaning, c = a + 1.0 - 2.0 * leaning;
    float ha = waves(a * 1.7), hb = waves(b * 1.7), hc = waves(c * 1.7);
    vec2 ab = b - a, ac = c - a;
    vec2 tilt = vec2((hb - ha) * ac.y - (hc - ha) * ab.y, (hc - ha) * ab.x - (hb - ha) * ac.x) / (ab.x * ac.y - ab.y * ac.x);
    return vec3((ha + hb + hc) / 3.0, tilt);
}

// Still water, in puddles, has no waves: it mirrors more of the sky, and its rim is light.
void water(vec3 at, vec3 n, vec4 tone, float still, vec3 lamps, out vec3 direct, out vec3 rest)
{
    vec2 p = n.y > 0.6 ? at.xz : vec2((at.x + at.z) * 3.0, at.y + time * 1.6); // what falls runs down
    vec3 toEye = normalize(eye - at);
    float wide = waves(p), fine = waves(p * 2.7 + 3.0);
    float clear = 1.0 - clamp(length(fwidth(p)) * 5.0, 0.0, 1.0); // far away, facets are thinner than a pixel
    vec3 cut = facet(p) * (clear * (1.0 - 0.85 * still));

    // Deep water is darker, and each facet has a tone of its own.
    float deep = smoothstep(0.1, 0.9, tone.a);
    float shade = 1.04 - 0.16 * deep + cut.x * 0.16 + dot(cut.yz, sunWay.xz) * 0.2;
    light(at, n, vec4(tone.rgb * shade, 1.0), 0.0, lamps * (1.0 - 0.7 * still), direct, rest);

    // Clouds drift over the mirror as the eye moves.
    vec3 bent = normalize(n - vec3(cut.y, 0.0, cut.z) * 0.16 + vec3(fine, 0.0, wide) * 0.02);
    vec3 way = reflect(-toEye, bent);
    vec2 over = way.xz / max(way.y, 0.25);
    float cloud = waves(over * 1.1 + at.xz * 0.35);
    vec3 sky = fog.rgb * fog.rgb * mix(0.5, 1.2, smoothstep(0.1, 0.5, cloud));
    sky = mix(sky, skyColour * mix(0.75, 1.6, smoothstep(-0.1, 0.5, cloud)), still);
    float steep = 1.0 - max(dot(bent, toEye), 0.0);
    float mirror = 0.16 + 0.24 * still + 0.6 * steep * steep * steep;
    direct *= 1.0 - mirror;
    vec3 lamp = lamps * (0.12 + 1.4 * (1.0 - 0.6 * still) * clear * smoothstep(-0.1, 0.9, waves(p * 5.0))); // lamps lie in it, broken by the ripples
    rest = mix(rest, sky + lamp, mirror);

    // Now and then a facet catches the sun.
    float spark = smoothstep(0.62, 0.72, cut.x + dot(cut.yz, sunWay.xz) * 0.25);
    direct += sunColour * (spark * 0.28 * clear);

    float rim = still * (1.0 - smoothstep(0.05, 0.09, tone.a));
    direct += sunColour * (rim * 0.12);
    rest += skyColour * (rim * 0.22);

    // The last wave runs up the shore and leaves a line.
    float edge = tone.a + fine * 0.04;
    float breath = sin(time * 0.7 + wide * 1.5) * 0.5 + 0.5;
    float foam = 1.0 - smoothstep(0.09, 0.12, edge);
    float run = 1.0 - smoothstep(0.018, 0.034, abs(edge - 0.15 - breath * 0.2));
    foam = max(foam, run * (1.0 - 0.7 * breath)) * (1.0 - still);
    direct = mix(direct, sunColour * vec3(0.5, 0.54, 0.56), foam);
    rest = mix(rest, skyColour * 0.9, foam);
}
