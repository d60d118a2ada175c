/*
 * Names the base for CLASS with no fields, and sends both methods to NotBuiltYet().
 */
#include "bosses/VivOdiDeathController.h"

CLASS(VivOdiDeathController, OrvikBehaviour);

void VivOdiDeathController::SyncCreateBridge() { NotBuiltYet(); }
void VivOdiDeathController::WhenStarted() { NotBuiltYet(); }
