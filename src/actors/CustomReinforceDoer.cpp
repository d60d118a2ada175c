#include "actors/CustomReinforceDoer.h"

#include "core/Over.h"
#include "run/GameManager.h"

CLASS(CustomReinforceDoer, OrvikBehaviour);

Routine CustomReinforceDoer::TimeInvariantWait(float duration) { co_await InvariantSeconds(duration); }
