/*
 * Fires projectiles from a player in a fan around an aim angle. DoBurst looks up the projectile
 * and fires a single plain wave on the spot, while other wave counts and spirals go to
 * HandleBurst, a routine that waits in between. Both get their directions from AngleOf and launch
 * through Fire. There beams branch off into a routine of their own, and other projectiles get
 * homing, a varied speed and the player's post-processing.
 */
#include "combat/modifiers/DirectedBurstInterface.h"

#include "combat/guns/BurstShots.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/shots/Projectile.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

RECORD(DirectedBurstInterface, ProjectileInterface, MinToSpawnPerWave, MaxToSpawnPerWave, NumberWaves, TimeBetweenWaves,
       SpiralWaves, AngleSubtended, UseShotgunStyleVelocityModifier, ForceAllowGoop);

void DirectedBurstInterface::DoBurst(PlayerController* source, float aimAngle) const {
    Projectile* original = ProjectileInterface.GetProjectile(source);
    if (!original) return;
    // A count of zero goes to the routine too, which then fires nothing unless the projectile is
    // of the kind that is fired once.
    if (NumberWaves != 1 || SpiralWaves) {
        source->StartRoutine(HandleBurst(*this, original, source, aimAngle));
        return;
    }
    int count = Random::Range(MinToSpawnPerWave, MaxToSpawnPerWave);
    for (int i = 0; i < count; ++i) Fire(*original, source, AngleOf(i, count, aimAngle));
}

// The step is the angle divided by the count: aiming at 90 with 30 degrees and 3 shots gives 75,
// 85 and 95. The far edge at 105 stays free, so that in a full circle of 360 the last shot doesn't
// fall on the first. The count must not be zero.
float DirectedBurstInterface::AngleOf(int shot, int count, float aimAngle) const {
    return aimAngle - AngleSubtended / 2 + AngleSubtended / static_cast<float>(count) * static_cast<float>(shot);
}

// Works on a copy of the settings and on Refs, because it goes on after DoBurst has returned. The
// aim stays as it was at the start, but Fire reads the player's position anew for each shot.
FreeRoutine DirectedBurstInterface::HandleBurst(DirectedBurstInterface burst, Ref<Projectile> original,
                                                Ref<PlayerController> source, float aimAngle) {
    constexpr int kBlackHoles = 3;
    int waves = BurstShots::IsFiredOnce(*original) ? 1 : burst.NumberWaves;
    for (int wave = 0; wave < waves; ++wave) {
        int count = BurstShots::IsBlackHole(*original)
                        ? kBlackHoles
                        : Random::Range(burst.MinToSpawnPerWave, burst.MaxToSpawnPerWave);
        for (int i = 0; i < count; ++i) {
            burst.Fire(*original, source, burst.AngleOf(i, count, aimAngle));
            // In a spiral the time of a wave is spread over its shots: 1 second and 10 shots make
            // 0.1 seconds each. The next wave follows without a further pause.
            if (burst.SpiralWaves) co_await Seconds(burst.TimeBetweenWaves / static_cast<float>(count));
        }
        if (!burst.SpiralWaves) co_await Seconds(burst.TimeBetweenWaves);
    }
}

void DirectedBurstInterface::Fire(const Projectile& original, PlayerController* source, float angle) const {
    constexpr float kSpeedVariance = 0.15f;
    // Beams leave here, so the homing, speed and post-processing below don't reach them. Their
    // start is given as a function so that it can follow the player.
    if (BurstShots::IsBeam(original)) {
        source->StartRoutine(BurstShots::FireShortBeam(
            const_cast<Projectile*>(&original), source, angle, static_cast<float>(NumberWaves), 0,
            [source] { return source->CenterPosition(); },
            [keepsGoop = ForceAllowGoop](Projectile* beam) {
                if (!keepsGoop) BurstShots::RemoveGoop(beam);
            }));
        return;
    }
    const Gun* gun = source->CurrentGun();
    // Without a gun, or with one that has no barrel point, the shot starts from the middle of the
    // player's body.
    Vector2 position =
        gun && gun->barrelOffset ? Vector2(gun->barrelOffset->Position()) : source->specRigidbody()->UnitCenter();
    Projectile* projectile = BurstShots::Spawn(&original, source, position, angle);
    if (!projectile) return;
    AddHoming(*source, projectile);
    if (UseShotgunStyleVelocityModifier)
        projectile->baseData.speed *= 1 + Random::Range(-kSpeedVariance, kSpeedVariance);
    // Comes after homing and speed are set, so the player's handlers work on the finished values.
    // Goop is taken off last, after they have had their turn.
    source->DoPostProcessProjectile(projectile);
    if (!ForceAllowGoop) BurstShots::RemoveGoop(projectile);
}

// The second gun of a double holster finds its way by itself.
void DirectedBurstInterface::AddHoming(const PlayerController& source, Projectile* projectile) const {
    bool isSingleShot = MinToSpawnPerWave == 1 && MaxToSpawnPerWave == 1 && NumberWaves == 1 && !SpiralWaves;
    if (!isSingleShot || !ProjectileInterface.UseCurrentGunProjectile ||
        !source.HasActiveBonusSynergy(CustomSynergyType::DOUBLE_HOLSTER))
        return;
    HomingModifier* homing = HomingModifier::Of(projectile);
    // Added to what the projectile has, so one that homes already does so more strongly.
    homing->HomingRadius += 20;
    homing->AngularVelocity += 1080;
}
