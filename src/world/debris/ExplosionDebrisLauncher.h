/*
 * Declares a component whose settings say how many shards fly, how hard and how widely, and which
 * events set them off.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class spkSpriteAnimationClip;

// Throws debris out of something that bursts.
class ExplosionDebrisLauncher : public OrvikBehaviour {
public:
    int minShards = 4;
    int maxShards = 4;
    float minExpulsionForce = 15;
    float maxExpulsionForce = 15;
    bool specifyArcDegrees = false;
    // Read only with specifyArcDegrees, by the launch away from a surface, and not for a single
    // shard.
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
    // The animation frame must carry exactly this text as its event info.
    std::string EventName;
    // When false, the direction from the actor's centre to the launcher is used.
    bool UseDeathDir = true;

    // In all directions, or away from a surface.
    void Launch();
    void Launch(Vector2 surfaceNormal);

    void WhenStarted() override;

private:
    void HandlePreDeath(Vector2 direction);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    DebrisObject* SpawnShard() const;
    Vector3 ForceAt(float angle) const;
    Vector3 Adjusted(Vector3 force) const;

    // Zero direction until HandlePreDeath has run.
    Vector2 m_deathDir;
};
