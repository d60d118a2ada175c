/*
 * Carries a projectile through a frame: ramp, wall timer, movement, bounds and goop. EachFrame
 * drives it, and calls Fly unless a bullet script leads the shot. Fly checks the range, lets Move
 * or the motion module set the body's velocity, and then scales that by the time and speed
 * factors. Direction and Speed are the lasting state from which Move derives the velocity anew.
 * The steering methods change that state from outside, and the last methods foretell a hit, among
 * them the one that ends a boss.
 */
#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/traps/ProjectileTrapController.h"

constexpr float kMaxOutOfBounds = 5;  // seconds

// Of this frame; all projectiles share one search.
static Dungeon* CurrentDungeon() {
    static Ref<Dungeon> s_dungeon;
    static int s_frame = -1;
    // The first caller in a frame stores its number and searches; later callers find the same
    // number and take the stored dungeon. Starting at -1 makes the very first call search.
    if (std::exchange(s_frame, Time::FrameCount()) != Time::FrameCount())
        s_dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    return s_dungeon;
}

// --- Time and speed ---

float Projectile::LocalDeltaTime() const {
    AIActor* enemy = As<AIActor>(m_owner);
    return enemy ? enemy->LocalDeltaTime() : OrvikTime::DeltaTime();
}

// How much slower than everything else. Bodies already move by the game's own time.
float Projectile::LocalTimeScale() const {
    if (AIActor* enemy = As<AIActor>(m_owner)) return enemy->LocalTimeScale;
    return TrapOwner ? TrapOwner->LocalTimeScale : 1;
}

float Projectile::SpeedFactor() const { return Is<PlayerController>(m_owner.Get()) ? 1 : s_enemyBulletSpeedModfier; }

void Projectile::SetBaseEnemyBulletSpeedMultiplier(float value) {
    s_baseEnemyBulletSpeedMultiplier = value;
    UpdateEnemyBulletSpeedMultiplier();
}

void Projectile::UpdateEnemyBulletSpeedMultiplier() {
    // Built up from the base each time, so repeated calls don't compound. Base 1, new-player
    // factor 0.8 and stats factor 1.5 give 1.2; a co-op factor of 0.9 makes it 1.08. Without a
    // dungeon the base stands alone.
    s_enemyBulletSpeedModfier = s_baseEnemyBulletSpeedMultiplier;
    Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    s_enemyBulletSpeedModfier *=
        dungeon->GetNewPlayerSpeedMultiplier() * PlayerStats::GetTotalEnemyProjectileSpeedMultiplier();
    if (GameManager::IsLocalCoop())
        s_enemyBulletSpeedModfier *= GameManager::Instance()->COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER;
}

// --- Each frame ---

void Projectile::EachFrame() {
    UpdateBlackBullet();
    if (m_isRamping) UpdateRamp();
    if (m_ignoreTileCollisionsTimer > 0) {
        // Held at exactly 0, which the next test relies on: 0.01 s left and a step of 0.016 s give
        // 0, not -0.006. The outer test then fails from the next frame on, so wall collisions are
        // restored once for each timer.
        m_ignoreTileCollisionsTimer = std::max(0.0f, m_ignoreTileCollisionsTimer - LocalDeltaTime() * SpeedFactor());
        if (m_ignoreTileCollisionsTimer == 0) specRigidbody()->CollideWithTileMap = true;
    }
    HandleSparks();
    if (!IsBulletScript) Fly();
    const Dungeon* dungeon = CurrentDungeon();
    IntVector2 position(transform()->Position());
    if (m_isInWall && dungeon) {
        const CellData* cell = dungeon->data->GetCellSafe(position);
        // Lets OnPreTileCollision show its entry effect again at the next inner wall.
        if (cell && cell->type != CellType::WALL) m_isInWall = false;
    }
    UpdateFlips();
    if (dungeon && !dungeon->data->CheckInBounds(position)) {
        m_outOfBoundsCounter += OrvikTime::DeltaTime();
        if (m_outOfBoundsCounter > kMaxOutOfBounds) {
            // Goes without DieInAir, so there are no effects, spawns or OnDestruction this far
            // out. The time must be spent outside without a break, since a frame inside sets the
            // counter back to 0.
            gameObject()->SetActive(false);
            SpawnManager::Despawn(gameObject());
            return;
        }
    } else {
        m_outOfBoundsCounter = 0;
    }
    if (damageTypes != CoreDamageTypes::None && dungeon) TouchGoop(*dungeon);
    if (m_isExitClippingTiles && m_distanceElapsed > m_exitClippingDistance) EndWallExitClipping();
    OnPostUpdate(this);
}

