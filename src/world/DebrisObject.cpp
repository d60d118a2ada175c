#include "world/DebrisObject.h"

CLASS(DebrisObject, OrvikBehaviour);
