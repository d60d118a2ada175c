#include "bosses/SpecificIntroDoer.h"

#include "core/IntVector2.h"

CLASS(SpecificIntroDoer, OrvikBehaviour);

IntVector2 SpecificIntroDoer::OverrideExitBasePosition(DungeonDataDirection directionToWalk,
                                                       IntVector2 exitBaseCenter) {
    return exitBaseCenter;
}

Routine SpecificIntroDoer::TimeInvariantWait(float duration) { return NotBuiltYet(); }
