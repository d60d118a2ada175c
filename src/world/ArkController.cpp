#include "world/ArkController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(ArkController, OrvikBehaviour);

void ArkController::TryOpenChest(bool isHostPlayer) { NotBuiltYet(); }
void ArkController::OpenChestSuc(bool isHostPlayerOpenChest) { NotBuiltYet(); }
void ArkController::CoopPastSetting(bool enterCoopPast) { NotBuiltYet(); }
float ArkController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void ArkController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void ArkController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void ArkController::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType ArkController::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }
