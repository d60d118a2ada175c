#include "world/MinorBreakable.h"

CLASS(MinorBreakable, OrvikBehaviour);
