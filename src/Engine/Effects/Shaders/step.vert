// The green step beside marked ground: see GreenStepRenderer. One sheet from the hero's feet to behind it, without any data.
uniform vec4 view[4]; // world to screen, by rows
uniform vec4 from; // the hero's feet, the time
uniform vec4 to; // its middle, half of its width
uniform float strength;
out vec2 spot; // from its middle: aside, and on
flat out vec4 now; // half of its width, how far it is, the time, how much shows

void main()
{
    vec2 way = to.xz - from.xz;
    float far = length(way);
    vec2 ahead = far > 0.01 ? way / far : vec2(0.0, 1.0);
    float room = to.w * 1.3;
    bool isFar = gl_VertexID == 1 || gl_VertexID == 2 || gl_VertexID == 4;
    bool isRight = gl_VertexID == 2 || gl_VertexID == 4 || gl_VertexID == 5;
    spot = vec2(isRight ? room : -room, isFar ? room : -max(far, room));
    now = vec4(to.w, far, from.w, strength);
    vec4 world = vec4(to.xyz + vec3(ahead.y, 0.0, -ahead.x) * spot.x + vec3(ahead.x, 0.0, ahead.y) * spot.y, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
}
