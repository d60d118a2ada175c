/*
 * Keeps an effect's sprite on an actor until he is dead or gone, then despawns it. An initialize
 * call sets the target and, for the styles that stick in the body, an offset from the hitbox's
 * bottom left corner. EachFrame adds that offset to wherever the corner is now, or moves the
 * effect around the body's centre instead. An object that has no target by its first EachFrame is
 * removed, so initializing has to come before it.
 */
#include "actors/BuffVFXAnimator.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "guikit/qvVectorExtensions.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(BuffVFXAnimator, OrvikBehaviour, animationStyle, motionPeriod, ChanceOfApplication, persistsOnDeath,
      AdditionalPierceDepth, UsesVFXToSpawnOnDeath, VFXToSpawnOnDeath, NonPoolVFX, DoesSparks, SparksModule);

constexpr float kMinDepth = 0.15f, kMaxDepth = 0.5f;  // of the sprite's half width
constexpr float kGrid = 0.375f;                       // the side of a block

void BuffVFXAnimator::Initialize(GameActor* target) {
    if (!target) return;
    Attach(target);
    if (TargetHitbox() && animationStyle == BuffAnimationStyle::PIERCE) Pierce();
    if (TargetHitbox() && animationStyle == BuffAnimationStyle::TETRIS) Lodge();
    // With a chance of 0.25 a roll of 0.6 fails, and the next EachFrame despawns the effect.
    // InitializePierce makes no such roll.
    if (Random::Value() > ChanceOfApplication) ForceFailure = true;
}

void BuffVFXAnimator::InitializePierce(GameActor* target, Vector2 sourceVec) {
    if (!target) return;
    Attach(target);
    const PixelCollider* hitbox = TargetHitbox();
    if (!hitbox || animationStyle != BuffAnimationStyle::PIERCE) return;
    float depth = HalfWidth() * Random::Range(kMinDepth, kMaxDepth);
    // Measured from the centre, not from a random point as in Pierce: in a 2 by 2 hitbox, a
    // sourceVec of (1, 0) and a depth of 0.3 give (1.3, 1).
    m_hitboxOriginOffset = hitbox->UnitDimensions() * 0.5f + sourceVec.Normalized() * depth;
    Place(ToAngle(-sourceVec));
}

void BuffVFXAnimator::Attach(GameActor* target) {
    parametricStartPoint = Random::Value();
    m_target = target;
    m_initialized = true;
}

void BuffVFXAnimator::ClearData() {
    m_target = nullptr;
    m_initialized = false;
    ForceFailure = false;
}

// Null without a target, body or hitbox. PickPoint, Place and LeaveRemains don't test it, so their
// callers must.
const PixelCollider* BuffVFXAnimator::TargetHitbox() const {
    const SpeculativeRigidbody* body = m_target ? m_target->specRigidbody() : nullptr;
    return body ? body->HitboxPixelCollider() : nullptr;
}
float BuffVFXAnimator::HalfWidth() const { return sprite()->GetBounds().extents.x; }

Vector2 BuffVFXAnimator::PickPoint(Vector2& outward) const {
    Vector2 size = TargetHitbox()->UnitDimensions();
    Vector2 point(Random::Range(0.0f, size.x), Random::Range(0.0f, size.y));
    outward = point - size * 0.5f;
    return point;
}

void BuffVFXAnimator::Pierce() {
    Vector2 outward, point = PickPoint(outward);
    float depth = HalfWidth() * Random::Range(AdditionalPierceDepth + kMinDepth, AdditionalPierceDepth + kMaxDepth);
    // Sinks the point towards the centre: in a 2 by 2 hitbox, (1.5, 1) with a depth of 0.3 becomes
    // (1.2, 1), turned to 0 degrees.
    m_hitboxOriginOffset = point - outward.Normalized() * depth;
    Place(ToAngle(outward));
}

void BuffVFXAnimator::Lodge() {
    Vector2 outward, point = PickPoint(outward);
    int quarters = Random::Range(0, 4);
    float depth = HalfWidth() * Random::Range(AdditionalPierceDepth + kMinDepth, AdditionalPierceDepth + kMaxDepth);
    point = qvVectorExtensions::Quantize(point - outward.Normalized() * depth, kGrid);
    Vector2 half = sprite()->GetBounds().extents;
    // An odd number of quarter turns swaps width and height, so half extents of (0.75, 0.375)
    // become (0.375, 0.75).
    if (quarters % 2 != 0) half = {half.y, half.x};
    m_hitboxOriginOffset = point - half + Vector2(kGrid, kGrid);
    Place(static_cast<float>(90 * quarters));
    sprite()->HeightOffGround = qvNumberExtensions::Quantize(Random::Range(0.0f, 3.0f), 0.05f);
    sprite()->SetIsPerpendicular(true);
    sprite()->UpdateZDepth();
}

