#pragma once
#include "ai/BehaviorBase.h"

// A behaviour that decides before all others.
class OverrideBehaviorBase : public BehaviorBase {};
