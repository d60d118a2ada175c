#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

class DungeonMaterial;
class PixelCollider;

// One more effect that a hit may show.
struct HitEffectHandlerAdditionalHitEffect {
    VFXPool hitEffect;
    float chance = 1;
    Ref<Transform> transform;  // else the centre of the body
    bool flipNormals = false;  // shows against the shot's direction
    float radius = 0;
    float delay = 0;  // seconds before it can play again
    float angleVariance = 0;
    bool doForce = false;
    float minForce = 0;
    float maxForce = 0;
    float additionalVerticalForce = 0;
    bool spawnOnGround = false;
    float minDistance = 0;
    float maxDistance = 0;
    bool specificPixelCollider = false;  // plays only for hits on that collider of the body
    int pixelColliderIndex = 0;

    float delayTimer = 0;  // the scaled time until which it can't play again
};

// Changes what projectiles and beams show when they hit this object. Effects that are empty change nothing.
class HitEffectHandler : public OrvikBehaviour {
public:
    using AdditionalHitEffect = HitEffectHandlerAdditionalHitEffect;

    Ref<DungeonMaterial> overrideMaterialDefinition;
    VFXComplex overrideHitEffect;
    VFXPool overrideHitEffectPool;
    std::vector<AdditionalHitEffect> additionalHitEffects;
    bool SuppressAllHitEffects = false;

    bool SuppressAdditionalHitEffects = false;

    void HandleAdditionalHitEffects(Vector2 projVelocity, PixelCollider* hitPixelCollider);

private:
    bool IsDue(const AdditionalHitEffect& effect, const PixelCollider* hitPixelCollider) const;
    void Play(AdditionalHitEffect& effect, float angle);
};
