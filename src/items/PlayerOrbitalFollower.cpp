/*
 * Names PlayerOrbitalFollower and its fields to CLASS, with its three methods passing straight to
 * NotBuiltYet().
 */
#include "items/PlayerOrbitalFollower.h"

// OverridePosition and OverrideTargetPosition are not in this list.
CLASS(PlayerOrbitalFollower, OrvikBehaviour, shootProjectile, shootCooldown, shouldRotate, rotationOffset,
      maxRotationDegreesPerSecond, BlanksOnProjectileRadius, BlankRadius, BlankFrequency, BlankAnimationName,
      BlankIdleName, IdleAnimation, synergies, PredictsChests, BlankVFXPrefab);

void PlayerOrbitalFollower::Initialize(PlayerController* owner) { NotBuiltYet(); }
void PlayerOrbitalFollower::ToggleRenderer(bool value) { NotBuiltYet(); }
void PlayerOrbitalFollower::DoMicroBlank() { NotBuiltYet(); }
