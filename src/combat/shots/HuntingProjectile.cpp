/*
 * Gives hunting projectiles their search for a target, their steering and their way of eating what
 * they kill. Search starts a routine that picks a target once a second and counts the time without
 * one; derived classes combine it with the turning and running helpers. A bite that is about to
 * kill takes over the enemy's death, and the hit that follows either leaves the enemy to be eaten
 * or gives its death back. The projectile itself goes one frame after the hit.
 */
#include "combat/shots/HuntingProjectile.h"

#include "actors/AIActor.h"
#include "actors/DirectionalAnimation.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(HuntingProjectile, Projectile, animData, angularAcceleration);

void HuntingProjectile::WhenStarted() {
    Projectile::WhenStarted();
    OnHitEnemy.Add<&HuntingProjectile::HandleHitEnemy>(this);
    OnWillKillEnemy.Add<&HuntingProjectile::MaybeEatEnemy>(this);
}

void HuntingProjectile::OnDespawned() {
    // With the flag cleared, the next Search after a respawn starts a new routine.
    m_coroutineIsActive = false;
    m_noTargetElapsed = 0;
    CurrentTarget = nullptr;
    Projectile::OnDespawned();
}

// --- The hunt ---

void HuntingProjectile::Search() {
    // The exchange returns the old value, so only the first call starts the routine. The flag
    // stays set even if the routine has ended, until the projectile despawns.
    if (!std::exchange(m_coroutineIsActive, true)) StartRoutine(FindTarget());
    m_noTargetElapsed = CurrentTarget ? 0 : m_noTargetElapsed + OrvikTime::DeltaTime();
}

// When this returns true the projectile has already been told to die, so the caller should do no
// more with it. Waiting exactly as long as patience allows is not yet too long.
bool HuntingProjectile::IsTiredOfWaiting(float patience) {
    if (m_noTargetElapsed <= patience) return false;
    DieInAir(true);
    return true;
}

Routine HuntingProjectile::FindTarget() {
    // Decided once, at the start. If a player's projectile later loses its owner, it keeps its
    // target and doesn't begin to hunt players.
    bool isPlayers = Is<PlayerController>(Owner());
    for (; KeepsSearching(); co_await Seconds(1)) {
        const auto* player = As<PlayerController>(Owner());
        if (!isPlayers)
            CurrentTarget = GameManager::Instance()->GetPlayerClosestToPoint(transform()->Position());
        else if (AIActor* enemy = player ? NearestEnemy(*player) : nullptr)
            CurrentTarget = enemy;
    }
}

// Measures from the player, not from the projectile. Without a room it looks through all enemies;
// at equal distance the first one found stays, and null means that none will do.
AIActor* HuntingProjectile::NearestEnemy(const PlayerController& player) const {
    const RoomHandler* room = GetAbsoluteRoom(player.transform()->Position());
    Vector2 center = player.specRigidbody()->UnitCenter();
    AIActor* nearest = nullptr;
    float least = Mathf::Infinity;
    for (AIActor* enemy : room ? room->ActiveEnemies() : RoomHandler::EnemyList()) {
        if (!enemy || !enemy->specRigidbody() || !enemy->healthHaver() || enemy->healthHaver()->IsDead() ||
            !IsTargetOfAllies(*enemy))
            continue;
        float distance = Vector2::Distance(enemy->specRigidbody()->UnitCenter(), center);
        if (distance >= least) continue;
        least = distance;
        nearest = enemy;
    }
    return nearest;
}

void HuntingProjectile::TurnTowards(Vector2 way) {
    if (way == Vector2()) return;
    float step = angularAcceleration * OrvikTime::DeltaTime();
    // MoveTowardsAngle takes the shorter way, also across 0 degrees. At 10 degrees a second, a
    // frame of 0.02 s turns it by up to 0.2.
    Direction = OrvikMathCollege::DegreesToVector(Mathf::MoveTowardsAngle(ToAngle(Direction), ToAngle(way), step));
}

void HuntingProjectile::Run(Vector2 velocity) {
    const DirectionalAnimation::Info* clip = animData ? animData->GetInfo(velocity, true) : nullptr;
    // Starting the clip only when it isn't running keeps it from being restarted each frame.
    if (clip && spriteAnimator() && !spriteAnimator()->IsPlaying(clip->name)) spriteAnimator()->Play(clip->name);
    LastVelocity = specRigidbody()->Velocity = velocity;
}

// --- The meal ---

