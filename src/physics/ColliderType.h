#pragma once
#include "engine/core/Enum.h"

// Which of a body's colliders is asked for.
ENUM(ColliderType, Any = 0, Ground = 1, HitBox = 2);
