#pragma once
#include "core/OrvikBehaviour.h"

// The burning trail of the powder skull.
class PowderSkullParticleController : public OrvikBehaviour {
public:
    Ref<AIAnimator> ParentAnimator;
    Ref<Transform> RotationChild;   // holds the trail, and turns with the skull
    float VelocityFraction = 0.7f;  // of the skull's movement, that flying particles share
};
