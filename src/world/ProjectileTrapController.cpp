#include "world/ProjectileTrapController.h"

CLASS(ProjectileTrapController, BasicTrapController);
