/*
 * A projectile that flies in an arc and turns into an enemy where it comes down. Each Move adds
 * the frame's time to m_kinematicTimer and works out the height from it. While the height isn't
 * below zero it sets the body's velocity; after that it calls BecomeEnemy, which spawns the enemy
 * of enemyGuid and destroys this object.
 */
#include "combat/SpawningProjectile.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "combat/ProjectileImpactVFXPool.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

CLASS(SpawningProjectile, Projectile, startingHeight, gravity, enemyGuid);

void SpawningProjectile::WhenStarted() {
    Projectile::WhenStarted();
    m_kinematicTimer = 0;
}

void SpawningProjectile::Move() {
    m_kinematicTimer += OrvikTime::DeltaTime();
    // The height after t seconds is startingHeight + gravity * t * t / 2, so gravity has to be
    // negative for a landing. From a height of 1 with gravity -8 it reaches 0 at t = 0.5, and the
    // first frame beyond that spawns the enemy.
    if (startingHeight + m_kinematicTimer * m_kinematicTimer * gravity / 2 < 0) return BecomeEnemy();
    specRigidbody()->Velocity = Direction * Speed + Vector2(0, m_kinematicTimer * gravity);
    LastVelocity = Direction;
}

void SpawningProjectile::BecomeEnemy() {
    Vector2 place = specRigidbody()->UnitCenter();
    IntVector2 cell = ToIntVector2(place);
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(cell);
    // Nobody could reach it in a wall.
    if (room && GameManager::Instance()->Dungeon()->data->isWall(cell))
        cell = room->GetNearestAvailableCell(place, {1, 1}, CellTypes::FLOOR).value_or(cell);
    // Without a template for the guid nothing is spawned, but the projectile is still destroyed
    // below.
    if (AIActor* enemy = original ? AIActor::Spawn(original, cell, room, true) : nullptr) {
        if (enemy->aiAnimator()) {
            enemy->aiAnimator()->PlayDefaultSpawnState();
            if (hitEffects) hitEffects->HandleEnemyImpact(place, 0, nullptr, {}, {}, true);
        }
        if (IsBlackBullet) enemy->ForceBlackPhantom = true;
    }
    gameObject()->Destroy();
}
