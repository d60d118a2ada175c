#pragma once
#include "actors/GameActorHealthEffect.h"

class PixelCollider;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// Burning, with flames all over the actor.
class GameActorFireEffect : public GameActorHealthEffect {
public:
    // A boss resists more and more while it burns, by the delta each second.
    static constexpr float BossMinResistance = 0.25f;
    static constexpr float BossMaxResistance = 0.75f;
    static constexpr float BossResistanceDelta = 0.025f;

    std::vector<Ref<GameObject>> FlameVfx;
    int flameNumPerSquareUnit = 10;
    Vector2 flameBuffer{1 / 16.0f, 1 / 16.0f};
    float flameFpsVariation = 0.5f;
    float flameMoveChance = 0.2f;
    bool IsGreenFire = false;

    bool ResistanceAffectsDuration() const override { return true; }
    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;

    // Flames without the effect, for a player who burns.
    static Ref<RuntimeGameActorEffectData> ApplyFlamesToTarget(GameActor* actor, GameActorFireEffect* sourceEffect);
    static void DestroyFlames(RuntimeGameActorEffectData* effectData);
    void EmitFlames(const GameActor* actor, const PixelCollider& hitbox);

private:
    void MoveFlame(RuntimeGameActorEffectData* effectData, spkSpriteAnimator* flame,
                   spkSpriteAnimationClip* clip) const;

    // Shared by all who carry this effect.
    float m_particleTimer = 0;
    float m_emberCounter = 0;
};
