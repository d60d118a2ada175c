/*
 * Gives the default answers for a boss's intro: the players' exit cell stays as it was passed in,
 * and subclasses get a wait in invariant time.
 */
#include "bosses/common/SpecificIntroDoer.h"

#include "core/IntVector2.h"
#include "core/Over.h"
#include "run/GameManager.h"

CLASS(SpecificIntroDoer, OrvikBehaviour);

IntVector2 SpecificIntroDoer::OverrideExitBasePosition(DungeonDataDirection directionToWalk,
                                                       IntVector2 exitBaseCenter) {
    return exitBaseCenter;
}

Routine SpecificIntroDoer::TimeInvariantWait(float duration) { co_await InvariantSeconds(duration); }
