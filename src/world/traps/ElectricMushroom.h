#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class spkSpriteAnimator;
struct CollisionData;

// Discharges when it is walked on, and its neighbours with it. Whoever was touched breaks.
class ElectricMushroom : public DungeonPlaceableBehaviour {
public:
    // One of them for each mushroom, and the hit that belongs to it.
    std::vector<std::string> ValidIdleAnims;
    std::vector<std::string> ValidHitAnims;
    // They all glow together.
    float MinEmissive = 10;
    float MaxEmissive = 30;
    float PulsesPerSecond = 1;
    float DamageToEnemies = 6;
    Ref<spkSpriteAnimator> ElectrifyVFX;

    // The first one is touched; the others are reached by its discharge.
    void Trigger(bool isPrimaryTarget);

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDisabled() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    IntVector2 Cell() const;
    Routine Begin();
    void HandleTriggerEnter(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    Routine Discharge(bool isPrimaryTarget);
    Routine HandleFiring();
    Routine FrameDelayedBreak();
    void Electrify();
    void TriggerNearby() const;

    static inline bool s_updatedEmissiveThisFrame = false;

    int m_animIndex = 0;
    bool m_isFiring = false;
    float m_fireCooldownTime = 0;
    float m_remainingFireTime = 0;
};