void HuntingProjectile::HandleHitEnemy(Projectile*, SpeculativeRigidbody*, bool fatal) {
    // MaybeEatEnemy may have prepared the enemy for a death that didn't come, which has to be
    // undone.
    if (!fatal) SpareEnemy();
    StartRoutine(FrameDelayedDestruction());
}

Routine HuntingProjectile::FrameDelayedDestruction() {
    co_await NextFrame();
    DieInAir();
}

void HuntingProjectile::MaybeEatEnemy(Projectile*, SpeculativeRigidbody* enemyRigidbody) {
    AIActor* enemy = enemyRigidbody ? enemyRigidbody->aiActor() : nullptr;
    if (!enemy || !enemy->healthHaver() || enemy->healthHaver()->IsBoss()) return;
    m_cachedTargetToEat = enemy;
    // From here on the enemy's death is in this class's hands: EatEnemy must finish it or
    // SpareEnemy must clear the flag again.
    enemy->healthHaver()->ManualDeathHandling = true;
    enemy->healthHaver()->OnPreDeath.Add<&HuntingProjectile::EatEnemy>(this);
}

// It got away, and dies like all others when its time comes.
void HuntingProjectile::SpareEnemy() {
    // There is nothing to undo when the bite wasn't expected to kill, or when the enemy is already
    // being eaten.
    if (m_cachedTargetToEat) {
        m_cachedTargetToEat->healthHaver()->ManualDeathHandling = false;
        m_cachedTargetToEat->healthHaver()->OnPreDeath.Remove<&HuntingProjectile::EatEnemy>(this);
    }
    m_cachedTargetToEat = nullptr;
}

void HuntingProjectile::EatEnemy(Vector2) {
    // The local reference keeps hold of the enemy once the member is cleared. Clearing it before
    // ForceDeath means that a second call, or a later SpareEnemy, finds nothing to do.
    Ref<AIActor> eaten = m_cachedTargetToEat;
    if (!eaten) return;
    if (eaten->healthHaver()->IsBoss()) return SpareEnemy();
    m_cachedTargetToEat = nullptr;
    eaten->ForceDeath({}, false, true);
    // The routine runs on the enemy, because the projectile is gone a frame later. For the same
    // reason HandleEat is static and gets its own copy of the meal.
    eaten->StartRoutine(HandleEat(eaten, m_meal));
}

FreeRoutine HuntingProjectile::HandleEat(Ref<AIActor> targetEat, Meal meal) {
    co_await Over(meal.seconds, [&] {
        if (!targetEat || !targetEat->behaviorSpeculator()) return true;
        targetEat->behaviorSpeculator()->Interrupt();
        targetEat->ClearPath();
        targetEat->behaviorSpeculator()->Stun(1, meal.showsStun);
        return true;
    });
    // The enemy may have vanished during the wait, so it is tested again.
    if (targetEat) targetEat->gameObject()->Destroy();
}

void HuntingProjectile::ShowBite(VFXPool& pool, SpeculativeRigidbody* body, const CollisionData& hit,
                                 const std::function<Vector2(float side, Vector2 scale)>& offset) {
    constexpr float kBelow = -3;
    if (pool.effects.empty() || pool.effects.front().effects.empty()) return;
    const GameObject* first = pool.effects.front().effects.front().effect;
    const auto* picture = first ? first->GetComponent<spkBaseSprite>() : nullptr;
    // Subtracted below, so that the middle of the picture, not its origin, lands on the chosen
    // spot.
    Vector2 anchor = picture ? picture->GetRelativePositionFromAnchor(spkBaseSprite::Anchor::MiddleCenter) : Vector2();
    Vector3 scale = sprite() ? sprite()->scale() : Vector3::One();
    // A contact exactly at the centre counts as left.
    bool isRight = hit.Contact.x > body->UnitCenter().x;
    auto spawnBehind = [scale](GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools) {
        GameObject* vfx = SpawnManager::SpawnVFX(effect, position, rotation, ignoresPools);
        if (auto* shown = vfx ? vfx->GetComponent<spkBaseSprite>() : nullptr) {
            shown->SetScale(scale);
            shown->depthUsesTrimmedBounds = true;
            shown->HeightOffGround = kBelow;
            shown->UpdateZDepth();
        }
        return vfx;
    };
    Vector2 position = body->UnitBottomCenter() - anchor + offset(isRight ? 1.0f : -1.0f, scale);
    // A pool with a single effect uses it for both sides: the index for the left is then min(1,
    // 0), which is 0.
    pool.effects[isRight ? 0 : std::min<size_t>(1, pool.effects.size() - 1)].SpawnAtPosition(
        position, 0, nullptr, hit.Normal, specRigidbody()->Velocity, kBelow, false, spawnBehind);
}
