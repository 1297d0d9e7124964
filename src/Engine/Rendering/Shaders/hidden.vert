#include place.glsl
layout(location = 4) in vec3 outwards; // the same for all faces that meet here
uniform vec4 view[4]; // world to screen, by rows
uniform vec3 eye;
uniform vec3 wide; // how much wider than the body, in shares of the screen, and nearer to the eye

void main()
{
    vec3 at = place();
    vec3 n = turned(outwards);
    vec4 world = vec4(at, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), 0.0, dot(view[3], world));
    if (wide.x != 0.0)
    {
        vec2 way = vec2(dot(view[0].xyz, n), dot(view[1].xyz, n)) / wide.xy;
        gl_Position.xy += way / max(length(way), 0.001) * wide.xy * gl_Position.w;
    }

    vec4 nearer = vec4(at + normalize(eye - at) * wide.z, 1.0);
    gl_Position.z = dot(view[2], nearer) / dot(view[3], nearer) * gl_Position.w;
}
