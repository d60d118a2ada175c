/*
 * Holds the bounds of a curtain's gap, measured from rootTransform, which must be set before the
 * first frame; by default the gap's middle is at x 4.
 */
#pragma once
#include "engine/Core.h"

class ParticleSystem;
struct Particle;

// A curtain of particles that parts in the middle.
class BulletCurtainParticleController : public Component {
public:
    float LocalXMin = 3.5f;
    float LocalXMax = 4.5f;
    float LocalYMax = 2.5f;
    float AccelFactor = 1;
    Ref<Transform> rootTransform;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void Steer(Particle& particle, Vector2 place) const;

    Ref<ParticleSystem> m_system;
};
