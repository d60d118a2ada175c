#include "world/MajorBreakable.h"

CLASS(MajorBreakable, OrvikBehaviour);
