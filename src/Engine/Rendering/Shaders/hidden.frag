uniform vec4 edge;
uniform float gaps; // a stroke every so many pixels; 0 for none: what lies below is seen between them
out vec4 result;

void main()
{
    if (gaps > 0.0 && mod(floor(gl_FragCoord.x) + floor(gl_FragCoord.y), gaps) * 2.0 >= gaps)
        discard;
    result = edge;
}
