/*
 * Lists by name what CLASS, RECORD and WORLD_STATIC get to know of a floor, and answers for the
 * sprite outlines whether they are off. The answer comes from debugSettings, which is a field in
 * the floor's list and has a RECORD of its own below. What comes about in play, such as data or
 * HasGivenMasteryToken, is not in the list.
 */
#include "dungeon/Dungeon.h"

#include "engine/scene/WorldStatic.h"
#include "items/PickupObject.h"
#include "items/loot/FloorRewardData.h"
#include "render/SpriteOutlineManager.h"
#include "run/GameManager.h"

CLASS(Dungeon, Component, contentSource, DungeonSeed, DungeonShortName, DungeonFloorName, DungeonFloorLevelTextOverride,
      LevelOverrideType, debugSettings, PatternSettings, ForceRegenerationOfCharacters, ActuallyGenerateTilemap,
      decoSettings, tileIndices, roomMaterialDefinitions, dungeonWingDefinitions, pathGridDefinitions, dungeonDustups,
      damageTypeEffectMatrix, stampData, UsesCustomFloorIdea, FloorIdea, doorObjects, lockedDoorObjects,
      oneWayDoorObjects, oneWayDoorPressurePlate, phantomBlockerDoorObjects, alternateDoorObjectsZivirovi,
      UsesWallWarpWingDoors, WarpWingDoorPrefab, baseChestContents, SecretRoomSimpleTriggersFacewall,
      SecretRoomSimpleTriggersSidewall, SecretRoomComplexTriggers, SecretRoomDoorSparkVFX, SecretRoomHorizontalPoofVFX,
      SecretRoomVerticalPoofVFX, RatTrapdoor, NormalRatGUID, sharedSettingsPrefab, UsesOverrideTertiaryBossSets,
      OverrideTertiaryRewardSets, defaultPlayerPrefab, StripPlayerOnArrival, SuppressEmergencyCrates, SetTutorialFlag,
      PreventPlayerLightInDarkTerrifyingRooms, PlayerIsLight, PlayerLightColor, PlayerLightIntensity, PlayerLightRadius,
      PrefabsToAutoSpawn, IsGlitchDungeon, OverrideAmbientLight, OverrideAmbientColor, musicEventName);
WORLD_STATIC(Dungeon::IsGenerating);
WORLD_STATIC(Dungeon::ShouldAttemptToLoadFromMidgameSave);
ANSWER(SpriteOutlineManager::AreOff, [] {
    // Without a GameManager or a floor the answer is false. The floor is looked up whenever the
    // lambda runs, so none is kept beyond its life.
    const Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    return floor && floor->debugSettings.DISABLE_OUTLINES;
});

// Defined here because the header only declares TertiaryBossRewardSet, and a vector of it can't be
// destroyed without the full type.
Dungeon::Dungeon() = default;
Dungeon::~Dungeon() = default;

RECORD(DebugDungeonSettings, RAPID_DEBUG_DUNGEON_ITERATION, RAPID_DEBUG_DUNGEON_COUNT, DISABLE_SECRET_ROOM_COVERS,
       DISABLE_OUTLINES, WALLS_ARE_PITS);

RECORD(DungeonWingDefinition, includedMaterialIndices, weight, canBeCriticalPath, canBeNoncriticalPath);
