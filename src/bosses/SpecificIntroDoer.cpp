/*
 * Gives the defaults for a boss's own intro: the door cell stays as found, and a wait can be
 * shared by subclasses.
 */
#include "bosses/SpecificIntroDoer.h"

#include "core/IntVector2.h"
#include "run/GameManager.h"

CLASS(SpecificIntroDoer, OrvikBehaviour);

IntVector2 SpecificIntroDoer::OverrideExitBasePosition(DungeonDataDirection directionToWalk,
                                                       IntVector2 exitBaseCenter) {
    return exitBaseCenter;
}

// Counts whole frames: 0.05 s at 0.02 a frame takes three. A duration of 0 or less ends without
// waiting.
Routine SpecificIntroDoer::TimeInvariantWait(float duration) {
    for (float elapsed = 0; elapsed < duration; elapsed += GameManager::INVARIANT_DELTA_TIME) co_await NextFrame();
}
