#pragma once
#include "engine/Core.h"

// Numbers of which one is drawn, some more often than others.
struct WeightedIntCollection {};
