// Somebody solid stands before who must be seen: there one sees through them, as through a porthole, and they stay as they are all around it.
flat in vec4 holes[2]; // the middle of who is to be seen, and how far around it one looks

bool isOpen(vec3 at, vec3 from)
{
    for (int i = 0; i < 2; i++)
    {
        vec3 way = holes[i].xyz - from, off = at - from;
        float share = dot(off, way) / dot(way, way);
        vec3 aside = off / share - way;
        if (share < 0.96 && dot(aside, aside) < holes[i].w * holes[i].w) // what is as far away as they are stays: an arm that strikes them
            return true;
    }

    return false;
}
