uniform vec4 edge;
out vec4 result;

void main()
{
    result = edge;
}
