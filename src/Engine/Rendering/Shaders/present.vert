// One triangle that covers the screen. The picture's rows begin at the top.
out vec2 at;
flat out vec4 pixel;
uniform vec4 pixelSize; // width and height of a pixel of the picture; z: 1 smooths edges

void main()
{
    pixel = pixelSize;
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    at = vec2(corner.x, -corner.y) * 0.5 + 0.5;
#ifdef EVEN
    gl_Position = vec4(corner, 0.0, 1.0);
#else
    gl_Position = vec4(corner, 0.5, 1.0); // behind the even parts
#endif
}
