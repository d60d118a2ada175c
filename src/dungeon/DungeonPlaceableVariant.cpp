/*
 * Declares, by name, the fields that the CLASS and RECORD macros take in for a placeable variant
 * and its room material requirement.
 */
#include "dungeon/DungeonPlaceableVariant.h"

RECORD(DungeonPlaceableRoomMaterialRequirement, TargetTileset, RoomMaterial, RequireMaterial);
CLASS(DungeonPlaceableVariant, Object, percentChance, unitOffset, nonDatabasePlaceable, enemyPlaceableGuid,
      pickupObjectPlaceableId, forceBlackPhantom, addDebrisObject, prerequisites, materialRequirements);

GameObject* DungeonPlaceableVariant::GetOrLoadPlaceableObject() const { return NotBuiltYet(); }
PlaceableDifficulty DungeonPlaceableVariant::difficulty() const { return NotBuiltYet(); }
