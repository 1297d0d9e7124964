in vec3 inSun;
uniform sampler2D shadows;
uniform vec4 screen; // lower left corner and size in pixels; size 0 leaves the picture's corners as they are
uniform vec4 tint; // with alpha
uniform vec4 flash; // blink of who is struck, with its strength
uniform float stone; // 1 turns all colours to stone
out vec4 result;
#ifdef MOVING
in vec3 at;
in vec3 normal;
in vec4 tone;
in vec4 lampsAndGloss;
#include light.glsl
#else
in vec3 direct;
in vec3 rest;
#endif

// The share of the sun that arrives: four neighbours in the shadow map, blended.
float lit()
{
    if (abs(inSun.x - 0.5) > 0.498 || abs(inSun.y - 0.5) > 0.498)
        return 1.0;
    vec2 share = fract(inSun.xy * vec2(textureSize(shadows, 0)) - 0.5);
    vec4 s = step(inSun.z, textureGather(shadows, inSun.xy));
    return mix(mix(s.w, s.z, share.x), mix(s.x, s.y, share.x), share.y);
}

void main()
{
#ifdef MOVING
    vec4 paint = tone;
    float gloss = lampsAndGloss.w;
    if (stone > 0.0)
    {
        float grey = dot(tone.rgb, vec3(0.3, 0.5, 0.2)) * 0.45 + 0.32;
        paint.rgb = mix(tone.rgb, vec3(0.97, 0.95, 1.08) * grey, stone);
        gloss = mix(gloss, 0.0, stone);
    }

    vec3 direct, rest;
    light(at, normalize(normal), paint, gloss, lampsAndGloss.rgb, direct, rest);
    rest += flash.rgb * flash.a * (0.3 + 0.7 * paint.rgb);
#endif
    vec3 colour = (direct * lit() + rest) * tint.rgb;
    colour = colour * (1.0 + colour * 0.12) / (1.0 + colour * 0.35); // a soft shoulder, so that highlights keep their hue
    colour = sqrt(colour);
    if (screen.z > 0.0)
    {
        vec2 off = (gl_FragCoord.xy - screen.xy) / screen.zw - 0.5;
        colour *= 1.0 - vec3(1.1, 1.0, 0.6) * max(0.0, dot(off, off) - 0.17); // the corners sink into blue
    }

    result = vec4(colour * tint.a, tint.a);
}
