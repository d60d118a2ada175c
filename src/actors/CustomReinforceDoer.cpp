#include "actors/CustomReinforceDoer.h"

#include "run/GameManager.h"

CLASS(CustomReinforceDoer, OrvikBehaviour);

Routine CustomReinforceDoer::TimeInvariantWait(float duration) {
    for (float elapsed = 0; elapsed < duration; elapsed += GameManager::INVARIANT_DELTA_TIME) co_await NextFrame();
}
