#include "world/HeartDispenser.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(HeartDispenser, DungeonPlaceableBehaviour, halfHeartId, dustVFX);

float HeartDispenser::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void HeartDispenser::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void HeartDispenser::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void HeartDispenser::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType HeartDispenser::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
