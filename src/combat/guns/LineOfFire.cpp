#include "combat/guns/LineOfFire.h"

#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/breakables/MinorBreakable.h"

namespace {
constexpr int kWalls = CollisionMask::LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker);

bool IsInWall(Vector2 point) {
    SpeculativeRigidbody* none = nullptr;
    return PhysicsEngine::Instance()->Pointcast(point, none, true, false, kWalls);
}

// What breaks is no hindrance.
bool IsFree(Vector2 start, Vector2 way, SpeculativeRigidbody* holder) {
    std::unique_ptr<RaycastResult> hit;
    const bool isHit = PhysicsEngine::Instance()->Raycast(
        start, way, way.Magnitude(), hit, true, true, kWalls, {}, false,
        [](SpeculativeRigidbody* body) { return body->minorBreakable() != nullptr; }, holder);
    RaycastResult::Pool.Free(hit);
    return !isHit;
}

// For all of a shot.
bool IsWideFree(Vector2 start, Vector2 way, SpeculativeRigidbody* holder) {
    constexpr float kHalfShot = 3 / 16.0f;
    const Vector2 aside = Vector2(-way.y, way.x).Normalized() * kHalfShot;
    return IsFree(start - aside, way, holder) && IsFree(start + aside, way, holder);
}
}  // namespace

LineOfFire LineOfFire::Of(const Gun& gun) {
    constexpr float kClear = 1;
    SpeculativeRigidbody* holder = gun.CurrentOwner()->specRigidbody();
    const Vector2 barrel = gun.barrelOffset->Position(), middle = holder->HitboxPixelCollider()->UnitCenter();
    if (!Is<PlayerController>(gun.CurrentOwner())) return {middle, barrel};

    const Vector2 direction = OrvikMathCollege::DegreesToVector(gun.gunAngle);
    // Close below a wall, all else of him is before it.
    const Vector2 feet = holder->PrimaryPixelCollider()->UnitCenter() - Vector2(0, 1 / 16.0f);
    const Vector2 body = IsInWall(middle) ? feet : middle;
    if (IsFree(body, barrel - body, holder) && IsWideFree(barrel, direction * kClear, holder)) return {body, barrel};
    for (Vector2 start : {body, feet}) {
        const float reach = std::max(0.0f, Vector2::Dot(barrel - start, direction));
        if (IsWideFree(start, direction * (reach + kClear), holder)) return {start, start + direction * reach};
    }
    return {body, barrel};
}
