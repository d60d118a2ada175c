/*
 * Lists the trigger's keys, required things and speaking point, and gives its kind of interaction.
 */
#include "world/ComplexSecretRoomTrigger.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(ComplexSecretRoomTrigger, OrvikBehaviour, introStringKey, RequiredObjectIds, RequiredItemSupplyKeys, speakPoint);

void ComplexSecretRoomTrigger::Initialize(RoomHandler* room) { NotBuiltYet(); }
float ComplexSecretRoomTrigger::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void ComplexSecretRoomTrigger::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void ComplexSecretRoomTrigger::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void ComplexSecretRoomTrigger::Interact(PlayerController* interactor) { NotBuiltYet(); }
// Talk whatever the state of the trigger and whoever asks, so a caller needn't ask again when
// something changes.
InputFunctionInteractKeyType ComplexSecretRoomTrigger::GetInteractKeyType() {
    return InputFunctionInteractKeyType::Talk;
}
