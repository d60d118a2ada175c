#include "world/PitTrapController.h"
