/*
 * Names MirrorImageController and its MirrorAnimations in CLASS; both methods call NotBuiltYet.
 */
#include "bosses/MirrorImageController.h"

CLASS(MirrorImageController, OrvikBehaviour, MirrorAnimations);

void MirrorImageController::SetHost(AIActor* host) { NotBuiltYet(); }
void MirrorImageController::WhenDestroyed() { NotBuiltYet(); }
