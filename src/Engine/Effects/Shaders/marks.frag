// One even red, and an edge around each mark: clear where the next blow lands, pale where others come later.
in vec4 way; // to the edge of what is struck next, of all that is marked, of what the edge hasn't filled yet; white at the last moment
in float crossing; // to the edge of what two marks cover
flat in vec3 red;
out vec4 result;

float within(float from, float pixel)
{
    return clamp(0.5 - from / pixel, 0.0, 1.0);
}

void main()
{
    vec3 pixel = max(fwidth(way.xyz), vec3(0.002));
    vec3 wide = max(vec3(0.05), pixel * 2.5);
    float next = within(way.x, pixel.x);
    float all = within(way.y, pixel.y);
    float edge = next * within(-way.x - wide.x, pixel.x);
    float pixelAcross = max(fwidth(crossing), 0.002);
    float inner = all * within(abs(crossing) - max(0.03, pixelAcross * 1.25), pixelAcross) * mix(0.6, 1.0, next);
    float pale = all * within(-way.y - wide.y * 0.5, pixel.y) * (1.0 - next);
    float full = 1.0 - within(way.z, pixel.z);
    float ink = within(way.y - wide.y * 0.5, pixel.y) * (1.0 - all) * 0.4;
    float fill = mix(0.2 * all, 0.46 + 0.24 * full, next); // a thinner red is grey on turquoise ground
    float cover = max(max(fill, max(edge, inner)), max(pale * 0.5, ink));
    vec3 tone = mix(mix(red, vec3(0.17, 0.05, 0.12), ink > 0.0 ? 1.0 : 0.0), vec3(1.0, 0.97, 0.87), max(edge, inner * next) * way.w);
    result = vec4(tone * cover, cover);
}
