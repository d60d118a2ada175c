/*
 * Lists WallDisappearVFX for CLASS, which is given CustomEngageDoer as the base; the second base,
 * IPlaceConfigurable, appears only in the header.
 */
#include "bosses/WallMimicController.h"

CLASS(WallMimicController, CustomEngageDoer, WallDisappearVFX);

// Not an override, unlike the other methods here, so it is called on this type.
bool WallMimicController::CanAwaken() const { return NotBuiltYet(); }
void WallMimicController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void WallMimicController::StartIntro() { NotBuiltYet(); }
bool WallMimicController::IsFinished() const { return NotBuiltYet(); }
void WallMimicController::WhenStarted() { NotBuiltYet(); }
void WallMimicController::EachFrame() { NotBuiltYet(); }
void WallMimicController::WhenDestroyed() { NotBuiltYet(); }
