#include place.glsl
uniform vec4 view[4]; // world to screen, by rows
uniform vec3 eye;
uniform vec4 wide; // how much wider than the body, in shares of the screen, and nearer to the eye; with w 1 all of it is moved by so much

void main()
{
    vec3 at = place();
    vec3 n = turned();
    vec4 world = vec4(at, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), 0.0, dot(view[3], world));
    if (wide.x != 0.0)
    {
        vec2 way = vec2(dot(view[0].xyz, n), dot(view[1].xyz, n)) / wide.xy;
        gl_Position.xy += (wide.w > 0.0 ? vec2(1.0) : way / max(length(way), 0.001)) * wide.xy * gl_Position.w;
    }

    vec4 nearer = vec4(at + normalize(eye - at) * wide.z, 1.0);
    gl_Position.z = dot(view[2], nearer) / dot(view[3], nearer) * gl_Position.w;
}