void BuffVFXAnimator::Place(float angle) {
    transform()->SetPositionAndRotation(TargetHitbox()->UnitBottomLeft() + m_hitboxOriginOffset,
                                        Quaternion::Euler(0, 0, angle));
}

void BuffVFXAnimator::EachFrame() {
    bool isDead = m_target && m_target->healthHaver() && m_target->healthHaver()->IsDead();
    if (!m_initialized || !m_target || isDead || ForceFailure) {
        if (UsesVFXToSpawnOnDeath && TargetHitbox()) LeaveRemains();
        SpawnManager::Despawn(gameObject());
        return;
    }
    m_elapsed += OrvikTime::DeltaTime();
    if (DoesSparks) EmitSparks();
    if (std::optional<Vector2> position = PositionOnTarget()) {
        transform()->SetPosition(*position);
        if (sprite()) sprite()->UpdateZDepth();
    }
}

void BuffVFXAnimator::EmitSparks() {
    m_sparksAccum += OrvikTime::DeltaTime() * SparksModule.RatePerSecond;
    int count = Mathf::FloorToInt(m_sparksAccum);
    if (count <= 0) return;
    // The fraction is carried over: at 20 per second and 60 frames per second, a third of a spark
    // gathers each frame, and about every third frame emits one.
    m_sparksAccum -= static_cast<float>(count);
    Vector3 position = transform()->Position();
    GlobalSparksDoer::DoRandomParticleBurst(count, position, position, Vector3::Up(), 30, 0.5f, 0.1f, 1.0f, {},
                                            SparksModule.sparksType);
}

std::optional<Vector2> BuffVFXAnimator::PositionOnTarget() const {
    if (!TargetHitbox()) return {};
    Vector2 center = m_target->specRigidbody()->UnitCenter();
    // The random start keeps effects on one target out of step. With a period of 2, 1 second
    // elapsed and a start of 0.25 this is 0.75, or 270 degrees on the circle.
    float laps = m_elapsed / motionPeriod + parametricStartPoint;
    if (animationStyle == BuffAnimationStyle::CIRCLE) return center + OrvikMathCollege::DegreesToVector(laps * 360);
    if (animationStyle != BuffAnimationStyle::SWARM) return TargetHitbox()->UnitBottomLeft() + m_hitboxOriginOffset;
    // Half a turn per period, so the whole figure takes two periods. Its distance from the centre
    // stays between 0.5 and 1.5.
    float s = laps * Mathf::PI;  // a loop of three leaves
    return center + Vector2(Mathf::Sin(s) + 2 * Mathf::Sin(2 * s), Mathf::Cos(s) - 2 * Mathf::Cos(2 * s)) * 0.5f;
}

void BuffVFXAnimator::LeaveRemains() const {
    constexpr float kForce = 10, kSpread = 20;
    // The offset counts from the corner, so half the size is taken off to get the direction from
    // the centre.
    Vector2 outward = m_hitboxOriginOffset - TargetHitbox()->UnitDimensions() * 0.5f;
    VFXPool remains = VFXToSpawnOnDeath;
    remains.SpawnAtPosition(transform()->Position(), 0, nullptr, Vector2(), -outward, 1.0f);
    if (!NonPoolVFX) return;
    GameObject* thrown = SpawnManager::SpawnVFX(NonPoolVFX, transform()->Position(), transform()->Rotation());
    DebrisObject* debris = thrown ? thrown->GetComponent<DebrisObject>() : nullptr;
    if (!debris) return;
    debris->sprite()->SetIsPerpendicular(false);
    debris->sprite()->SetUsesOverrideMaterial(true);
    // Thrown away from the centre, up to 20 degrees to either side.
    Vector2 force = Rotate(outward.Normalized(), Random::Range(-kSpread, kSpread)) * kForce;
    debris->Trigger({force.x, force.y, 0.1f}, 2);
}
