// A green disc in a white edge, with ink around it for pale ground and two soles in it, and white arrows that run there.
in vec2 spot;
flat in vec4 now;
out vec4 result;

const vec3 green = vec3(0.15, 0.74, 0.2), white = vec3(1.0), ink = vec3(0.05, 0.2, 0.09);
const float border = 0.045, rim = 0.09; // the ink around all that is white, and the edge
const float apart = 0.5, fast = 2.6, thick = 0.08, wide = 0.22; // of the arrows
const float feet = 0.45; // they begin so far from the hero's

float within(float from, float pixel)
{
    return clamp(0.5 - from / pixel, 0.0, 1.0);
}

void main()
{
    float beat = 0.5 + 0.5 * sin(now.z * 9.0);
    float off = length(spot) - now.x * (0.94 + 0.06 * beat);
    float pixel = max(fwidth(off), 0.002);

    float arrow = max(abs(mod(spot.y + abs(spot.x) - now.z * fast, apart) - apart * 0.5) - thick, abs(spot.x) - wide);
    float way = smoothstep(feet, feet + 0.15, spot.y + now.y) * step(border, off) * step(spot.y, 0.0);

    vec2 sole = vec2(abs(spot.x), spot.y) / now.x;
    float print = min(length((sole - vec2(0.23, 0.13)) * vec2(1.0, 0.62)) - 0.145, length(sole - vec2(0.21, -0.26)) - 0.115) * now.x;

    float signs = max(within(arrow, pixel) * way, max(within(off, pixel) * (1.0 - within(off + rim, pixel)), within(print, pixel)));
    float disc = within(off, pixel);
    float dark = max(within(off - border, pixel), within(arrow - border, pixel) * way);
    vec3 tone = mix(mix(ink, green * (1.0 + 0.2 * beat), disc), white, signs);
    float cover = max(dark * 0.6, max(disc * 0.85, signs)) * now.w;
    result = vec4(tone * cover, cover);
}
