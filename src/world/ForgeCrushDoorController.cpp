#include "world/ForgeCrushDoorController.h"
