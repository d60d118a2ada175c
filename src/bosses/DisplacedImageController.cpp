/*
 * Registers the image controller with its three fade settings. The host is not among them: it is
 * handed over through SetHost.
 */
#include "bosses/DisplacedImageController.h"

CLASS(DisplacedImageController, OrvikBehaviour, DamagePercentForMaxFade, UnfadeDelayTime, FadeRecoveryTime);

void DisplacedImageController::Init() { NotBuiltYet(); }
void DisplacedImageController::SetHost(AIActor* host) { NotBuiltYet(); }
void DisplacedImageController::EachFrame() { NotBuiltYet(); }
void DisplacedImageController::WhenDestroyed() { NotBuiltYet(); }
