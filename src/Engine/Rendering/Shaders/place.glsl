// From a mesh's grains over its bone to the world.
layout(location = 0) in vec3 grains;
layout(location = 1) in vec2 surface; // bone, gloss
layout(location = 2) in vec4 vertexNormal; // and how far the wind moves it
layout(location = 3) in vec4 vertexTone; // painted colour, openness
uniform vec4 mesh; // origin, size of a grain

#ifdef MOVING
uniform vec4 bones[141]; // three rows a carrier
#else
uniform vec4 bones[3];
#endif

int bone()
{
#ifdef MOVING
    return int(surface.x + 0.5) * 3;
#else
    return 0;
#endif
}

vec3 place()
{
    int b = bone();
    vec4 p = vec4(mesh.xyz + grains * mesh.w, 1.0);
    return vec3(dot(bones[b], p), dot(bones[b + 1], p), dot(bones[b + 2], p));
}

vec3 turned(vec3 way)
{
    int b = bone();
    return normalize(vec3(dot(bones[b].xyz, way), dot(bones[b + 1].xyz, way), dot(bones[b + 2].xyz, way)));
}
