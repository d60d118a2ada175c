#pragma once
#include "engine/Core.h"

// A condition under which authored content may appear.
struct DungeonPrerequisite {};
