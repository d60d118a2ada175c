/*
 * Lists the altar's bodies, texts, sprite and animations, and gives its kind of interaction.
 */
#include "world/CrestDoorController.h"

#include "input/InputFunctionInteractKeyType.h"

// These names repeat the header's spelling, cyroDepartAnimation among them, so a field must be
// renamed in both places at once.
CLASS(CrestDoorController, OrvikBehaviour, AltarRigidbody, SarcoRigidbody, SlideShake, displayTextKey, acceptOptionKey,
      declineOptionKey, CrestSprite, talkPoint, cryoAnimator, cryoArriveAnimation, cyroDepartAnimation);

Routine CrestDoorController::Open() { return NotBuiltYet(); }
float CrestDoorController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void CrestDoorController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void CrestDoorController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void CrestDoorController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The same answer whether or not IsOpen holds.
InputFunctionInteractKeyType CrestDoorController::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }
