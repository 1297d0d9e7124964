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

    float middle = bright(here);
    vec4 around = vec4(bright(readWhole(0, -1)), bright(readWhole(0, 1)), bright(readWhole(-1, 0)), bright(readWhole(1, 0)));
    vec2 least = min(around.xy, around.zw), most = max(around.xy, around.zw);
    float low = min(middle, min(least.x, least.y)), high = max(middle, max(most.x, most.y));
    if (high - low < max(0.04, high * 0.1))
        return;
#ifdef EVEN
    discard; // an edge is left to the dear part of this shader
#else
    // The edge runs between this row, or column, and the neighbour that differs most.
    vec4 jumps = around - middle;
    bool isLevel = abs(jumps.x + jumps.y) >= abs(jumps.z + jumps.w);
    vec2 both = isLevel ? jumps.xy : jumps.zw;
    bool isFirst = abs(both.x) >= abs(both.y);
    float jump = isFirst ? both.x : both.y, side = isFirst ? -1.0 : 1.0;
    vec2 across = isLevel ? vec2(0.0, side) : vec2(side, 0.0), along = abs(across.yx);

    // It is followed to both sides, up to where it changes rows. The nearer that is, the more of the neighbour is mixed in: never more than half, so a
    // thin line stays whole.
    const float near = 1.5, far = 4.5;
    vec2 ends = vec2(bright(read(0.5 * across - near * along)), bright(read(0.5 * across + near * along))) - middle - 0.5 * jump;
    vec2 next = vec2(bright(read(0.5 * across - far * along)), bright(read(0.5 * across + far * along))) - middle - 0.5 * jump;
    vec2 goesOn = vec2(lessThan(abs(ends), vec2(0.25 * abs(jump))));
    ends = mix(ends, next, goesOn);
    vec2 ways = mix(vec2(near), vec2(far), goesOn);
    float share = (ways.x < ways.y ? ends.x : ends.y) * jump > 0.0 ? 0.5 - min(ways.x, ways.y) / (ways.x + ways.y) : 0.0;

    // A pixel unlike all around it is what remains of something thinner than a pixel: it fades into them, or one would see dashes.
    float alone = smoothstep(0.0, 1.0, abs(dot(around, vec4(0.25)) - middle) / (high - low));
    result.rgb = read(across * max(share, 0.75 * alone * alone));
#endif
}