void Projectile::Fly() {
    HandleRange();
    SpeculativeRigidbody* body = specRigidbody();
    if (!ManualControl) {
        // Called before the move, so a change to Speed or Direction counts in this very frame.
        PreMoveModifiers(this);
        if (!OverrideMotionModule || m_usesNormalMoveRegardless) {
            Move();
        } else {
            OverrideMotionModule->Move(this, transform(), sprite(), body, ElapsedTime, Direction, Inverted,
                                       shouldRotate);
            LastVelocity = body->Velocity;
        }
    }
    // LastVelocity was stored before this and stays unscaled; HandleKnockback takes its direction
    // from it. At Speed 10 with a time scale of 0.5 and a speed factor of 1.2 the body moves at 6,
    // while LastVelocity has a length of 10.
    body->Velocity = body->Velocity * (LocalTimeScale() * SpeedFactor());
    DoModifyVelocity();
}

void Projectile::Move() {
    float deltaTime = LocalDeltaTime();
    ElapsedTime += deltaTime;
    if (angularVelocity != 0) transform()->Rotate(0, 0, angularVelocity * deltaTime);
    if (baseData.UsesCustomAccelerationCurve) {
        // With 0.5 s to ignore and a duration of 2 s, an elapsed time of 1.5 s reads the curve at
        // 0.5. The clamp holds the curve's ends before and after. As Speed is overwritten here,
        // damping doesn't add up while a curve is in use.
        float progress = (ElapsedTime - baseData.IgnoreAccelCurveTime) / baseData.CustomAccelerationCurveDuration;
        Speed = baseData.AccelerationCurve.Evaluate(Mathf::Clamp01(progress)) * baseData.speed;
    }
    LastVelocity = specRigidbody()->Velocity = Direction * Speed;
    // Comes after the velocity is set, so it tells from the next move on: damping 0.5 over 0.02 s
    // takes Speed from 10 to 9.9.
    Speed *= 1 - baseData.damping * deltaTime;
}

void Projectile::HandleRange() {
    // On the floor: its depth changes with its way up and down.
    m_distanceElapsed += Vector2::Distance(LastPosition, transform()->Position());
    LastPosition = transform()->Position();
    if (!SkipDistanceElapsedCheck && m_distanceElapsed > baseData.range) DieInAir();
}

void Projectile::DoModifyVelocity() {
    if (ModifyVelocity.IsEmpty()) return;
    Vector2 velocity = specRigidbody()->Velocity = ModifyVelocity(specRigidbody()->Velocity);
    // A modifier that stops the body leaves Direction as it was, since a zero vector has none.
    // Speed isn't touched, so Move starts from the old value again.
    if (velocity != Vector2()) Direction = velocity.Normalized();
}

void Projectile::UpdateFlips() {
    if (!sprite() || (!shouldFlipHorizontally && !shouldFlipVertically)) return;
    bool isLeft = Direction.x < 0;
    if (shouldFlipHorizontally) sprite()->SetFlipX(isLeft);
    // A sprite rotated to face left would stand on its head; flipping it rights it. One that
    // doesn't rotate has no need of this.
    if (shouldRotate && shouldFlipVertically) sprite()->SetFlipY(isLeft);
}

void Projectile::TouchGoop(const Dungeon& dungeon) {
    Vector2 center = specRigidbody()->UnitCenter();
    const CellData* cell = dungeon.data->GetCellSafe({Mathf::RoundToInt(center.x), Mathf::RoundToInt(center.y)});
    if (!cell || !cell->parentRoom) return;
    // The size is read anew in each turn, so the loop stays in bounds if the processing changes
    // the list.
    for (size_t i = 0; i < cell->parentRoom->RoomGoops().size(); ++i)
        if (DeadlyDeadlyGoopManager* manager = cell->parentRoom->RoomGoops()[i]) manager->ProcessProjectile(this);
}

// --- Steering ---

void Projectile::SendInDirection(Vector2 dirVec, bool resetDistance, bool updateRotation) {
    if (shouldRotate && updateRotation) transform()->SetEulerAngles({0, 0, ToAngle(dirVec)});
    Direction = dirVec.Normalized();
    SpeculativeRigidbody* body = specRigidbody();
    body->Velocity = Direction * (Speed * LocalTimeScale());
    // Told after Direction is set, and given Direction and ElapsedTime by reference, so the module
    // may replace both.
    if (OverrideMotionModule)
        OverrideMotionModule->SentInDirection(baseData, transform(), sprite(), body, ElapsedTime, Direction,
                                              shouldRotate, dirVec, resetDistance, updateRotation);
    if (resetDistance) ResetDistance();
}

void Projectile::RemoveBulletScriptControl() {
    if (!orvikBulletScript || !orvikBulletScript->bullet) return;
    // Must be set before RemoveBullet, so that the end of the script's bullet doesn't take the
    // object with it.
    orvikBulletScript->bullet->DontDestroyGameObject = true;
    orvikBulletScript->RemoveBullet();
    orvikBulletScript->SetEnabled(false);
    // From here on a hit may end the shot again: OnTileCollision and OutcomeOf read these flags.
    BulletScriptSettings.surviveRigidbodyCollisions = BulletScriptSettings.surviveTileCollisions = false;
    IsBulletScript = false;
    // Scripts may have led it through walls.
    if (m_template && m_ignoreTileCollisionsTimer <= 0)
        specRigidbody()->CollideWithTileMap = m_template->collidesWithTileMap;
}

