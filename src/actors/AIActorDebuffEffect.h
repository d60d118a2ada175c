#pragma once
#include "actors/AIActorBuffEffect.h"

// The same settings and workings, with factors that weaken.
class AIActorDebuffEffect : public AIActorBuffEffect {};
