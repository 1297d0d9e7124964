// A round shadow that lies on the ground, without any data.
uniform vec4 view[4]; // world to screen, by rows
uniform vec4 spot; // place, radius
out vec2 at;

void main()
{
    at = vec2(gl_VertexID == 1 || gl_VertexID >= 4 ? 1.0 : -1.0, gl_VertexID == 2 || gl_VertexID == 3 || gl_VertexID == 5 ? 1.0 : -1.0);
    vec4 world = vec4(spot.xyz + vec3(at.x, 0.0, at.y) * spot.w, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), dot(view[2], world), dot(view[3], world));
}
