/*
 * Names every field of the orbital synergy record for RECORD, in declaration order.
 */
#include "items/synergies/PlayerOrbitalSynergyData.h"

#include "items/synergies/CustomSynergyType.h"
RECORD(PlayerOrbitalSynergyData, SynergyToCheck, EngagesFiring, ShootCooldownMultiplier, AdditionalShots,
       OverrideProjectile, HasOverrideAnimations, OverrideIdleAnimation);
