// Painted water: two tones that wander, the sky and its clouds in it, a few sparks, and foam that breathes at the shore.
uniform float time;

// Slow waves in three directions, bent by each other: -1 to 1.
float waves(vec2 p)
{
    p += 0.45 * vec2(sin(p.y * 1.3 + time * 0.45), cos(p.x * 1.1 - time * 0.38));
    return (sin(p.x * 1.9 + p.y * 0.7 + time * 0.5) + sin(p.y * 2.3 - p.x * 0.9 - time * 0.62)
        + sin((p.x + p.y) * 3.1 + time * 0.8) * 0.6) / 2.6;
}

void water(vec3 at, vec3 n, vec4 tone, vec3 lamps, out vec3 direct, out vec3 rest)
{
    vec2 p = n.y > 0.6 ? at.xz : vec2((at.x + at.z) * 3.0, at.y + time * 1.6); // what falls runs down
    vec3 toEye = normalize(eye - at);
    float wide = waves(p), fine = waves(p * 2.7 + 3.0);
    float clear = 1.0 - clamp(length(fwidth(p)) * 5.0, 0.0, 1.0); // far away, ripples are thinner than a pixel

    // As if laid on with a wide brush.
    float height = wide + fine * 0.25;
    float brush = smoothstep(0.12, 0.2, height) + smoothstep(0.5, 0.56, height);
    light(at, n, vec4(tone.rgb * (0.94 + brush * 0.07), 1.0), 0.0, lamps, direct, rest);

    // Clouds drift over the mirror as the eye moves.
    vec3 bent = normalize(n + vec3(fine, 0.0, wide) * 0.05);
    vec3 way = reflect(-toEye, bent);
    vec2 over = way.xz / max(way.y, 0.25);
    float cloud = waves(over * 1.1 + at.xz * 0.35) + 0.6 * waves(over * 2.0 + at.xz * 1.9);
    vec3 sky = fog.rgb * fog.rgb * mix(0.55, 1.15, smoothstep(0.25, 0.4, cloud));
    float steep = 1.0 - max(dot(bent, toEye), 0.0);
    float mirror = 0.22 + 0.6 * steep * steep * steep;
    direct *= 1.0 - mirror;
    vec3 lamp = lamps * (0.12 + 1.4 * clear * smoothstep(-0.1, 0.9, waves(p * 5.0))); // lamps lie in it, broken by the ripples
    rest = mix(rest, sky + lamp, mirror);

    float line = 1.0 - smoothstep(0.0, 0.07, abs(fine + wide * 0.5 - 0.1));
    rest += (skyColour * 0.1 + 0.02) * (line * clear);
    float spark = max(dot(bent, normalize(toEye + sunWay)), 0.0);
    direct += sunColour * (smoothstep(0.99, 0.997, spark) * 0.4 * clear);

    // The last wave runs up the shore and leaves a line.
    float edge = tone.a + fine * 0.04;
    float breath = sin(time * 0.7 + wide * 1.5) * 0.5 + 0.5;
    float foam = 1.0 - smoothstep(0.09, 0.12, edge);
    float run = 1.0 - smoothstep(0.018, 0.034, abs(edge - 0.15 - breath * 0.2));
    foam = max(foam, run * (1.0 - 0.7 * breath));
    direct = mix(direct, sunColour * vec3(0.5, 0.54, 0.56), foam);
    rest = mix(rest, skyColour * 0.9, foam);
}
