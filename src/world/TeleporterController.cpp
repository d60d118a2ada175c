/*
 * Makes the teleporter known to the engine as a placeable, with its icon and effects, and tells
 * the interaction system which kind of key it takes.
 */
#include "world/TeleporterController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(TeleporterController, DungeonPlaceableBehaviour, teleporterIcon, teleportDepartureVFX, teleportArrivalVFX,
      onetimeActivateVFX, extantActiveVFX, portalVFX);

void TeleporterController::SetReturnActive() { NotBuiltYet(); }
void TeleporterController::ClearReturnActive() { NotBuiltYet(); }
void TeleporterController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float TeleporterController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void TeleporterController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void TeleporterController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void TeleporterController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The same for every player and state, so callers need not ask again.
InputFunctionInteractKeyType TeleporterController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
