#include "world/MovingPlatform.h"

CLASS(MovingPlatform, OrvikBehaviour);
