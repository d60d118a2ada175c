/*
 * Names CosmicTex to CLASS and answers Do as the key type. Distance and interaction go to
 * NotBuiltYet.
 */
#include "world/ParadoxPortalController.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(ParadoxPortalController, DungeonPlaceableBehaviour, CosmicTex);

float ParadoxPortalController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void ParadoxPortalController::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType ParadoxPortalController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
