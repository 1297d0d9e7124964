in vec2 at;
uniform sampler2D picture;
flat in vec4 pixel;
out vec4 result;

float bright(vec3 colour)
{
    return dot(colour, vec3(0.3, 0.6, 0.1));
}

vec3 read(vec2 off) // "given" is what edges.frag calls pixel
{
    return texture(picture, at + off * pixel.xy).rgb;
}

// The picture's own pixel at whole steps from here. Where none is drawn larger or smaller, nothing needs to be blended.
vec3 readWhole(int x, int y)
{
#ifdef EVEN
    return texture(picture, at + vec2(x, y) * pixel.xy).rgb; // the cheapest way in software, as long as nothing is blended
#elif defined(SAME)
    return texelFetch(picture, clamp(ivec2(at / pixel.xy) + ivec2(x, y), ivec2(0), textureSize(picture, 0) - 1), 0).rgb;
#else
    return read(vec2(x, y));
#endif
}

void main()
{
    vec3 here = readWhole(0, 0);
    result = vec4(here, 1.0);
    if (pixel.z == 0.0)
        return;

    // Where brightness jumps, the colours along the edge are mixed.
    float a = bright(readWhole(-1, -1)), b = bright(readWhole(1, -1));
    float c = bright(readWhole(-1, 1)), d = bright(readWhole(1, 1));
    float middle = bright(here);
    float low = min(middle, min(min(a, b), min(c, d))), high = max(middle, max(max(a, b), max(c, d)));
    if (high - low < max(0.04, high * 0.1))
        return;
#ifdef EVEN
    discard; // an edge is left to the dear part of this shader
#else
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float steep = min(abs(along.x), abs(along.y)) + max((a + b + c + d) * 0.03, 0.008);
    along = clamp(along / steep, -6.0, 6.0);
    vec3 near = 0.5 * (read(along * -0.17) + read(along * 0.17));
    vec3 wide = 0.5 * near + 0.25 * (read(along * -0.5) + read(along * 0.5));
    float mixed = bright(wide);
    result.rgb = mixed < low || mixed > high ? near : wide;
#endif
}
