#pragma once
#include "engine/Core.h"

// The face of the touch button that interacts.
ENUM(InputFunctionInteractKeyType, Default = 0, Talk = 1, Do = 2, Buy = 3, OpenLock = 4);
