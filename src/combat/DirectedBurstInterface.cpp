/*
 * Lists the settings of a burst for the RECORD macro, with ProjectileInterface named ahead of the
 * counts, times and angles of its waves.
 */
#include "combat/DirectedBurstInterface.h"

RECORD(DirectedBurstInterface, ProjectileInterface, MinToSpawnPerWave, MaxToSpawnPerWave, NumberWaves, TimeBetweenWaves,
       SpiralWaves, AngleSubtended, UseShotgunStyleVelocityModifier, ForceAllowGoop);

void DirectedBurstInterface::DoBurst(PlayerController* source, float aimAngle) const { NotBuiltYet(); }
