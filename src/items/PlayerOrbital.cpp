/*
 * Names PlayerOrbital and its tunable fields to CLASS; the methods defined here pass straight to
 * NotBuiltYet(), and the short getters and setters live in the header.
 */
#include "items/PlayerOrbital.h"

// SourceItem, m_owner and the two tier numbers are left out of this list.
CLASS(PlayerOrbital, OrvikBehaviour, SpecialID, motionStyle, shootProjectile, numToShoot, shootCooldown, orbitRadius,
      orbitDegreesPerSecond, shouldRotate, perfectOrbitalFactor, DamagesEnemiesOnShot, DamageToEnemiesOnShot,
      DamageToEnemiesOnShotCooldown, TriggersMachoBraceOnShot, PreventOutline, IdleAnimation, synergies,
      ExplodesOnTriggerCollision, TriggerExplosionData, SinWavelength, SinAmplitude);

// Static like GetNumberOfOrbitalsInTier, so the orbital in question comes in as an argument.
int PlayerOrbital::CalculateTargetTier(PlayerController* owner, IPlayerOrbital* orbital) { return NotBuiltYet(); }
int PlayerOrbital::GetNumberOfOrbitalsInTier(PlayerController* owner, int tier) { return NotBuiltYet(); }
void PlayerOrbital::Initialize(PlayerController* owner) { NotBuiltYet(); }
void PlayerOrbital::ReinitializeWithDelta(Vector2 delta) { NotBuiltYet(); }
void PlayerOrbital::DecoupleBabyVivodi() { NotBuiltYet(); }
void PlayerOrbital::Reinitialize() { NotBuiltYet(); }
void PlayerOrbital::ToggleRenderer(bool visible) { NotBuiltYet(); }
void PlayerOrbital::EachFrame() { NotBuiltYet(); }
void PlayerOrbital::WhenDestroyed() { NotBuiltYet(); }
