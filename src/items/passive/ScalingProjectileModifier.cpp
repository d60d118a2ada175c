/*
 * Makes a projectile's size and damage follow the distance it has flown. WhenStarted hooks into
 * the projectile's updates, unless a required synergy is missing. Each update adds the new
 * distance to a capped total, from which Grow works out both factors. OnDespawned takes them back
 * off the projectile and removes this component.
 */
#include "items/passive/ScalingProjectileModifier.h"

#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(ScalingProjectileModifier, OrvikBehaviour, IsSynergyContingent, SynergyToTest, PercentGainPerUnit,
      ScaleMultiplier, DamageMultiplier, MaximumDamageMultiplier, ScaleToDamageRatio);

void ScalingProjectileModifier::WhenStarted() {
    const Gun* gun = projectile()->PossibleSourceGun;
    if (IsSynergyContingent && !(gun && gun->OwnerHasSynergy(SynergyToTest))) return;
    projectile()->specRigidbody()->UpdateCollidersOnScale = true;
    projectile()->OnPostUpdate.Add<&ScalingProjectileModifier::HandlePostUpdate>(this);
}

void ScalingProjectileModifier::HandlePostUpdate(Projectile* projectile) {
    constexpr float kFullGrown = 160;
    float distance = projectile->GetElapsedDistance();
    // A shorter distance than last time means that the projectile began counting anew, so growth
    // starts over: after 30, a reading of 2 gives a total of 2.
    if (distance < m_lastElapsedDistance) m_lastElapsedDistance = m_totalElapsedDistance = 0;
    m_totalElapsedDistance = std::clamp(m_totalElapsedDistance + distance - m_lastElapsedDistance, 0.0f, kFullGrown);
    m_lastElapsedDistance = distance;
    Grow(projectile);
}

// The size in steps, which can be seen; the damage all the time.
void ScalingProjectileModifier::Grow(Projectile* projectile) {
    constexpr float kSizeStep = 1.25f;
    float gain = 1 + m_totalElapsedDistance / 100 * PercentGainPerUnit;
    float size = gain * ScaleMultiplier;
    // With the defaults the gain is 2 after 50 units, and the first size step comes just past
    // 12.5.
    if (size / m_elapsedSizeGain > kSizeStep)
        projectile->RuntimeUpdateScale(size / std::exchange(m_elapsedSizeGain, size));
    float damage = DamageMultiplier * (ScaleToDamageRatio * (gain - 1) + 1);
    if (MaximumDamageMultiplier > 0) damage = std::min(damage, MaximumDamageMultiplier);
    // Multiplies in just the change since the last update: going from 1.5 to 1.8 means times 1.2,
    // and changes by others remain.
    projectile->baseData.damage *= damage / std::exchange(m_elapsedDamageGain, damage);
}

void ScalingProjectileModifier::OnDespawned() {
    if (Projectile* shot = projectile()) {
        shot->OnPostUpdate.Remove<&ScalingProjectileModifier::HandlePostUpdate>(this);
        shot->RuntimeUpdateScale(1 / shot->AdditionalScaleMultiplier);
        shot->baseData.damage /= m_elapsedDamageGain;
    }
    GameObject::Destroy(this);
}
