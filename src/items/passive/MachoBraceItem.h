/*
 * Hands WaitingBoostItem what a boost of damage needs, its glow, modifier and length, and triggers
 * it from a roll.
 */
#pragma once
#include "items/active/WaitingBoostItem.h"

class BeamController;

// A roll makes the next shot hit harder.
class MachoBraceItem : public WaitingBoostItem {
public:
    float DamageMultiplier = 1.25f;
    float DamageBoostDuration = 1.5f;
    Ref<GameObject> DustUpVFX;
    Ref<GameObject> BurstVFX;

    void EnableEffect(PlayerController* player) override;

protected:
    Color GlowColor() const override { return {99, 99, 0, 1}; }
    Ref<StatModifier> CreateBoost() const override;
    float BoostDuration() const override { return DamageBoostDuration; }
    // Beam time is counted anew for each boost; a rest from the last one would use this one up too
    // soon.
    void WhenBoosted() override { m_beamTickElapsed = 0; }

private:
    void HandleRollStarted(PlayerController* player, Vector2 direction) { ForceTrigger(player); }
    void HandleProjectileFired(Projectile* projectile, float effectChanceScalar);
    void HandleBeamTick(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate);

    float m_beamTickElapsed = 0;
};
