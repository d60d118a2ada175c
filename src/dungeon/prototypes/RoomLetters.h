#pragma once
#include "dungeon/prototypes/PrototypeDungeonRoomCellData.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"

class PrototypePlacedObjectData;

// What the letters in the rooms of a floor mean, so that each room tells only what is its own:
//     type: RoomLetters
//     enemies: {w: 5b1f..., k: 7b2e...}
//     objects: {t: {placeableContents: Props/Tables}}
//     cells: {"~": {state: FLOOR, appearance: {OverrideFloorType: Ice}}}
//
// The capital of an enemy's letter is the same enemy in the wave that comes when the first one is dead.
class RoomLetters : public Asset {
public:
    Dictionary<std::string, std::string> enemies;  // their EnemyGuid
    Dictionary<std::string, Ref<PrototypePlacedObjectData>> objects;
    Dictionary<std::string, PrototypeDungeonRoomCellData> cells;  // ground that isn't plain floor

    // Null for a letter that means nothing.
    Ref<PrototypePlacedObjectData> Find(const std::string& letter) const;
};
