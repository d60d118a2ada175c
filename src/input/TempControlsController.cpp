/*
 * A component whose creation and frame steps just call NotBuiltYet.
 */
#include "input/TempControlsController.h"

CLASS(TempControlsController, Component);

void TempControlsController::WhenCreated() { NotBuiltYet(); }
void TempControlsController::EachFrame() { NotBuiltYet(); }
