/*
 * Lists for CLASS the neck pieces and the two pairs of movement limits; TargetX and
 * OverrideDesiredPosition are left out as state of the moment.
 */
#include "bosses/VivOdiHeadController.h"

CLASS(VivOdiHeadController, OrvikBehaviour, neckPieces, moveTime, maxSpeed, overrideMoveTime, overrideMaxSpeed);

bool VivOdiHeadController::ReachedOverridePosition() const { return NotBuiltYet(); }
void VivOdiHeadController::UpdateHead() { NotBuiltYet(); }
void VivOdiHeadController::TriggerAnimationEvent(const std::string& eventInfo) { NotBuiltYet(); }
