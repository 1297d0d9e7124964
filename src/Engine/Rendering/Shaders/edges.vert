#include pass.vert
