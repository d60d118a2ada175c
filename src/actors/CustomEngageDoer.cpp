/*
 * Registers the common doer and its engage variant, and holds their wait, which runs on unscaled
 * time.
 */
#include "actors/CustomDoers.h"

#include "core/Over.h"
#include "run/GameManager.h"

CLASS(CustomDoer, OrvikBehaviour);
CLASS(CustomEngageDoer, CustomDoer);

Routine CustomDoer::TimeInvariantWait(float duration) { co_await InvariantSeconds(duration); }
