/*
 * Makes SackKnightController known as a CompanionController, with no fields in its CLASS list.
 */
#include "items/SackKnightController.h"

CLASS(SackKnightController, CompanionController);

bool SackKnightController::HasDeziza() { return NotBuiltYet(); }
void SackKnightController::HandleRoomCleared(PlayerController* callingPlayer) { NotBuiltYet(); }
void SackKnightController::EachFrame() { NotBuiltYet(); }
