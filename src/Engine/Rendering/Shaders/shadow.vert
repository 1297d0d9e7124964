#include place.glsl
uniform vec4 sunRows[3]; // world to shadow map, all 0 to 1

void main()
{
    vec4 at = vec4(place(), 1.0);
    vec3 inSun = vec3(dot(sunRows[0], at), dot(sunRows[1], at), dot(sunRows[2], at));
#ifdef MOVING
    inSun.z = max(inSun.z, 0.0); // whoever is tall throws all of their shadow
#endif
    gl_Position = vec4(inSun * 2.0 - 1.0, 1.0);
}
