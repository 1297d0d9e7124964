// One triangle that covers the picture, without any data.
uniform vec3 ways[3]; // to the middle of the picture, to its right and upper edge from there
uniform vec4 fog; // its colour, the time
uniform vec3 above; // the light that falls from the sky
out vec3 way;
flat out vec3 low;
flat out vec3 high;
flat out float drift;

void main()
{
    low = fog.rgb;
    high = mix(low * vec3(0.62, 0.62, 0.81), sqrt(above) * max(low.b, 0.3), 0.6);
    drift = fog.w * 0.004;
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    way = ways[0] + ways[1] * corner.x + ways[2] * corner.y;
    gl_Position = vec4(corner, 1.0, 1.0);
}
