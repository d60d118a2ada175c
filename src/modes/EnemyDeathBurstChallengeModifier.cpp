#include "modes/EnemyDeathBurstChallengeModifier.h"

#include "dungeon/CellArea.h"
#include "dungeon/RoomHandler.h"

CLASS(EnemyDeathBurstChallengeModifier, ChallengeModifier, DeathBulletScript, DefaultFallbackProjectile);

bool EnemyDeathBurstChallengeModifier::IsValid(RoomHandler* room) const {
    return room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS;
}
