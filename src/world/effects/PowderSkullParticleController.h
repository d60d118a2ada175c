#pragma once
#include "core/OrvikBehaviour.h"

class ParticleSystem;

// The burning trail of the powder skull.
class PowderSkullParticleController : public OrvikBehaviour {
public:
    Ref<AIAnimator> ParentAnimator;
    Ref<Transform> RotationChild;   // holds the trail, and turns with the skull
    float VelocityFraction = 0.7f;  // of the skull's movement, that flying particles share

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    float m_rotationChildInitialRotation = 0;
    Ref<ParticleSystem> m_system;
    Vector3 m_lastPosition;
};
