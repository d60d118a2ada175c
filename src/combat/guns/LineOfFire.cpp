/*
 * Works out where a held gun's shots start and at which angle they fly, so that a player close to
 * a wall can still shoot past it. PastWalls first tries the real barrel and, if walls leave too
 * little room there, compares four starting points on the player himself. Of then pulls a player's
 * muzzle back to an enemy between body and barrel. Other owners get their barrel and gun angle
 * untested.
 */
#include "combat/guns/LineOfFire.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MinorBreakable.h"

namespace {
constexpr int kWalls = CollisionMask::LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker);

bool IsInWall(Vector2 point) {
    SpeculativeRigidbody* none = nullptr;
    return PhysicsEngine::Instance()->Pointcast(point, none, true, false, kWalls);
}

// As far as there is a wall, or all the way. What breaks is no hindrance, nor the table behind which he stands.
float FreeWay(Vector2 start, Vector2 way, SpeculativeRigidbody* holder) {
    auto isPassable = [holder](SpeculativeRigidbody* body) {
        const auto* table = body->gameObject()->GetComponentInParent<FlippableCover>();
        return body->minorBreakable() || (table && table->IsShotOverBy(holder->gameActor()));
    };
    std::unique_ptr<RaycastResult> hit;
    const bool isHit = PhysicsEngine::Instance()->Raycast(start, way, way.Magnitude(), hit, true, true, kWalls, {},
                                                          false, isPassable, holder);
    // The distance is read before the result goes back to the pool. Without a hit the whole length
    // counts, which lets PastWalls compare the answer with the distance to the barrel.
    const float length = isHit ? hit->Distance : way.Magnitude();
    RaycastResult::Pool.Free(hit);
    return length;
}

// Of a shot, which is wider than a ray.
float FlightFrom(Vector2 start, Vector2 way, SpeculativeRigidbody* holder) {
    constexpr float kHalfShot = 3 / 16.0f;
    // Two rays run 3/16 to either side of the middle line and the shorter one counts, so a corner
    // that touches one edge of the shot shortens the whole flight.
    const Vector2 aside = Vector2(-way.y, way.x).Normalized() * kHalfShot;
    return std::min(FreeWay(start - aside, way, holder), FreeWay(start + aside, way, holder));
}

// Through whom his shots pass.
bool IsAlly(const SpeculativeRigidbody* body) {
    const AIActor* actor = body->aiActor();
    return actor && !actor->IsNormalEnemy;
}

// Where an enemy stands between them, whom he would otherwise fire past.
Vector2 BeforeEnemies(Vector2 body, Vector2 muzzle) {
    constexpr int kEnemies = CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox);
    const Vector2 way = muzzle - body;
    std::unique_ptr<RaycastResult> hit;
    const bool isHit =
        PhysicsEngine::Instance()->Raycast(body, way, way.Magnitude(), hit, false, true, kEnemies, {}, false, IsAlly);
    const Vector2 place = isHit ? body + way.Normalized() * hit->Distance : muzzle;
    RaycastResult::Pool.Free(hit);
    return place;
}

// The gun's own where that doesn't point there, as when it turns slowly.
float AngleOfSight(Vector2 start, Vector2 aim, float gunAngle) {
    constexpr float kMost = 30;
    // With the gun at 30 degrees, a target at 50 is 20 away and gives 50; one at 70 is 40 away and
    // leaves 30.
    const float angle = ToAngle(aim - start);
    return std::abs(Mathf::DeltaAngle(angle, gunAngle)) < kMost ? angle : gunAngle;
}
}  // namespace

static Vector2 FeetOf(const SpeculativeRigidbody& holder) {
    return holder.PrimaryPixelCollider()->UnitCenter() - Vector2(0, 2 / 16.0f);
}

Vector2 LineOfFire::OutOfWall(Vector2 point, const SpeculativeRigidbody& holder) {
    return IsInWall(point) ? FeetOf(holder) : point;
}

LineOfFire LineOfFire::Of(const Gun& gun) {
    LineOfFire line = PastWalls(gun);
    if (Is<PlayerController>(gun.CurrentOwner())) line.muzzle = BeforeEnemies(line.body, line.muzzle);
    return line;
}

LineOfFire LineOfFire::PastWalls(const Gun& gun) {
    constexpr float kClear = 1.5f, kShoulder = 4 / 16.0f;
    constexpr float kWorth = 0.5f;  // what is won by less looks wrong, since it begins beside the barrel
    SpeculativeRigidbody* holder = gun.CurrentOwner()->specRigidbody();
    const Vector2 barrel = gun.barrelOffset->Position(), middle = holder->HitboxPixelCollider()->UnitCenter();
    const auto* player = As<PlayerController>(gun.CurrentOwner());
    if (!player) return {middle, barrel, gun.gunAngle};

    const Vector2 feet = FeetOf(*holder), body = OutOfWall(middle, *holder);
    const Vector2 toBarrel = barrel - body, ahead = OrvikMathCollege::DegreesToVector(gun.gunAngle, kClear);
    const bool isOut = FreeWay(body, toBarrel, holder) >= toBarrel.Magnitude();
    // A barrel cut off from the body begins at -0.5, so a start whose flight past the muzzle is 0
    // or more already beats it.
    float farthest = isOut ? FlightFrom(barrel, ahead, holder) : -kWorth;
    LineOfFire line{body, barrel, gun.gunAngle};
    if (farthest >= kClear) return line;

    const float angle = AngleOfSight(middle, player->CurAimPoint, gun.gunAngle);
    const Vector2 direction = OrvikMathCollege::DegreesToVector(angle);
    const Vector2 shoulder = Vector2(-direction.y, direction.x) * kShoulder;
    for (Vector2 start : {body, feet, body + shoulder, body - shoulder}) {
        // Puts the muzzle level with the barrel along the line of sight; the 0 keeps it from
        // falling behind the start when the barrel lies the other way.
        const float reach = std::max(0.0f, Vector2::Dot(barrel - start, direction));
        const float flight = FlightFrom(start, direction * (reach + kClear), holder) - reach;
        // With 0.4 free before the barrel, a start needs 0.9, and once that is taken the next
        // needs 1.4. Between near equals the order of the list decides: body, feet, then the
        // shoulders.
        if (flight < farthest + kWorth) continue;
        farthest = flight;
        line = {start, start + direction * reach, angle};
    }
    return line;
}
