// One triangle around somebody, as wide as they are on any side.
uniform vec4 view[4]; // world to screen, by rows
uniform vec3 middle;
uniform vec3 right;
uniform vec3 up;

void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vec4 world = vec4(middle + right * corner.x + up * corner.y, 1.0);
    gl_Position = vec4(dot(view[0], world), dot(view[1], world), 0.0, dot(view[3], world));
}
