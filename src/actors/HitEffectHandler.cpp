#include "actors/HitEffectHandler.h"

CLASS(HitEffectHandler, OrvikBehaviour, overrideMaterialDefinition, overrideHitEffect, overrideHitEffectPool,
      additionalHitEffects, SuppressAllHitEffects);
RECORD(HitEffectHandlerAdditionalHitEffect, hitEffect, chance, transform, flipNormals, radius, delay, angleVariance,
       doForce, minForce, maxForce, additionalVerticalForce, spawnOnGround, minDistance, maxDistance,
       specificPixelCollider, pixelColliderIndex);

void HitEffectHandler::HandleAdditionalHitEffects(Vector2 projVelocity, PixelCollider* hitPixelCollider) {
    NotBuiltYet();
}
