// Each mark has a clear edge, with a little ink around it for pale ground, and a strong red along it. Within lies a light red, and from the middle on, or from a cone's tip, a fuller one grows until the blow lands. Then all of it flashes.
// Red is the same red on water, sand, grass and at night: what still shows of the ground has lost its green and its blue.
// What covers a whole floor is seen by its edge and by what grows in it: else the eye has nothing but red, and then white.
in vec3 spot; // aside, ahead, beyond the ground
flat in vec4 shape; // half of its width, its length, half of its free middle, half of its angle
flat in vec3 now; // how deep it is, how full, and how much of the flash is left
flat in vec4 red; // and 0 for all but the edge
layout(location = 0, index = 0) out vec4 result;
layout(location = 0, index = 1) out vec4 keeps; // of each colour of the ground

const vec3 clear = vec3(1.0, 0.94, 0.84);

float within(float from, float pixel)
{
    return clamp(0.5 - from / pixel, 0.0, 1.0);
}

void main()
{
    float far = length(spot.xy);
    float edge = shape.y > 0.0 ? max(abs(spot.x) - shape.x, abs(spot.y - shape.y * 0.5) - shape.y * 0.5) : far - shape.x;
    if (shape.z > 0.0)
        edge = max(edge, shape.z - far);
    if (shape.w > 0.0)
        edge = max(edge, abs(spot.x) * cos(shape.w) - spot.y * sin(shape.w));
    edge = max(edge, spot.z);
    float pixel = max(fwidth(edge), 0.002);
    float ink = within(edge - max(0.02, pixel), pixel);
    if (ink <= 0.0)
        discard;
    float all = within(edge, pixel);
    float rim = within(-edge - max(0.045, pixel * 2.0), pixel);
    float front = shape.w > 0.0 ? far - shape.x * now.y : edge + now.x * (1.0 - now.y);
    float full = within(front, pixel);
    float glow = exp(min(edge, 0.0) * 5.0); // a strong red along the edge, and where the filling has come to
    float wave = full * exp(min(front, 0.0) * 12.0);
    if (red.w == 0.0 && rim > 0.0)
        discard;
    float vast = smoothstep(2.2, 4.6, now.x);
    float fill = max(max(mix(mix(0.65, 0.74, full), mix(0.3, 0.54, full), vast), glow * 0.92), wave * mix(0.9, 0.6, vast));
    float cover = mix(0.45 * ink, max(fill, rim), all);
    vec3 tone = mix(vec3(0.17, 0.05, 0.12), mix(mix(red.rgb, clear, mix(0.5, 0.06, full) * (1.0 - glow)), clear, rim), all);
    if (now.z > 0.0)
    {
        tone = mix(clear, red.rgb, smoothstep(2.0, 3.5, now.x)); // a white moment, then it is gone, and never red again
        cover = all * min(1.0, now.z * 2.0) * mix(0.5, 0.27, vast);
    }

    result = vec4(tone * cover, cover);
    keeps = vec4((1.0 - cover) * mix(vec3(1.0), mix(vec3(mix(0.3, 0.65, vast)), vec3(1.0), red.rgb), all * (1.0 - now.z)), 1.0 - cover);
}
