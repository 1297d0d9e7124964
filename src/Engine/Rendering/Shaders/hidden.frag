uniform vec4 edge;
out vec4 result;

#ifdef OPEN
flat in vec3 from;
in vec3 at;
#include open.glsl
#endif

void main()
{
#ifdef OPEN
    if (isOpen(at, from))
        discard;
#endif
    result = edge;
}
