// Marked ground: see MarkedGround.
uniform vec4 view[4]; // world to screen, by rows
uniform vec3 colour;
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 edges;
layout(location = 2) in float both;
out vec4 way;
out float crossing;
flat out vec3 red; // pixels read no uniform numbers: see light.glsl

void main()
{
    vec4 world = vec4(position, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
    way = edges;
    crossing = both;
    red = colour;
}
