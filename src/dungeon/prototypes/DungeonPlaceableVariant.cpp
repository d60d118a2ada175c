/*
 * Resolves a variant to the object it stands for, and separately to a difficulty. Both put the
 * direct object ahead of the enemy guid.
 */
#include "dungeon/prototypes/DungeonPlaceableVariant.h"

#include "actors/AIActor.h"
#include "items/PickupObject.h"
#include "run/EnemyDatabase.h"
#include "run/PickupObjectDatabase.h"

RECORD(DungeonPlaceableRoomMaterialRequirement, TargetTileset, RoomMaterial, RequireMaterial);
CLASS(DungeonPlaceableVariant, Object, percentChance, unitOffset, nonDatabasePlaceable, enemyPlaceableGuid,
      pickupObjectPlaceableId, forceBlackPhantom, addDebrisObject, prerequisites, materialRequirements);

// The first field that is set decides, with no falling back: a guid that finds no enemy gives null
// even if the pickup id is valid.
GameObject* DungeonPlaceableVariant::GetOrLoadPlaceableObject() const {
    if (nonDatabasePlaceable) return nonDatabasePlaceable;
    const Component* found = nullptr;
    if (!enemyPlaceableGuid.empty())
        found = EnemyDatabase::GetOrLoadByGuid(enemyPlaceableGuid);
    else if (pickupObjectPlaceableId >= 0)
        found = PickupObjectDatabase::GetById(pickupObjectPlaceableId);
    return found ? found->gameObject() : nullptr;
}

// An object without a DungeonPlaceableBehaviour doesn't end the search, since the guid is tried
// next. A variant with just a pickup id is BASE.
PlaceableDifficulty DungeonPlaceableVariant::difficulty() const {
    if (nonDatabasePlaceable)
        if (const auto* behaviour = nonDatabasePlaceable->GetComponent<DungeonPlaceableBehaviour>())
            return behaviour->difficulty;
    const EnemyDatabaseEntry* enemy =
        enemyPlaceableGuid.empty() ? nullptr : EnemyDatabase::GetEntry(enemyPlaceableGuid);
    return enemy ? enemy->difficulty : PlaceableDifficulty::BASE;
}
