/*
 * Names the crate's fields for CLASS in one list: animation names, the chute's animator, the
 * landing target, the loot, and the chances of an enemy or an explosion. Trigger() and
 * ClearLandingTarget() hand over to NotBuiltYet().
 */
#include "items/EmergencyCrateController.h"

CLASS(EmergencyCrateController, OrvikBehaviour, driftAnimationName, driftSucksAnimationName, landedAnimationName,
      landedSucksAnimationName, chuteLandedAnimationName, crateDisappearAnimationName,
      shittyCrateDisappearAnimationName, chuteAnimator, landingTargetSprite, usesLootData, lootData, gunTable,
      ChanceToSpawnEnemy, EnemyPlaceable, ChanceToExplode, ExplosionData);

void EmergencyCrateController::Trigger(Vector3 startingVelocity, Vector3 startingPosition, RoomHandler* room,
                                       bool crateSucks) {
    NotBuiltYet();
}
void EmergencyCrateController::ClearLandingTarget() { NotBuiltYet(); }
