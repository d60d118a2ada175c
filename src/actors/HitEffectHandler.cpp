/*
 * Plays the additional effects that an object shows when a shot hits it.
 * HandleAdditionalHitEffects goes through the list, lets IsDue sift out effects that are still
 * waiting, lose their roll of chance or belong to another collider, and hands the rest to Play
 * with the angle of the shot. The entries keep state from hit to hit: an effect with a delay
 * stores the time until which IsDue refuses it.
 */
#include "actors/HitEffectHandler.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(HitEffectHandler, OrvikBehaviour, overrideMaterialDefinition, overrideHitEffect, overrideHitEffectPool,
      additionalHitEffects, SuppressAllHitEffects);
HitEffectHandler* OrvikBehaviour::hitEffectHandler() const { return Sibling(&OrvikCache::hitEffectHandler); }
RECORD(HitEffectHandlerAdditionalHitEffect, hitEffect, chance, transform, flipNormals, radius, delay, angleVariance,
       doForce, minForce, maxForce, additionalVerticalForce, spawnOnGround, minDistance, maxDistance,
       specificPixelCollider, pixelColliderIndex);

void HitEffectHandler::HandleAdditionalHitEffects(Vector2 projVelocity, PixelCollider* hitPixelCollider) {
    if (SuppressAdditionalHitEffects) return;
    for (AdditionalHitEffect& effect : additionalHitEffects) {
        if (!IsDue(effect, hitPixelCollider)) continue;
        Play(effect, ToAngle(effect.flipNormals ? -projVelocity : projVelocity));
        // Only an effect that has played begins to wait, so one that lost its roll may try again
        // at the next hit. With a delay of 0.5, played at 10, it is refused until 10.5.
        if (effect.delay > 0) effect.delayTimer = OrvikTime::ScaledTimeSinceStartup() + effect.delay;
    }
}

bool HitEffectHandler::IsDue(const AdditionalHitEffect& effect, const PixelCollider* hitPixelCollider) const {
    if (effect.delayTimer > OrvikTime::ScaledTimeSinceStartup()) return false;
    if (effect.chance < 1 && Random::Value() > effect.chance) return false;
    if (!effect.specificPixelCollider) return true;
    const auto& colliders = specRigidbody()->PixelColliders;
    return effect.pixelColliderIndex < std::ssize(colliders) &&
           colliders[effect.pixelColliderIndex] == hitPixelCollider;
}

void HitEffectHandler::Play(AdditionalHitEffect& effect, float angle) {
    // Draws anew at each call: with an angle of 90 and a variance of 15 the vector points between
    // 75 and 105.
    auto vary = [&](float min, float max) {
        return OrvikMathCollege::DegreesToVector(angle + Random::Range(-effect.angleVariance, effect.angleVariance),
                                                 Random::Range(min, max));
    };
    if (effect.spawnOnGround) {
        effect.hitEffect.SpawnAtPosition(specRigidbody()->UnitCenter() + vary(effect.minDistance, effect.maxDistance),
                                         angle);
        return;
    }
    Vector3 anchor =
        effect.transform ? effect.transform->Position() : Vector3(specRigidbody()->GetUnitCenter(ColliderType::HitBox));
    // Relative to this object, then moved out by radius along the angle without its variance.
    Vector3 place = anchor - transform()->Position() + Vector3(OrvikMathCollege::DegreesToVector(angle, effect.radius));
    std::optional<Vector2> normal, velocity;
    if (effect.doForce) {
        velocity = vary(effect.minForce, effect.maxForce) + Vector2(0, effect.additionalVerticalForce);
        // Taken after the vertical force is added, so that it stands square to the final velocity.
        normal = Rotate(*velocity, 90).Normalized();
    }
    effect.hitEffect.SpawnAtLocalPosition(place, angle, transform(), normal, velocity);
}
