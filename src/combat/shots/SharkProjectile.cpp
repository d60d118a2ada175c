/*
 * Moves a projectile along a floor path to its target, leaving a line of goop behind it. Move
 * counts down the path timer, searches, asks FindWay for a direction, turns, and slows down while
 * it is badly aligned. FindWay and the pit restrictor both go by CanCrossPits, so the planned path
 * and the permitted movement agree. Collision handlers added at the start let it pass tables, and
 * a hit on an enemy looks different depending on whether the enemy is left alive.
 */
#include "combat/shots/SharkProjectile.h"

#include "actors/HealthHaver.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/PitEdge.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(SharkProjectile, HuntingProjectile, enemyNotKilledPool, waterGoop, goopRadius, ParticlesPrefab, CanCrossPits);

static IntVector2 CellAt(Vector2 position) { return ToIntVector2(position, VectorConversions::Round); }

void SharkProjectile::WhenStarted() {
    HuntingProjectile::WhenStarted();
    StartRoutine(AddLowObstacleCollider());
    specRigidbody()->OnPreRigidbodyCollision.Add<&SharkProjectile::PassThroughTables>(this);
    const RoomHandler* room =
        GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(CellAt(transform()->Position()));
    // Must be settled before the next line, which adds the pit restrictor only if pits are still
    // closed to it.
    if (room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS) CanCrossPits = true;
    if (!CanCrossPits) specRigidbody()->MovementRestrictor.Add<&SharkProjectile::NoPits>(this);
    OnHitEnemy.Add<&SharkProjectile::MaybeExplode>(this);
}

void SharkProjectile::OnDespawned() {
    m_currentPath = nullptr;
    m_pathTimer = 0;
    // If the object is used again, a position left here would draw a goop line from the old end to
    // the new start.
    m_lastGoopPosition.reset();
    HuntingProjectile::OnDespawned();
}

bool SharkProjectile::KeepsSearching() const {
    return Owner() && Owner()->specRigidbody() && GameManager::HasInstance() &&
           !GameManager::Instance()->IsLoadingLevel();
}

// --- What is in its way ---

// It swims below what stands on the floor, once it has left the foot of a wall.
Routine SharkProjectile::AddLowObstacleCollider() {
    auto isInFaceWall = [this] {
        const DungeonData* cells = GameManager::Instance()->Dungeon()->data;
        IntVector2 place = CellAt(transform()->Position());
        // The cell above counts as well, so the wait lasts until both are clear. A missing cell
        // counts as clear.
        const CellData *here = cells->GetCellSafe(place), *above = cells->GetCellSafe(place + IntVector2::Up());
        return (here && here->IsLowerFaceWall()) || (above && above->IsLowerFaceWall());
    };
    while (isInFaceWall()) co_await NextFrame();
    specRigidbody()->AddCollisionLayerIgnoreOverride(CollisionMask::LayerToMask(CollisionLayer::LowObstacle));
}

void SharkProjectile::PassThroughTables(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                        PixelCollider*) {
    // Tables are recognized by their component and not by layer, so they let it through even while
    // the routine above is still waiting.
    if (otherRigidbody->GetComponent<FlippableCover>()) PhysicsEngine::SkipCollision = true;
}

void SharkProjectile::NoPits(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                             bool& validLocation) {
    const PixelCollider* collider = body->PrimaryPixelCollider();
    // A step that is already refused is left alone, so it causes no second bounce.
    if (!validLocation || !collider || !PitEdge::IsCrossedBy(*collider, prevPixelOffset, pixelOffset)) return;
    validLocation = false;
    // The step itself serves as the normal. Its sign does not matter, since ForceBounce doubles
    // the angle and half a turn becomes a full one.
    ForceBounce((pixelOffset - prevPixelOffset).ToVector2());
}

void SharkProjectile::ForceBounce(Vector2 normal) {
    float from = ToAngle(-specRigidbody()->Velocity);
    // Mirrors the reversed velocity about the normal. Moving at 30 degrees with a step along x,
    // from is -150 and the result is -150 + 2 * 150 = 150: x is turned round and y is kept.
    BounceProjModifier::Deflect(this, OrvikMathCollege::ClampAngle360(from + 2 * (ToAngle(normal) - from)));
}

// --- Swimming ---

