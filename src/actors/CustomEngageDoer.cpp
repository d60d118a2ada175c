#include "actors/CustomEngageDoer.h"

#include "core/Over.h"
#include "run/GameManager.h"

CLASS(CustomEngageDoer, OrvikBehaviour);

Routine CustomEngageDoer::TimeInvariantWait(float duration) { co_await InvariantSeconds(duration); }
