// One triangle that covers the whole target.
uniform vec4 way;
out vec2 at;
flat out vec4 given; // pixels read no uniform numbers: see light.glsl

void main()
{
    given = way;
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    at = corner * 0.5 + 0.5;
    gl_Position = vec4(corner, 0.0, 1.0);
}
