/*
 * Registers the fields of a boss's part and passes its life cycle and its aiming on to
 * NotBuiltYet. TryGetAimAngle doesn't write to angle itself.
 */
#include "bosses/BodyPartController.h"

CLASS(BodyPartController, OrvikBehaviour, specifyActor, hasOutlines, faceTarget, faceTargetTurnSpeed, aimFrom,
      autoDepth, redirectHealthHaver, independentFlashOnDamage, myPixelCollider);

void BodyPartController::WhenCreated() { NotBuiltYet(); }
void BodyPartController::WhenStarted() { NotBuiltYet(); }
void BodyPartController::EachFrame() { NotBuiltYet(); }
void BodyPartController::WhenDestroyed() { NotBuiltYet(); }
bool BodyPartController::TryGetAimAngle(float& angle) const { return NotBuiltYet(); }
