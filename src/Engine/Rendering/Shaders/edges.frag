// Smooths the edges of a picture, as they are smoothed on the way to the window.
#define pixel given
#define SAME
#include present.frag
