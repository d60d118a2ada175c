#pragma once
#include "ai/BehaviorBase.h"

// A behaviour that chooses whom the creature fights.
class TargetBehaviorBase : public BehaviorBase {};
