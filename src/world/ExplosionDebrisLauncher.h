#pragma once
#include "core/OrvikBehaviour.h"

// Throws debris out of something that bursts.
class ExplosionDebrisLauncher : public OrvikBehaviour {
public:
    int minShards = 4;
    int maxShards = 4;
    float minExpulsionForce = 15;
    float maxExpulsionForce = 15;
    bool specifyArcDegrees = false;
    float arcDegrees = 0;
    float angleVariance = 20;
    std::vector<Ref<DebrisObject>> debrisSources;  // templates
    bool UsesCustomAxialVelocity = false;
    Vector3 CustomAxialVelocity;
    Ref<AIActor> SpecifyActor;
    bool LaunchOnActorPreDeath = false;
    bool LaunchOnActorDeath = false;
    bool LaunchOnAnimationEvent = false;
    Ref<spkSpriteAnimator> SpecifyAnimator;
    std::string EventName;
    bool UseDeathDir = true;

    // In all directions, or away from a surface.
    void Launch();
    void Launch(Vector2 surfaceNormal);
};
