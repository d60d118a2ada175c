#include "world/BasicTrapController.h"

CLASS(BasicTrapController, TrapController);
