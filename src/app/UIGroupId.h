#pragma once
#include "engine/core/Enum.h"

// Windows of the groups above Default pop up over the game, but for the fly tips.
ENUM(UIGroupId, Default = 0, First = 1, Second = 2, FlyTips = 3, Cover = 100);
