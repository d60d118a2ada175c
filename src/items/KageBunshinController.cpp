/*
 * Gives CLASS three settings; Owner isn't among them.
 */
#include "items/KageBunshinController.h"

CLASS(KageBunshinController, OrvikBehaviour, Duration, UsesRotationInsteadOfInversion, RotationAngle);

void KageBunshinController::InitializeOwner(PlayerController* p) { NotBuiltYet(); }
