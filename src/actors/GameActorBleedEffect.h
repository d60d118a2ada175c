#pragma once
#include "actors/GameActorEffect.h"

// A charge that builds up under a beam and bursts into an explosion, or calls a hammer from the sky.
class GameActorBleedEffect : public GameActorEffect {
public:
    float ChargeAmount = 10;        // of a full application
    float ChargeDispelFactor = 10;  // lost each second
    Ref<GameObject> vfxChargingReticle;
    Ref<GameObject> vfxExplosion;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount,
                               Projectile* sourceProjectile) override;
    void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ApplyTint(GameActor* actor) override {}
    bool IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData, float elapsedTime) const override;

private:
    bool IsHammerOfDawn() const;
    void Explode(GameActor* actor, Projectile* sourceProjectile);
    void RemoveReticle();

    Ref<GameObject> m_extantReticle;  // shared by all who carry this effect
};
