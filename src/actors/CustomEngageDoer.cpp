#include "actors/CustomEngageDoer.h"

#include "run/GameManager.h"

CLASS(CustomEngageDoer, OrvikBehaviour);

Routine CustomEngageDoer::TimeInvariantWait(float duration) {
    for (float elapsed = 0; elapsed < duration; elapsed += GameManager::INVARIANT_DELTA_TIME) co_await NextFrame();
}
