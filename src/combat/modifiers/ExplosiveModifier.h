/*
 * Declares the component that holds the settings for a projectile's explosion and distortion wave,
 * both of which are set off by a call to Explode.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
struct CollisionData;

// Makes the projectile explode where it ends.
class ExplosiveModifier : public OrvikBehaviour {
public:
    bool doExplosion = true;
    Ref<ExplosionData> explosionData;
    bool doDistortionWave = false;
    float distortionIntensity = 1;
    float distortionRadius = 1;
    float maxDistortionRadius = 10;
    float distortionDuration = 0.5f;
    bool IgnoreQueues = false;

    void Explode(Vector2 sourceNormal, bool ignoreDamageCaps = false, CollisionData* cd = nullptr);
};
