// Plain colour, multiplied by alpha already.
uniform vec4 view[4]; // world to screen, by rows
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 colour;
out vec4 ink;

void main()
{
    vec4 world = vec4(position, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
    ink = colour;
}
