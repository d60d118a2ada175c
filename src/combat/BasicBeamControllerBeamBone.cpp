/*
 * Hands ApplyHoming over to NotBuiltYet(), reading neither of its arguments.
 */
#include "combat/BasicBeamControllerBeamBone.h"

void BasicBeamControllerBeamBone::ApplyHoming(SpeculativeRigidbody* ignoreRigidbody, float overrideDeltaTime) {
    NotBuiltYet();
}
