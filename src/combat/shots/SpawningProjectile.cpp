/*
 * Flies a projectile along its direction while a timer lets it fall, and puts an enemy in its
 * place once it reaches the ground. Move reckons the height anew from the timer in each call, and
 * BecomeEnemy ends the projectile whether or not an enemy could be spawned.
 */
#include "combat/shots/SpawningProjectile.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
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
    // From height 1 with gravity -10 it lands after about 0.45 seconds, as 1 - 5 * 0.45 * 0.45 is
    // just below 0.
    if (startingHeight + m_kinematicTimer * m_kinematicTimer * gravity / 2 < 0) return BecomeEnemy();
    specRigidbody()->Velocity = Direction * Speed + Vector2(0, m_kinematicTimer * gravity);
    // The speed of the fall is left out here, so this keeps the aimed direction.
    LastVelocity = Direction;
}

void SpawningProjectile::BecomeEnemy() {
    Vector2 place = specRigidbody()->UnitCenter();
    IntVector2 cell = ToIntVector2(place);
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    RoomHandler* room = floor.GetAbsoluteRoomFromPosition(cell);
    // Nobody could reach it in a wall, nor beyond the floor's edge, as far as a hero may have struck it.
    if (room && floor.GetCellTypeSafe(cell) == CellType::WALL)
        cell = room->GetNearestAvailableCell(place, {1, 1}, CellTypes::FLOOR).value_or(cell);
    // With no original there is nothing to spawn, and the projectile just vanishes.
    if (AIActor* enemy = original ? AIActor::Spawn(original, cell, room, true) : nullptr) {
        if (enemy->aiAnimator()) {
            enemy->aiAnimator()->PlayDefaultSpawnState();
            if (hitEffects) hitEffects->HandleEnemyImpact(place, 0, nullptr, {}, {}, true);
        }
        if (IsBlackBullet) enemy->ForceBlackPhantom = true;
    }
    gameObject()->Destroy();
}
