/*
 * Builds up a charge on an actor and sets off an explosion or a hammer when it passes the full
 * mark. The first application only adds charge; later ones come through OnDarkSoulsAccumulate,
 * which also shows the reticle and checks for the burst. In between, EffectTick drains the charge
 * and passes it to the reticle as a fraction. The charge is kept in each actor's effect data,
 * while the reticle belongs to the effect object.
 */
#include "actors/GameActorBleedEffect.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "combat/beams/HammerOfDawnController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/effects/RailgunChargeEffectController.h"

CLASS(GameActorBleedEffect, GameActorEffect, ChargeAmount, ChargeDispelFactor, vfxChargingReticle, vfxExplosion);

constexpr float kFullCharge = 100;

void GameActorBleedEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                           float partialAmount) {
    if (actor->healthHaver()->IsDead())
        effectData->accumulator = 0;
    else
        effectData->accumulator += ChargeAmount * partialAmount;
}

bool GameActorBleedEffect::IsHammerOfDawn() const {
    // Asks the prefab, so the kind of burst is known before anything is created.
    return vfxExplosion && vfxExplosion->GetComponent<HammerOfDawnController>();
}

void GameActorBleedEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                                 float partialAmount, Projectile* sourceProjectile) {
    if (actor->healthHaver()->IsDead() ||
        (IsHammerOfDawn() && HammerOfDawnController::HasExtantHammer(sourceProjectile))) {
        // While this projectile already has a hammer the charge is thrown away, so the build-up
        // starts from nothing afterwards.
        effectData->accumulator = 0;
        return;
    }
    effectData->accumulator += ChargeAmount * partialAmount;
    if (!m_extantReticle && vfxChargingReticle) {
        // Made a child of the actor so that it follows him. Manual control leaves its progress to
        // EffectTick.
        m_extantReticle = GameObject::Instantiate(vfxChargingReticle,
                                                  actor->specRigidbody()->HitboxPixelCollider()->UnitBottomCenter(), {},
                                                  actor->transform());
        if (auto* reticle = m_extantReticle->GetComponent<RailgunChargeEffectController>())
            reticle->IsManuallyControlled = true;
    }
    // The charge has to exceed 100. At 10 for each full application and without any loss, ten
    // bring it to exactly 100 and the eleventh sets it off.
    if (effectData->accumulator <= kFullCharge) return;
    // This also ends the effect through IsFinished, unless new charge arrives first.
    effectData->accumulator = 0;
    Explode(actor, sourceProjectile);
    RemoveReticle();
}

void GameActorBleedEffect::Explode(GameActor* actor, Projectile* sourceProjectile) {
    GameObject* explosion = IsHammerOfDawn() ? GameObject::Instantiate(vfxExplosion, actor->transform()->Position())
                                             : actor->PlayEffectOnActor(vfxExplosion, {}, false);
    spkBaseSprite* sprite = explosion->GetComponent<spkBaseSprite>();
    // Sets the middle of the sprite's lower edge on the bottom of the hitbox, so that the burst
    // stands at the actor's feet.
    if (sprite && actor->specRigidbody())
        sprite->PlaceAtPositionByAnchor(actor->specRigidbody()->HitboxPixelCollider()->UnitBottomCenter(),
                                        spkBaseSprite::Anchor::LowerCenter);
    if (auto* hammer = explosion->GetComponent<HammerOfDawnController>(); hammer && sourceProjectile)
        hammer->AssignOwner(As<PlayerController>(sourceProjectile->Owner()), sourceProjectile);
}

void GameActorBleedEffect::EffectTick(GameActor*, RuntimeGameActorEffectData* effectData) {
    if (effectData->accumulator <= 0) return;
    // At a loss of 10 each second, a charge of 50 lasts five seconds, and a charge of 60 shows on
    // the reticle as 0.6.
    effectData->accumulator = std::max(0.0f, effectData->accumulator - ChargeDispelFactor * OrvikTime::DeltaTime());
    auto* reticle = m_extantReticle ? m_extantReticle->GetComponent<RailgunChargeEffectController>() : nullptr;
    if (reticle) reticle->ManualCompletionPercentage = effectData->accumulator / kFullCharge;
}

bool GameActorBleedEffect::IsFinished(GameActor*, RuntimeGameActorEffectData* effectData, float) const {
    // Neither the duration nor resistance plays a part here.
    return effectData->accumulator <= 0;
}
void GameActorBleedEffect::OnEffectRemoved(GameActor*, RuntimeGameActorEffectData*) { RemoveReticle(); }

void GameActorBleedEffect::RemoveReticle() {
    if (m_extantReticle) m_extantReticle->Destroy();
    // Lets the next application create a new reticle.
    m_extantReticle = nullptr;
}
