#include "world/TrapController.h"

CLASS(TrapController, DungeonPlaceableBehaviour);
