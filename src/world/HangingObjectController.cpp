/*
 * Names the settings of a hanging object in a CLASS list and answers which kind of key press it
 * takes. The other methods pass straight on to NotBuiltYet().
 */
#include "world/HangingObjectController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(HangingObjectController, DungeonPlaceableBehaviour, objectSprite, AdditionalChainDownAnimator, destroyOnFinish,
      additionalDestroyObjects, hasSubSprites, subSprites, startingHeight, DoExplosion, explosionData, explosionOffset,
      replacementRangeEffect, triggerObjectPrefab, DoesTriggerShake, TriggerShake, EnableRigidbodyPostFall,
      MakeMajorBreakableAfterwards);

void HangingObjectController::TriggerFallInteracted() { NotBuiltYet(); }
void HangingObjectController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float HangingObjectController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void HangingObjectController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void HangingObjectController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void HangingObjectController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The answer is fixed and reads no state, so it is the same for every object of this class and at
// any time.
InputFunctionInteractKeyType HangingObjectController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
