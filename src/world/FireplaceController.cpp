/*
 * Registers the fireplace's fire, grate and point of interaction, and tells the input side which
 * kind of key press it wants.
 */
#include "world/FireplaceController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(FireplaceController, OrvikBehaviour, FireObject, GrateRigidbody, InteractPoint);

void FireplaceController::OnFireExtinguished_Net() { NotBuiltYet(); }
float FireplaceController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void FireplaceController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void FireplaceController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void FireplaceController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The answer is fixed and does not depend on the fire or on who is asking.
InputFunctionInteractKeyType FireplaceController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
