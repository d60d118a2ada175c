#pragma once
#include "engine/Core.h"

// Objects of which one is drawn, some more often than others.
struct WeightedGameObjectCollection {};
