/*
 * Lets a pipe burst at the first hit of a projectile or beam and burn for a set time. The burst
 * starts one routine that calls BurnAll at a steady pace; each call keeps the flames lit, throws
 * embers and hurts whoever is in the second collider. At the end the flames play their way out.
 * Single bullets from FireBullet go their own way and do not depend on the burst.
 */
#include "world/traps/ForgeFlamePipeController.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/traps/TrapController.h"

CLASS(ForgeFlamePipeController, OrvikBehaviour, DamageToEnemies, TimeToSpew, ConeAngle, TimeBetweenBullets,
      DirectionToSpew, ShootPoint, EndSpriteName, LoopAnimationName, OutAnimationName, vfxAnimators);

// Marks the pipe's own cell and the one above it, where they exist.
void ForgeFlamePipeController::ConfigureOnPlacement(RoomHandler*) {
    for (float y : {0.0f, 1.0f})
        if (CellData* cell = GetCell(transform()->Position() + Vector3(0, y, 0)))
            cell->cellVisualData.containsObjectSpaceStamp = true;
}

// They are shown by the burst, not by the room.
void ForgeFlamePipeController::WhenCreated() {
    if (auto* visibility = GetComponent<ObjectVisibilityManager>())
        for (const spkSpriteAnimator* flame : vfxAnimators) visibility->AddIgnoredRenderer(flame->renderer());
}

// Its room falls asleep, and the fire goes out.
void ForgeFlamePipeController::WhenDisabled() {
    // The burst stays remembered, so a later hit does not light the pipe again.
    for (const spkSpriteAnimator* flame : vfxAnimators)
        if (flame && flame->renderer()) flame->renderer()->SetEnabled(false);
}

void ForgeFlamePipeController::WhenStarted() {
    specRigidbody()->OnRigidbodyCollision.Add<&ForgeFlamePipeController::HandleRigidbodyCollision>(this);
    specRigidbody()->OnBeamCollision.Add<&ForgeFlamePipeController::HandleBeamCollision>(this);
}

void ForgeFlamePipeController::FireBullet() {
    // The direction as an angle, plus or minus the cone: a pipe to the east with a cone of 10
    // shoots between -10 and 10 degrees.
    const float angle = ToAngle(Vector2(DungeonData::GetIntVector2FromDirection(DirectionToSpew))) +
                        Random::Range(-ConeAngle, ConeAngle);
    bulletBank()->CreateProjectileFromBank(ShootPoint->Position(), angle, "default");
}

void ForgeFlamePipeController::HandleRigidbodyCollision(CollisionData* collision) {
    // Other bodies that bump into the pipe do not open it.
    if (collision->OtherRigidbody && collision->OtherRigidbody->projectile()) Burst();
}

void ForgeFlamePipeController::Burst() {
    // The flag is never taken back, so further hits during or after the fire do nothing.
    if (!std::exchange(m_hasBurst, true)) StartRoutine(HandleBurst());
}

Routine ForgeFlamePipeController::HandleBurst() {
    if (!EndSpriteName.empty()) sprite()->SetSprite(EndSpriteName);
    Audio::Post("Play_TRP_flame_torch_01", gameObject());
    // Starts at zero, so the first frame already burns.
    float untilTick = 0;
    co_await Over(TimeToSpew, [&] {
        untilTick -= OrvikTime::DeltaTime();
        if (untilTick > 0) return;
        BurnAll();
        // Added and not set, so that the overshoot counts for the next tick. With frames of 0.02
        // and a pause of 0.05 it goes from -0.02 to 0.03, 0.01 and -0.01, burns again and goes on
        // from 0.04. There is at most one burn in a frame.
        untilTick += TimeBetweenBullets;
    });
    for (spkSpriteAnimator* flame : vfxAnimators)
        if (flame->renderer()->IsEnabled()) flame->PlayAndDisableRenderer(OutAnimationName);
}

void ForgeFlamePipeController::BurnAll() {
    constexpr float kDamageToPlayers = 0.5f, kLength = 2, kEmbersPerSecond = 80;
    for (spkSpriteAnimator* flame : vfxAnimators) {
        // A flame that burns already is left alone, or its loop would start over at each tick.
        if (flame->renderer()->IsEnabled()) continue;
        flame->renderer()->SetEnabled(true);
        flame->Play(LoopAnimationName);
    }
    const Vector3 start = ShootPoint->Position();
    const Vector3 end = start + Vector3(DungeonData::GetIntVector2FromDirection(DirectionToSpew).ToVector2() * kLength);
    // At least 4 embers a tick. The rate only matters in long frames: at 60 frames per second it
    // gives 1, and it takes 0.0625 seconds to reach 5.
    GlobalSparksDoer::DoLinearParticleBurst(
        std::max(4, Mathf::TruncateToInt(OrvikTime::DeltaTime() * kEmbersPerSecond)), start, end, 120, 1.5f, 0.75f, {},
        {}, {}, GlobalSparksDoerSparksType::EMBERS_SWIRLING);
    // A copy, since damage may change the list during the loop.
    for (const TriggerCollisionData& inside : std::vector(specRigidbody()->PixelColliders[1]->TriggerCollisions())) {
        const SpeculativeRigidbody* body = inside.SpecRigidbody;
        if (!body || !body->gameActor() || !body->healthHaver()) continue;
        // Dealt anew at each tick to whoever is still inside.
        body->healthHaver()->ApplyDamage(body->aiActor() ? DamageToEnemies : kDamageToPlayers, Vector2::Zero(),
                                         TrapController::SourceName(), CoreDamageTypes::Fire,
                                         DamageCategory::Environment);
    }
}