void SharkProjectile::Move() {
    constexpr float kInFloor = -1, kPatience = 5, kSlowest = 0.25f, kSlowestAngle = 60;
    // Compared first, so that the depth is worked out again only when the height has changed.
    if (sprite() && sprite()->HeightOffGround != kInFloor) {
        sprite()->HeightOffGround = kInFloor;
        sprite()->UpdateZDepth();
    }
    // Has to run before FindWay, which plans anew once this reaches zero.
    m_pathTimer -= LocalDeltaTime();
    Search();
    if (IsTiredOfWaiting(kPatience)) return;
    float speed = Speed;
    // Without a target it swims straight on at full speed.
    if (CurrentTarget) {
        Vector2 way = FindWay();
        TurnTowards(way);
        // A zero way has no angle to compare, so it counts as aligned. This is measured after the
        // turn, so it is the angle still left.
        float off = way == Vector2() ? 0 : OrvikMathCollege::AbsAngleBetween(ToAngle(Direction), ToAngle(way));
        // Slowing down lets it turn in a tighter curve: 30 degrees off gives 0.625 of the speed,
        // 60 degrees gives 0.25.
        speed *= Mathf::Lerp(1, kSlowest, off / kSlowestAngle);
    }
    Run(Direction * speed);
    LeaveWater();
}

Vector2 SharkProjectile::FindWay() {
    constexpr float kInterval = 0.5f;
    // Has to match NoPits, or the path would lead over pits where the restrictor turns it back.
    CellTypes passable = CanCrossPits ? CellTypes::FLOOR | CellTypes::PIT : CellTypes::FLOOR;
    Vector2 center = specRigidbody()->UnitCenter();
    // Between plans the path leads to where the target was up to half a second ago. Without a path
    // it does not wait for the timer.
    if (m_pathTimer <= 0 || !m_currentPath) {
        m_pathTimer = kInterval;
        Vector2 goal = CurrentTarget->specRigidbody()->UnitCenter();
        if (!Pathfinder::Instance()->GetPath(ToIntVector2(center), ToIntVector2(goal), m_currentPath, IntVector2::One(),
                                             passable))
            m_currentPath = nullptr;
        if (m_currentPath && m_currentPath->Count() > 0 && m_currentPath->WillReachFinalGoal)
            m_currentPath->Smooth(center, {0.25f, 0.25f}, passable, false, IntVector2::One());
    }
    // A path that stops short of the goal is refused as well as an empty one.
    if (m_currentPath && m_currentPath->WillReachFinalGoal && m_currentPath->Count() > 0)
        return GetPathVelocityContribution();
    // Giving up the target leaves the next Search to find one, and the zero way keeps the present
    // course.
    CurrentTarget = nullptr;
    return {};
}

Vector2 SharkProjectile::GetPathVelocityContribution() {
    float time = LocalDeltaTime(), reach = baseData.speed * time;
    Vector2 center = specRigidbody()->UnitCenter();
    Vector2 way = m_currentPath->Walk(center, reach) - center;
    // If the path ends within this frame's reach, the speed is cut to arrive exactly: at speed 10
    // and 0.02 seconds the reach is 0.2, so 0.1 left gives 5. With no time passed the comparison
    // is false, so nothing is divided by zero.
    return way.Magnitude() < baseData.speed * time ? way / time : way.Normalized() * baseData.speed;
}

void SharkProjectile::LeaveWater() {
    Vector2 center = specRigidbody()->UnitCenter();
    // The first call has no earlier position, so it only records one; later calls join the last
    // center to the present one.
    if (m_lastGoopPosition && waterGoop)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(waterGoop)->AddGoopLine(*m_lastGoopPosition, center,
                                                                                   goopRadius);
    m_lastGoopPosition = center;
}

// --- Its bite ---

void SharkProjectile::MaybeExplode(Projectile*, SpeculativeRigidbody*, bool) {
    // For an owner who is not a player this is null, so there is no explosion.
    const auto* player = As<PlayerController>(Owner());
    if (player && player->HasActiveBonusSynergy(CustomSynergyType::EXPLOSIVE_SHARKS))
        Exploder::DoDefaultExplosion(specRigidbody()->UnitCenter(), {});
}

void SharkProjectile::HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr, bool) {
    if (!hitEffects) return;
    if (hitEffects->alwaysUseMidair) return HandleHitEffectsMidair();
    if (!rigidbody->gameActor()) return;
    const HealthHaver* health = rigidbody->healthHaver();
    // Health must already be reduced by the hit when this runs, since zero or less is what counts
    // as a kill. A body without health is treated as not killed.
    if (!health || health->GetCurrentHealth() > 0) {
        enemyNotKilledPool.SpawnAtPosition(rigidbody->UnitCenter(), 0, nullptr, lcr->Normal, specRigidbody()->Velocity);
        return;
    }
    // The offset shrinks as the scale grows: a scale of (1, 1) gives (1.125, 0.5), and (1.5, 1.25)
    // gives (0, 0.25).
    ShowBite(hitEffects->enemy, rigidbody, *lcr,
             [](float, Vector2 scale) { return Vector2(1.125f - 2.25f * (scale.x - 1), 0.5f - (scale.y - 1)); });
    GameObject* particles =
        ParticlesPrefab ? SpawnManager::SpawnParticleSystem(ParticlesPrefab, rigidbody->UnitBottomCenter()) : nullptr;
    // There is nothing to play when the prefab is unset or the spawn returned null.
    if (particles) particles->GetComponent<ParticleSystem>()->Play();
}
