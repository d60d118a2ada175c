/*
 * Registers the controller of the statues with the statues themselves, four sets of level data,
 * and the speeds, heights and times of their movement and attack hops.
 */
#include "bosses/BossStatuesController.h"

CLASS(BossStatuesController, OrvikBehaviour, allStatues, levelData0, levelData1, levelData2, levelData3, groundedTime,
      moveSpeed, transitionMoveSpeed, moveHopHeight, moveHopTime, attackHopHeight, attackHopTime);

Routine BossStatuesController::HandleSilence(Vector2 centerPoint, float expandSpeed, float maxRadius) {
    return NotBuiltYet();
}
void BossStatuesController::WhenCreated() { NotBuiltYet(); }
void BossStatuesController::WhenStarted() { NotBuiltYet(); }
void BossStatuesController::EachFrame() { NotBuiltYet(); }
