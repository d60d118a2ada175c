#include "player/PlayerController.h"

void PlayerController::DoGhostBlank() { NotBuiltYet(); }
void PlayerController::ResurrectFromBossKill() { NotBuiltYet(); }
void PlayerController::ResurrectFromChest(Vector2 chestBottomCenter) { NotBuiltYet(); }
Routine PlayerController::CoopResurrectInternal(Vector3 targetPosition, Ref<spkSpriteAnimationClip> clipToWaitFor,
                                                bool isChest, bool needNetSync, float forceHp) {
    return NotBuiltYet();
}
void PlayerController::DoCoopArrow() { NotBuiltYet(); }
void PlayerController::BecomeGhost() { NotBuiltYet(); }
void PlayerController::HandleGhostAction() { NotBuiltYet(); }
void PlayerController::HandleCoopSpecificTimers() { NotBuiltYet(); }
Routine PlayerController::HandleCoopArrow() { return NotBuiltYet(); }
