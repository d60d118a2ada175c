#pragma once
#include "engine/core/Enum.h"

// The layouts of the controls on the touch screen.
ENUM(GameInputOperationModeEnum, Default = 1, Advance = 2);
