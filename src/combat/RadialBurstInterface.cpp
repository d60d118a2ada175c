/*
 * Registers the settings of a burst as a record: the projectile source, the number and timing of
 * the waves, the aim and the beam sweep. DoBurst is const, so a burst can't change the settings it
 * was started from.
 */
#include "combat/RadialBurstInterface.h"

RECORD(RadialBurstInterface, ProjectileInterface, MinToSpawnPerWave, MaxToSpawnPerWave, NumberWaves, NumberSubwaves,
       TimeBetweenWaves, SpiralWaves, AlignFirstShot, AlignOffset, SweepBeams, BeamSweepDegrees, AimFirstAtNearestEnemy,
       FixOverlapCollision, ForceAllowGoop);

void RadialBurstInterface::DoBurst(PlayerController* source, std::optional<Vector2> overrideSpawnPoint,
                                   std::optional<Vector2> spawnPointOffset) const {
    NotBuiltYet();
}
