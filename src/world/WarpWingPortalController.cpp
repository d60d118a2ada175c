/*
 * Registers the portal's trigger flag, its pair, and the chance and the target of a failure as
 * fields.
 */
#include "world/WarpWingPortalController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(WarpWingPortalController, OrvikBehaviour, UsesTriggerZone, pairedPortal, FailChance, failPortal);

float WarpWingPortalController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void WarpWingPortalController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void WarpWingPortalController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void WarpWingPortalController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The answer is the same for each call, whatever state the portal is in.
InputFunctionInteractKeyType WarpWingPortalController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
