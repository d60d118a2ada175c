/*
 * Registers the brazier with its animations and the measures of its goop, and names the kind of
 * interaction it offers.
 */
#include "world/BrazierController.h"

#include "input/InputFunctionInteractKeyType.h"

// The private fields about the flip are not listed, so they start from the defaults in the header.
CLASS(BrazierController, DungeonPlaceableBehaviour, directionalAnimationInfo, goop, goopLength, goopWidth, goopTime,
      BreakAnimName, directionalBreakAnims);

void BrazierController::NetSyncUse(PlayerController* interactor) { NotBuiltYet(); }
void BrazierController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float BrazierController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void BrazierController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void BrazierController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void BrazierController::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string BrazierController::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}
// Fixed, whether or not the brazier has already been flipped.
InputFunctionInteractKeyType BrazierController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
