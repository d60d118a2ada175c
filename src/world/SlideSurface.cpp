#include "world/SlideSurface.h"
