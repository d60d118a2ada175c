/*
 * Registers the shrine under DungeonPlaceableBehaviour and names talking as the way to interact
 * with it.
 */
#include "world/AdvancedShrineController.h"

#include "input/InputFunctionInteractKeyType.h"

// A field is listed by its name, so renaming IsBlankShrine in the header means renaming it here.
CLASS(AdvancedShrineController, DungeonPlaceableBehaviour, IsBlankShrine);

void AdvancedShrineController::OnBlank() { NotBuiltYet(); }
void AdvancedShrineController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float AdvancedShrineController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void AdvancedShrineController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void AdvancedShrineController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void AdvancedShrineController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The same for every shrine, whatever IsBlankShrine says.
InputFunctionInteractKeyType AdvancedShrineController::GetInteractKeyType() {
    return InputFunctionInteractKeyType::Talk;
}
