/*
 * Summons a tiger when a projectile first hits an enemy or is destroyed, and steers that tiger
 * towards its prey. The modifier listens for both events, looks for a free cell in the
 * projectile's room, out of sight if it can, and spawns the tiger there for the same owner. The
 * tiger at first ignores the tiles, so that it can come through a wall, and collides with them
 * once it stands clear. From then on as before, each Move looks for a target, turns along a path
 * to it and runs.
 */
#include "actors/GameActor.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "combat/shots/HuntingProjectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

namespace {
// A tiger that comes out of the wall.
class TigerProjectile : public HuntingProjectile {
public:
    void WhenStarted() override {
        HuntingProjectile::WhenStarted();
        if (hitEffects) hitEffects->HasProjectileDeathVFX = false;
        specRigidbody()->CollideWithTileMap = false;
    }

protected:
    void Move() override {
        constexpr float kPatience = 3;
        m_moveElapsed += OrvikTime::DeltaTime();
        m_pathTimer -= OrvikTime::DeltaTime();
        LeaveWalls();
        Search();
        // When this is true, the turn and the run are left out for this call.
        if (IsTiredOfWaiting(kPatience)) return;
        // Without a target it keeps its direction and runs straight on.
        if (CurrentTarget) TurnTowards(FindAimPoint() - specRigidbody()->UnitCenter());
        Run(Direction * baseData.speed);
    }

    void HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr, bool) override {
        if (!hitEffects || !rigidbody || !rigidbody->gameActor()) return;
        // The offset shrinks as the sprite grows: at scale 1 it is (side, 2), at scale 1.5 it is
        // (side - 1, 0).
        ShowBite(hitEffects->deathEnemy, rigidbody, *lcr,
                 [](float side, Vector2 scale) { return Vector2(side - 2 * (scale.x - 1), 2 - 4 * (scale.y - 1)); });
    }

private:
    void LeaveWalls() {
        constexpr float kInterval = 0.5f;
        // The overlap is tested about twice a second, and no more once the collision has stayed
        // on.
        if (specRigidbody()->CollideWithTileMap || m_moveElapsed <= kInterval) return;
        m_moveElapsed = 0;
        // The collision is on while the cast runs and then takes its result, so an overlap turns
        // it off for another half second.
        specRigidbody()->CollideWithTileMap = true;
        specRigidbody()->CollideWithTileMap =
            !PhysicsEngine::Instance()->OverlapCast(specRigidbody(), nullptr, true, false);
    }

    // Needs a CurrentTarget, which Move checks before it calls this.
    Vector2 FindAimPoint() {
        constexpr float kInterval = 0.25f;
        constexpr CellTypes kPassable = CellTypes::FLOOR | CellTypes::PIT;
        Vector2 corner = specRigidbody()->UnitBottomLeft(), size = specRigidbody()->UnitDimensions();
        Vector2 goal = CurrentTarget->specRigidbody()->UnitCenter();
        // A path that was found serves for a quarter of a second; while there is none, each call
        // searches again.
        if (!m_currentPath || m_pathTimer <= 0) {
            m_pathTimer = kInterval;
            // Rounded up, so that a body of 1.5 by 0.75 units asks for a way 2 cells wide and 1
            // high.
            IntVector2 clearance = ToIntVector2(size, VectorConversions::Ceil);
            if (Pathfinder::Instance()->GetPath(ToIntVector2(corner), ToIntVector2(goal, VectorConversions::Ceil),
                                                m_currentPath, clearance, kPassable))
                m_currentPath->Smooth(corner, size / 2, kPassable, true, clearance);
            else
                m_currentPath = nullptr;
        }
        // With two points or fewer, or no path at all, it heads straight for the target.
        return m_currentPath && m_currentPath->Count() > 2 ? m_currentPath->GetSecondCenterVector2() : goal;
    }

    float m_moveElapsed = 0;  // since it was last asked whether it has left the walls
    float m_pathTimer = 0;
    Ref<Path> m_currentPath;
};
CLASS(TigerProjectile, HuntingProjectile);

// Calls a tiger, once, to whom the projectile hits first.
class SummonTigerModifier : public OrvikBehaviour {
public:
    Ref<Projectile> TigerProjectilePrefab;

    void WhenStarted() override {
        projectile()->OnHitEnemy.Add<&SummonTigerModifier::HandleHitEnemy>(this);
        projectile()->OnDestruction.Add<&SummonTigerModifier::HandleDestruction>(this);
    }

private:
    void HandleHitEnemy(Projectile*, SpeculativeRigidbody* enemyRigidbody, bool) { SummonTiger(enemyRigidbody); }
    void HandleDestruction(Projectile*) { SummonTiger(nullptr); }

    void SummonTiger(const SpeculativeRigidbody* optionalTarget) {
        // The flag is set before anything can fail, so a summons that finds no room or cell isn't
        // tried again, and the destruction that follows a hit calls no second tiger.
        if (std::exchange(m_hasSummonedTiger, true)) return;
        const RoomHandler* room = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
            ToIntVector2(transform()->Position(), VectorConversions::Round));
        if (!room) return;
        std::optional<Vector2> target;
        if (optionalTarget) target = optionalTarget->UnitCenter();
        Vector2 scale = sprite() ? sprite()->scale() : Vector3::One();
        // At scale 1 this is 4 by 2 cells; at 1.25 it is 5 by 3, as 2.5 is rounded up.
        IntVector2 footprint = ToIntVector2(scale * Vector2(4, 2), VectorConversions::Ceil);
        std::optional<IntVector2> cell = room->GetOffscreenCell(footprint, CellTypes::FLOOR, false, target);
        if (!cell) cell = room->GetRandomAvailableCell(footprint, CellTypes::FLOOR);
        if (!cell) return;
        Vector2 start = cell->ToVector2();
        // It faces the one who was hit or, if the projectile ended without a hit, the middle of
        // the room.
        ShootSingleProjectile(start, ToAngle(target.value_or(room->GetCenterCell().ToVector2()) - start));
    }

    void ShootSingleProjectile(Vector2 spawnPosition, float angle) const {
        auto* tiger = SpawnManager::SpawnProjectile(TigerProjectilePrefab->gameObject(), ToVector3ZisY(spawnPosition),
                                                    Quaternion::AroundZ(angle), true)
                          ->GetComponent<Projectile>();
        GameActor* owner = projectile()->Owner();
        tiger->SetOwner(owner);
        // Without an owner the tiger still runs, but with the plain numbers of its prefab; so does
        // that of an owner who is no player.
        if (!owner) return;
        tiger->SetShooter(owner->specRigidbody());
        auto* player = As<PlayerController>(owner);
        if (!player) return;
        using Stat = PlayerStats::StatType;
        tiger->baseData.damage *= player->stats->GetStatValue(Stat::Damage);
        tiger->baseData.speed *= player->stats->GetStatValue(Stat::ProjectileSpeed);
        tiger->baseData.force *= player->stats->GetStatValue(Stat::KnockbackMultiplier);
        // This comes last, so that it sees the tiger with its owner, shooter and scaled numbers in
        // place.
        player->DoPostProcessProjectile(tiger);
    }

    bool m_hasSummonedTiger = false;
};
CLASS(SummonTigerModifier, OrvikBehaviour, TigerProjectilePrefab);
}  // namespace
