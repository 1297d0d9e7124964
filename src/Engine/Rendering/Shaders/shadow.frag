void main()
{
#ifdef THIN
    if (((int(gl_FragCoord.x) + int(gl_FragCoord.y)) & 1) == 0)
        discard; // every second spot: half as dark
#endif
}
