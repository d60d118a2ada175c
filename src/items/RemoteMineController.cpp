/*
 * Names RemoteMineController to CLASS and passes Detonate straight to NotBuiltYet().
 */
#include "items/RemoteMineController.h"

CLASS(RemoteMineController, OrvikBehaviour, explosionData, explodeAnimName);

void RemoteMineController::Detonate() { NotBuiltYet(); }
