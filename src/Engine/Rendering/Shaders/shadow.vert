#include place.glsl
uniform vec4 sunRows[3]; // world to shadow map, all 0 to 1

void main()
{
    vec4 at = vec4(place(), 1.0);
    gl_Position = vec4(vec3(dot(sunRows[0], at), dot(sunRows[1], at), dot(sunRows[2], at)) * 2.0 - 1.0, 1.0);
}
