/*
 * Defines Init and Cleanup of LineReticleController, each a call to NotBuiltYet(); MinLength and
 * Speed are 0 unless set.
 */
#include "render/LineReticleController.h"

CLASS(LineReticleController, Component, MinLength, Speed);

void LineReticleController::Init(Vector3 pos, Quaternion rotation, float maxLength) { NotBuiltYet(); }
void LineReticleController::Cleanup() { NotBuiltYet(); }
