/*
 * Registers the controller with its camera point, its base guns, the limits of the player's
 * distance, the world's centre and radius, and the scrolling values. The camera methods, the gun
 * switch and the lifecycle overrides all go to NotBuiltYet.
 */
#include "bosses/BossFinalRogueController.h"

CLASS(BossFinalRogueController, OrvikBehaviour, cameraPoint, BaseGuns, minPlayerDist, maxPlayerDist, playerDistOffset,
      worldCenter, worldRadius, minScrollDist, maxScrollDist, scrollMultiplier);

Vector2 BossFinalRogueController::CameraPos() const { return NotBuiltYet(); }
void BossFinalRogueController::InitCamera() { NotBuiltYet(); }
void BossFinalRogueController::EndCameraLock() { NotBuiltYet(); }
void BossFinalRogueController::SetSuppressBaseGuns(bool value) { NotBuiltYet(); }
void BossFinalRogueController::WhenStarted() { NotBuiltYet(); }
void BossFinalRogueController::EachFrame() { NotBuiltYet(); }
void BossFinalRogueController::WhenDestroyed() { NotBuiltYet(); }