void Projectile::IgnoreTileCollisionsFor(float time) {
    specRigidbody()->CollideWithTileMap = false;
    // Replaces what is left of an earlier timer. The time must be above 0, because EachFrame
    // restores the collisions as the timer runs down.
    m_ignoreTileCollisionsTimer = time;
}

void Projectile::Ramp(float startHeightOffset, float duration) {
    if (!sprite()) return;
    m_rampDuration = duration;
    m_rampTimer = 0;
    m_isRamping = true;
    m_startRampHeight = startHeightOffset;
    SetRampHeight(startHeightOffset);
}

void Projectile::SetRampHeight(float height) {
    // Applies the difference alone, so height that others have added survives. On a base of 1, a
    // ramp height of 2 makes 3, then 1.5 makes 2.5, and 0 leads back to 1.
    sprite()->HeightOffGround += height - m_currentRampHeight;
    m_currentRampHeight = height;
    sprite()->UpdateZDepthLater();
}

void Projectile::UpdateRamp() {
    if (!sprite()) return;
    m_isRamping = m_rampTimer <= m_rampDuration;
    // A start of 2 and a duration of 1 s give 1.5 at 0.25 s. The first frame past the duration
    // writes exactly 0 and ends the ramp.
    SetRampHeight(m_isRamping ? Mathf::Lerp(m_startRampHeight, 0, m_rampTimer / m_rampDuration) : 0);
    m_rampTimer += LocalDeltaTime() * SpeedFactor();
}

Vector2 Projectile::SafeCenter() const {
    return specRigidbody() ? specRigidbody()->UnitCenter() : Vector2(transform()->Position());
}

float Projectile::EstimatedTimeToTarget(Vector2 targetPoint, std::optional<Vector2> overridePos) const {
    // Takes the present Speed without the time and speed factors: 12 units at Speed 8 are 1.5 s.
    return Vector2::Distance(overridePos.value_or(SafeCenter()), targetPoint) / Speed;
}

Vector2 Projectile::GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                               std::optional<Vector2> overridePos,
                                               std::optional<float> overrideProjectileSpeed) const {
    return OrvikMathCollege::GetPredictedPosition(targetCenter, targetVelocity, overridePos.value_or(SafeCenter()),
                                                  overrideProjectileSpeed.value_or(baseData.speed));
}

// Shows a boss's end when this shot alone will bring it.
Routine Projectile::WatchForBossKill() {
    const PlayerController* player = PlayerInAction();
    if (!player || !player->CurrentRoom()) co_return;
    Ref<HealthHaver> boss;
    for (const AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss()) boss = enemy->healthHaver();
    auto canBeKilled = [&] { return boss->minimumHealth <= 0 && boss->GetCurrentHealth() <= ModifiedDamage(); };
    // Ends for good as soon as one condition fails; the shot doesn't wait for others to weaken the
    // boss. The boss is tested anew after each frame, as it may be gone by then.
    while (boss && boss->IsAlive() && !m_hasImpactedObject && canBeKilled()) {
        if (WillSoonReach(boss->specRigidbody())) {
            BossKillCam::Show(this, boss->specRigidbody());
            co_return;
        }
        co_await NextFrame();
    }
}

// Some can't be hurt all the time, or only in one place.
static bool CanBeHurt(const HealthHaver& boss, const Ref<PixelCollider>& spot) {
    return boss.IsVulnerable() &&
           (boss.DamageableColliders.empty() || std::ranges::count(boss.DamageableColliders, spot) > 0);
}

bool Projectile::WillSoonReach(SpeculativeRigidbody* body) const {
    constexpr float kSoon = 1.3f;  // seconds, which the camera makes six
    // With a range of 20, of which 18 are flown, and Speed 10, this is min(2, 13) = 2: a boss
    // beyond the range doesn't count.
    const float reach = std::min(baseData.range - m_distanceElapsed, Speed * kSoon);
    if (reach <= 0) return false;
    std::unique_ptr<RaycastResult> result;
    // The ray starts inside the projectile and would otherwise meet it, or the owner, first.
    PhysicsEngine::Bodies ignored = {specRigidbody()};
    if (m_owner) ignored.push_back(m_owner->specRigidbody());
    PhysicsEngine::Instance()->RaycastWithIgnores(SafeCenter(), Direction, reach, result, true, true,
                                                  CollisionMask::All, CollisionLayer::Projectile, false, {}, ignored);
    if (!result) return false;
    // The first thing in the way must be this body, so a wall or another enemy in between gives
    // false. Read before the result goes back to its pool.
    bool isReached =
        result->SpeculativeRigidbody == body && CanBeHurt(*body->healthHaver(), result->OtherPixelCollider);
    RaycastResult::Pool.Free(result);
    return isReached;
}
