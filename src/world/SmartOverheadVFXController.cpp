/*
 * Registers the overhead effect component, with its offset as a field.
 */
#include "world/SmartOverheadVFXController.h"

CLASS(SmartOverheadVFXController, OrvikBehaviour, offset);

void SmartOverheadVFXController::Initialize(PlayerController* attachTarget, Vector3 offset) { NotBuiltYet(); }
