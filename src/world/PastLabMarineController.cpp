/*
 * Registers a plain Component whose CLASS line lists no fields.
 */
#include "world/PastLabMarineController.h"

CLASS(PastLabMarineController, Component);

void PastLabMarineController::OnBossKilled() { NotBuiltYet(); }
