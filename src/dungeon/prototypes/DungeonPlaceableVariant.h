#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

// That a floor's rooms look a certain way, or don't.
struct DungeonPlaceableRoomMaterialRequirement {
    GlobalDungeonDataValidTilesets TargetTileset = GlobalDungeonDataValidTilesets::CASTLEVREL;
    int RoomMaterial = 0;
    bool RequireMaterial = true;
};

// One of the things that a placeable may turn out to be: an object, an enemy, or a pickup.
class DungeonPlaceableVariant : public Object {
public:
    float percentChance = 0.1f;  // its weight among the others
    Vector2 unitOffset;
    Ref<GameObject> nonDatabasePlaceable;
    std::string enemyPlaceableGuid;
    int pickupObjectPlaceableId = -1;
    bool forceBlackPhantom = false;
    bool addDebrisObject = false;
    std::vector<DungeonPrerequisite> prerequisites;
    std::vector<DungeonPlaceableRoomMaterialRequirement> materialRequirements;

    float percentChanceMultiplier = 1;

    float GetPercentChance() const { return percentChance; }
    GameObject* GetOrLoadPlaceableObject() const;
    PlaceableDifficulty difficulty() const;
};
