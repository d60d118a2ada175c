/*
 * Works out where a fired bullet starts, where it heads and how fast, and hands it to the bullet
 * manager. FireFrom resolves the offset before the direction, because a transform named by the
 * offset can supply the base angle. The rest changes speed and direction over ticks, aims with or
 * without lead, and divides arcs and circles evenly. Angles are in degrees.
 */
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "run/GameManager.h"

namespace Orvik::BulletScript {

Offset Offset::OverridePosition(Vector2 position) {
    Offset offset;
    offset.m_overridePosition = position;
    return offset;
}

Vector2 Offset::GetPosition(const Bullet& firer) const {
    // An override is a place in the world and makes all the other fields count for nothing.
    if (m_overridePosition) return *m_overridePosition;
    Vector2 base = firer.Position;
    if (!transform.empty()) base = firer.BulletManager->TransformOffset(base, transform);
    Vector2 offset(x, y);
    // The offset's own rotation and the firer's direction add up: (1, 0) with rotation 90,
    // relative to a firer that heads for 90, ends as (-1, 0).
    if (rotation != 0) offset = Rotate(offset, rotation);
    if (directionType == DirectionType::Relative)
        offset = Rotate(offset, firer.Direction);
    else if (directionType != DirectionType::Absolute)
        Log::Error("Cannot use DirectionType {0} in an Offset instance.", ToText(directionType));
    return base + offset;
}

std::optional<float> Offset::GetDirection(const Bullet& firer) const {
    // No value, rather than 0, lets Direction fall back on the firer's own heading.
    if (transform.empty()) return std::nullopt;
    return firer.BulletManager->GetTransformRotation(transform);
}

float Direction::GetDirection(const Bullet& firer, std::optional<float> baseDirection) const {
    float result = direction;
    if (type == DirectionType::Aim)
        result += firer.AimDirection();
    else if (type != DirectionType::Absolute)
        result += baseDirection.value_or(firer.Direction);
    if (maxFrameDelta <= 0) return result;
    // The turn goes the short way round. With a firer at 350, a result of 20 and a limit of 10,
    // the difference of -330 becomes 30, is cut to 10, and gives 360.
    float turn = OrvikMathCollege::ClampAngle180(result - firer.Direction);
    return firer.Direction + std::clamp(turn, -maxFrameDelta, maxFrameDelta);
}

float Speed::GetSpeed(const Bullet& firer) const { return type == SpeedType::Absolute ? speed : firer.Speed + speed; }

void Bullet::FireFrom(const Offset* offset, const DirectionValue* direction, const SpeedValue* speed,
                      Ref<Bullet> bullet) {
    if (!bullet) bullet = New<Bullet>();
    // The flag goes to the first bullet of this firer only, as m_hasFiredBullet is set at the end.
    if (!m_hasFiredBullet) bullet->FirstBulletOfAttack = true;
    bullet->BulletManager = BulletManager;
    // A script hands its root transform on, but a transform that the bank finds for the offset
    // replaces it below.
    if (As<Script>(this)) bullet->RootTransform = RootTransform;
    // The manager steps the child at once, which brings its timer to what the firer has left of this frame.
    bullet->m_timer = m_timer - LocalDeltaTime();
    bullet->EndOnBlank = EndOnBlank;

    std::optional<float> baseDirection;
    if (offset) {
        baseDirection = offset->GetDirection(*this);
        if (!offset->transform.empty()) {
            bullet->SpawnTransform = offset->transform;
            AIBulletBank* bank = BulletBank();
            if (Transform* transform = bank ? bank->GetTransform(offset->transform) : nullptr)
                bullet->RootTransform = transform;
        }
    }
    // Position, direction and speed must be set before the manager gets the bullet, as its first
    // step happens in there. What isn't given means the firer's place, direction 0 and speed 0.
    bullet->Position = offset ? offset->GetPosition(*this) : Position;
    bullet->Direction = direction ? direction->GetDirection(*this, baseDirection) : 0;
    bullet->Speed = speed ? speed->GetSpeed(*this) : 0;
    BulletManager->BulletSpawnedHandler(bullet);

    // A black firer makes its bullets black too, once the manager has taken them; without a
    // projectile on both sides nothing happens.
    if (Projectile && Projectile->IsBlackBullet && bullet->Projectile) {
        bullet->Projectile->SetForceBlackBullet(true);
        bullet->Projectile->BecomeBlackBullet();
    }
    m_hasFiredBullet = true;
}

void Bullet::ChangeSpeed(SpeedValue speed, int term) {
    if (term <= 1)
        Speed = speed.GetSpeed(*this);
    else
        StartTask(ChangeSpeedOver(speed, term));
}

Routine Bullet::ChangeSpeedOver(SpeedValue speed, int term) {
    // A sequence gives the step for each tick itself. Otherwise the way to the goal is divided
    // once at the start: from 4 to 10 in 60 ticks is 0.1 a tick.
    float step = speed.type == SpeedType::Sequence ? speed.speed : (speed.GetSpeed(*this) - Speed) / term;
    for (int i = 0; i < term; ++i) {
        Speed += step;
        co_await Wait(1);
    }
}

void Bullet::ChangeDirection(DirectionValue direction, int term) {
    if (term <= 1)
        Direction = direction.GetDirection(*this);
    else
        StartTask(ChangeDirectionOver(direction, term));
}

Routine Bullet::ChangeDirectionOver(DirectionValue direction, int term) {
    float step = direction.direction;
    // The goal is fixed when the task starts, so an aimed turn doesn't follow a player who moves
    // on. From 350 to 10 in 10 ticks the step is 2, not -34.
    if (direction.type != DirectionType::Sequence)
        step = OrvikMathCollege::ClampAngle180(direction.GetDirection(*this) - Direction) / term;
    // A limit can leave the turn short of its goal: 90 degrees in 30 ticks need 3 a tick, and a
    // limit of 2 ends at 60.
    if (direction.maxFrameDelta >= 0) step = std::clamp(step, -direction.maxFrameDelta, direction.maxFrameDelta);
    for (int i = 0; i < term; ++i) {
        Direction += step;
        co_await Wait(1);
    }
}

float Bullet::AimDirection() const { return ToAngle(BulletManager->PlayerPosition() - Position); }

Vector2 Bullet::LeadPoint(Vector2 position, float leadAmount, float speed) const {
    Vector2 target = BulletManager->PlayerPosition();
    Vector2 met = OrvikMathCollege::GetPredictedPosition(target, BulletManager->PlayerVelocity(), position, speed);
    // A lead of 0 gives the player's place, 1 the predicted meeting point, and 0.5 the middle
    // between them.
    return target + (met - target) * leadAmount;
}

float Bullet::GetAimDirection(const std::string& transform) const {
    return ToAngle(BulletManager->PlayerPosition() - BulletManager->TransformOffset(Position, transform));
}

float Bullet::GetAimDirection(float leadAmount, float speed) const {
    return GetAimDirection(Position, leadAmount, speed);
}

float Bullet::GetAimDirection(Vector2 position, float leadAmount, float speed) const {
    return ToAngle(LeadPoint(position, leadAmount, speed) - position);
}

float Bullet::GetAimDirection(const std::string& transform, float leadAmount, float speed) const {
    return GetAimDirection(BulletManager->TransformOffset(Position, transform), leadAmount, speed);
}

Vector2 Bullet::GetPredictedTargetPosition(float leadAmount, float speed) const {
    return LeadPoint(Position, leadAmount, speed);
}

Vector2 Bullet::GetPredictedTargetPositionExact(float leadAmount, float speed) const {
    AIBulletBank* bank = BulletBank();
    bank->SuppressPlayerVelocityAveraging = true;
    Vector2 point = LeadPoint(Position, leadAmount, speed);
    // The switch belongs to the bank, so it must be set back after this one question or later ones
    // would be answered differently.
    bank->SuppressPlayerVelocityAveraging = false;
    return point;
}

static float Fraction(int i, int count, bool offset) {
    // An offset moves the step by half. The clamp holds the last one at the end: i = 4 of 4 steps
    // gives 1, not 1.125.
    return std::clamp((i + (offset ? 0.5f : 0.0f)) / count, 0.0f, 1.0f);
}

float Bullet::RandomAngle() { return static_cast<float>(Random::Range(0, 360)); }

float Bullet::SubdivideRange(float startValue, float endValue, int numDivisions, int i, bool offset) {
    // One less than the count, so that both ends are hit: 5 values from 0 to 60 are 0, 15, 30, 45
    // and 60.
    return startValue + (endValue - startValue) * Fraction(i, numDivisions - 1, offset);
}

float Bullet::SubdivideArc(float startAngle, float sweepAngle, int numBullets, int i, bool offset) {
    return startAngle + sweepAngle * Fraction(i, numBullets - 1, offset);
}

float Bullet::SubdivideCircle(float startAngle, int numBullets, int i, float direction, bool offset) {
    // Divided by the full count, since the end of a circle is its start: 36 bullets stand 10
    // degrees apart. A direction of -1 runs round the other way.
    return startAngle + direction * 360.0f * Fraction(i, numBullets, offset);
}

bool Bullet::IsPointInTile(Vector2 point) {
    // Places outside the dungeon count as wall, so callers need no check of their own for its
    // edge.
    if (!GameManager::Instance()->Dungeon()->data->CheckInBoundsAndValid(IntVector2(point))) return true;
    int walls = CollisionMask::LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker);
    SpeculativeRigidbody* hit;
    return PhysicsEngine::Instance()->Pointcast(point, hit, true, false, walls, CollisionLayer::Projectile);
}

void Bullet::PostTonwellEvent(const std::string& eventName, const std::string& switchName) const {
    if (AIBulletBank* bank = BulletBank()) bank->PostTonwellEvent(eventName, switchName);
}

}  // namespace Orvik::BulletScript
