/*
 * Keeps a growing projectile's settings beside the running values from which each update works out
 * what to change.
 */
#pragma once
#include "core/OrvikBehaviour.h"

enum class CustomSynergyType : int;

// Lets a projectile grow, and hit harder, the farther it flies.
class ScalingProjectileModifier : public OrvikBehaviour {
public:
    bool IsSynergyContingent = false;
    CustomSynergyType SynergyToTest{};
    float PercentGainPerUnit = 2;
    float ScaleMultiplier = 1;
    float DamageMultiplier = 1;
    float MaximumDamageMultiplier = -1;  // none below 0
    float ScaleToDamageRatio = 1;

    void WhenStarted() override;
    void OnDespawned() override;

private:
    void HandlePostUpdate(Projectile* projectile);
    void Grow(Projectile* projectile);

    float m_lastElapsedDistance = 0;
    float m_totalElapsedDistance = 0;
    // This and the next are the factors applied so far; they start at 1, so the first division
    // leaves the new value as it is.
    float m_elapsedSizeGain = 1;
    float m_elapsedDamageGain = 1;
};
