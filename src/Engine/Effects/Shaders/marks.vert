// Marked ground: see MarkedGround.
uniform vec4 view[4]; // world to screen, by rows
uniform vec4 colour; // and how much lower it lies: 0 without edges
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 place;
layout(location = 2) in vec4 size;
layout(location = 3) in vec4 state;
out vec3 spot;
flat out vec4 shape;
flat out vec3 now;
flat out vec4 red; // pixels read no uniform numbers: see light.glsl

const vec3 gold = vec3(1.0, 0.62, 0.06);
const vec3 free = vec3(0.4, 0.86, 0.26); // as the step beside it

void main()
{
    vec4 world = vec4(position - vec3(0.0, colour.w, 0.0), 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
    spot = place;
    shape = size;
    now = state.xyz;
    red = vec4(state.w > 1.5 ? free : mix(colour.rgb, gold, state.w), colour.w);
}
