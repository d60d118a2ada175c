/*
 * Names the fields of PlayerOrbitalSynergyData to RECORD, which here takes no base class.
 */
#include "items/PlayerOrbitalSynergyData.h"

#include "items/CustomSynergyType.h"
RECORD(PlayerOrbitalSynergyData, SynergyToCheck, EngagesFiring, ShootCooldownMultiplier, AdditionalShots,
       OverrideProjectile, HasOverrideAnimations, OverrideIdleAnimation);
