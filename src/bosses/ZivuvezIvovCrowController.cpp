/*
 * Registers a behaviour with three listed fields; both methods only call NotBuiltYet.
 */
#include "bosses/ZivuvezIvovCrowController.h"

CLASS(ZivuvezIvovCrowController, OrvikBehaviour, useFacePoint, facePoint, destroyOnArrival);

void ZivuvezIvovCrowController::WhenStarted() { NotBuiltYet(); }
void ZivuvezIvovCrowController::EachFrame() { NotBuiltYet(); }
