#pragma once
#include "actors/GameActorEffect.h"

// Cold that builds up: it slows the actor and at 100 freezes it solid, in crystals that burst when it dies.
class GameActorFreezeEffect : public GameActorEffect {
public:
    static constexpr float BossMinResistance = 0.6f;
    static constexpr float BossMaxResistance = 1;
    static constexpr float BossResistanceDelta = 0.01f;
    static constexpr float BossMaxFreezeAmount = 75;

    float FreezeAmount = 10;  // of a full application
    float UnfreezeDamagePercent = 0.333f;
    std::vector<Ref<GameObject>> FreezeCrystals;
    int crystalNum = 4;
    int crystalRot = 8;  // rotation steps to a turn
    Vector2 crystalVariation{0.05f, 0.05f};
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    float debrisAngleVariance = 15;
    Ref<GameObject> vfxExplosion;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount,
                               Projectile* sourceProjectile) override;
    void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ApplyTint(GameActor* actor) override {}  // the tint follows the build-up instead
    bool IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData, float elapsedTime) const override;

    void DestroyCrystals(RuntimeGameActorEffectData* effectData, bool playVfxExplosion = true);
    // Whether the actor shatters when it dies frozen.
    static bool ShouldVanishOnDeath(GameActor* actor);

private:
    void FreezeSolid(GameActor* actor, RuntimeGameActorEffectData* effectData);
    void Shatter(GameActor* actor, RuntimeGameActorEffectData* effectData);
    void Thaw(GameActor* actor, RuntimeGameActorEffectData* effectData);
    void CreateCrystals(GameActor* actor, RuntimeGameActorEffectData* effectData) const;
    void LaunchCrystal(GameActor* actor, GameObject* crystal, float angle) const;
    Color TintOf(const GameActor* actor) const;
};
