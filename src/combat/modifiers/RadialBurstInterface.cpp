/*
 * Spreads shots evenly over a full circle around a player or a given point. DoBurst picks the
 * projectile, then fires a single plain ring at once or starts HandleBurst on the player for waves
 * and spirals. Both work out a count, a step and a starting angle and pass each angle to Fire,
 * which makes a beam or an ordinary projectile and runs the post-processing.
 */
#include "combat/modifiers/RadialBurstInterface.h"

#include "actors/AIActor.h"
#include "combat/guns/BurstShots.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

RECORD(RadialBurstInterface, ProjectileInterface, MinToSpawnPerWave, MaxToSpawnPerWave, NumberWaves, NumberSubwaves,
       TimeBetweenWaves, SpiralWaves, AlignFirstShot, AlignOffset, SweepBeams, BeamSweepDegrees, AimFirstAtNearestEnemy,
       FixOverlapCollision, ForceAllowGoop);

void RadialBurstInterface::DoBurst(PlayerController* source, std::optional<Vector2> overrideSpawnPoint,
                                   std::optional<Vector2> spawnPointOffset) const {
    Projectile* original = ProjectileInterface.GetProjectile(source);
    if (!original) return;
    Place place{overrideSpawnPoint, spawnPointOffset.value_or(Vector2())};
    if (NumberWaves == 1 && !SpiralWaves)
        ImmediateBurst(*original, source, place);
    else
        source->StartRoutine(HandleBurst(*this, original, source, place));
}

void RadialBurstInterface::ImmediateBurst(const Projectile& original, PlayerController* source,
                                          const Place& place) const {
    // The projectile's own limit can lower the count, and at zero or below nothing is fired.
    int count = std::min(Random::Range(MinToSpawnPerWave, MaxToSpawnPerWave), original.GetRadialBurstLimit(source));
    if (count <= 0) return;
    // Ten shots give a step of 36 degrees. The random start lies within one step, which turns the
    // ring without changing its spacing.
    float step = 360.0f / static_cast<float>(count), start = Random::Range(0.0f, step);
    if (AlignFirstShot && source->CurrentGun()) start = source->CurrentGun()->gunAngle + AlignOffset;
    // A nearby enemy overrides both the random and the aligned start, while the rest of the ring
    // keeps its spacing from there.
    if (AimFirstAtNearestEnemy) {
        Vector2 point = place.From(source->CenterPosition());
        const RoomHandler* room = GetAbsoluteRoom(point);
        float distance;
        const AIActor* enemy = room ? room->GetNearestEnemy(point, distance, true, true) : nullptr;
        if (enemy) start = ToAngle(enemy->CenterPosition() - point);
    }
    for (int i = 0; i < count; ++i) Fire(original, source, start + step * static_cast<float>(i), place);
}

// Takes its arguments by value because it goes on after DoBurst has returned, when the caller's
// settings may have changed or gone.
FreeRoutine RadialBurstInterface::HandleBurst(RadialBurstInterface burst, Ref<Projectile> original,
                                              Ref<PlayerController> source, Place place) {
    constexpr int kBlackHoles = 3, kNoLimit = 1000;
    int limit = original->GetRadialBurstLimit(source);
    // A limit from 1 to 999 also means a single wave, so that further waves can't exceed it.
    bool isFiredOnce = BurstShots::IsFiredOnce(*original) || (limit > 0 && limit < kNoLimit);
    int waves = isFiredOnce ? 1 : burst.NumberWaves, subwaves = std::max(1, burst.NumberSubwaves);
    for (int wave = 0; wave < waves; ++wave) {
        int count = std::min(Random::Range(burst.MinToSpawnPerWave, burst.MaxToSpawnPerWave), limit);
        if (BurstShots::IsBlackHole(*original)) count = kBlackHoles;
        // A count of zero or less would break the division, so at least one is assumed; the loop
        // below then fires nothing.
        float step = 360.0f / static_cast<float>(std::max(count, 1)), start = Random::Range(0.0f, step);
        if (burst.AlignFirstShot && source->CurrentGun()) start = source->CurrentGun()->gunAngle;
        for (int i = 0; i < count; ++i) {
            // Subwaves repeat each shot evenly around the circle at the same moment. With 3 shots
            // and 2 subwaves the step is 120, and the first pass fires at the start angle and 180
            // degrees beyond it.
            for (int j = 0; j < subwaves; ++j)
                burst.Fire(*original, source,
                           360.0f / static_cast<float>(subwaves) * static_cast<float>(j) + start +
                               step * static_cast<float>(i),
                           place);
            // Splits the wave's time among its shots: with 1 second and 10 shots, 0.1 seconds pass
            // after each, so no further wait is needed at the end of the wave.
            if (burst.SpiralWaves) co_await Seconds(burst.TimeBetweenWaves / static_cast<float>(count));
        }
        if (!burst.SpiralWaves) co_await Seconds(burst.TimeBetweenWaves);
    }
}

void RadialBurstInterface::Fire(const Projectile& original, PlayerController* source, float angle,
                                const Place& place) const {
    if (BurstShots::IsBeam(original)) {
        // The origin is passed as a function, so each call gives the player's centre at that time,
        // unless a fixed point was set. CustomPostProcessProjectile isn't raised for beams.
        source->StartRoutine(BurstShots::FireShortBeam(
            const_cast<Projectile*>(&original), source, angle, static_cast<float>(NumberWaves),
            SweepBeams ? BeamSweepDegrees : 0, [source, place] { return place.From(source->CenterPosition()); },
            [burst = *this](Projectile* beam) { burst.InternalPostProcessProjectile(beam); }));
        return;
    }
    Projectile* projectile =
        BurstShots::Spawn(&original, source, place.From(source->specRigidbody()->UnitCenter()), angle);
    if (!projectile) return;
    // The player's own processing comes first, then the item's handlers, and goop is removed last,
    // so that what the earlier steps added is covered as well.
    source->DoPostProcessProjectile(projectile);
    CustomPostProcessProjectile(projectile);
    InternalPostProcessProjectile(projectile);
}

void RadialBurstInterface::InternalPostProcessProjectile(Projectile* projectile) const {
    if (!ForceAllowGoop) BurstShots::RemoveGoop(projectile);
    if (FixOverlapCollision && projectile->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(projectile->specRigidbody());
}
