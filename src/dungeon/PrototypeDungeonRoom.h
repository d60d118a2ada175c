#pragma once
#include "core/IntVector2.h"
#include "dungeon/DungeonPrerequisite.h"
#include "dungeon/PrototypeDungeonRoomCellData.h"
#include "dungeon/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/PrototypeRectangularFeature.h"
#include "dungeon/PrototypeRoomExitData.h"
#include "dungeon/PrototypeRoomPitEntry.h"
#include "dungeon/RoomEventDefinition.h"
#include "dungeon/RuntimeInjectionFlags.h"
#include "engine/core/Asset.h"
#include "run/DungeonFloorMusicControllerDungeonMusicState.h"

class PrototypeEventTriggerArea;
class PrototypePlacedObjectData;
class PrototypeRoomObjectLayer;
class SerializedPath;
class SharedInjectionData;

// A room as its author made it. Floors are put together from these; all rooms that are placed from one share it.
// Cell (0, 0) is the lower left one; x grows to the east and y to the north.
class PrototypeDungeonRoom : public Asset {
public:
    using RoomBossSubCategory = PrototypeDungeonRoomRoomBossSubCategory;
    using RoomCategory = PrototypeDungeonRoomRoomCategory;
    using RoomNormalSubCategory = PrototypeDungeonRoomRoomNormalSubCategory;
    using RoomSecretSubCategory = PrototypeDungeonRoomRoomSecretSubCategory;
    using RoomSpecialSubCategory = PrototypeDungeonRoomRoomSpecialSubCategory;

    int RoomId = -1;
    std::string QAID;
    std::string GUID;  // by which the player's encounters with the room are counted

    // The sub-category that goes with the category counts.
    RoomCategory category = RoomCategory::NORMAL;
    RoomNormalSubCategory subCategoryNormal = RoomNormalSubCategory::COMBAT;
    RoomBossSubCategory subCategoryBoss = RoomBossSubCategory::FLOOR_BOSS;
    RoomSpecialSubCategory subCategorySpecial = RoomSpecialSubCategory::STANDARD_SHOP;
    RoomSecretSubCategory subCategorySecret = RoomSecretSubCategory::UNSPECIFIED_SECRET;

    // --- When a floor may have the room ---

    std::vector<DungeonPrerequisite> prerequisites;
    int RequiredCurseLevel = -1;  // of all players together; below 1 for none
    bool InvalidInCoop = false;
    bool ForceAllowDuplicates = false;
    std::vector<Ref<PrototypeDungeonRoom>> excludedOtherRooms;
    Ref<SharedInjectionData> requiredInjectionData;  // rooms that must come with it
    RuntimeInjectionFlags injectionFlags;

    bool CheckPrerequisites() const;

    // --- Cells and exits ---

    int m_width = 5;
    int m_height = 5;
    PrototypeRoomExitData exitData;
    std::vector<PrototypeRoomPitEntry> pits;
    std::vector<PrototypeRectangularFeature> rectangularFeatures;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    // Cells that are gained become walls.
    void SetWidth(int width);
    void SetHeight(int height);

    // Null outside the room.
    PrototypeDungeonRoomCellData* ForceGetCellDataAtPoint(int ix, int iy);
    bool HasNonWallNeighborWithDiagonals(int ix, int iy);
    bool ContainsPit() const;
    const PrototypeRoomPitEntry* GetPitEntryFromPosition(IntVector2 position) const;
    // After cells became pits or were filled.
    void RedefineAllPitEntries();
    // The cells that the room takes up with its walls. Null, and reported, when they weren't worked out before.
    const std::vector<IntVector2>* GetCellRepresentationIncFacewalls() const;
    // exitType is the one way in which the exit is to serve.
    std::vector<PrototypeRoomExit*> GetExitsMatchingDirection(DungeonDataDirection dir,
                                                              PrototypeRoomExitExitType exitType) const;

    // --- Objects, paths and events ---

    std::vector<Ref<PrototypePlacedObjectData>> placedObjects;
    std::vector<Vector2> placedObjectPositions;  // the cell of each
    std::vector<Ref<PrototypeRoomObjectLayer>> additionalObjectLayers;
    // Those that came into the room that was placed last; not set before the first.
    std::optional<std::vector<Ref<PrototypeRoomObjectLayer>>> runtimeAdditionalObjectLayers;
    std::vector<Ref<PrototypeEventTriggerArea>> eventTriggerAreas;
    std::vector<RoomEventDefinition> roomEvents;
    std::vector<Ref<SerializedPath>> paths;
    IntVector2 rewardChestSpawnPosition = IntVector2::NegOne();  // (-1, -1) for none
    Ref<GameObject> associatedMinimapIcon;
    Ref<GameObject> doorTopDecorable;  // stands above the doors that lead here

    // Without the additional layers.
    bool ContainsEnemies() const;
    // Whether an object covers a cell of the region or a cell lies outside the room; in the second form also whether a
    // cell isn't floor or, unless includeTopwalls, has a wall below it.
    bool CheckRegionOccupied(int xPos, int yPos, int w, int h);
    bool CheckRegionOccupiedExcludeWallsAndPits(int xPos, int yPos, int w, int h, bool includeTopwalls);
    PrototypeEventTriggerArea* AddEventTriggerArea(std::span<const IntVector2> cells);
    // Objects that followed the path stay where they are.
    void RemovePathAt(int id);

    // --- Looks and sound ---

    int overrideRoomVisualType = -1;  // among the floor's materials; -1 for a chosen one
    bool overrideRoomVisualTypeForSecretRooms = false;
    GlobalDungeonDataValidTilesets overriddenTilesets{};  // on which the cells' own floor tiles count
    bool usesProceduralLighting = true;
    bool usesCustomAmbientLight = false;
    Color customAmbientLight = Color(1, 1, 1, 1);

    bool usesProceduralDecoration = true;
    bool cullProceduralDecorationOnWeakPlatforms = false;
    bool allowFloorDecoration = true;
    bool allowWallDecoration = true;
    bool preventAddedDecoLayering = false;
    bool precludeAllTilemapDrawing = false;
    bool drawPrecludedCeilingTiles = false;
    bool preventFacewallAO = false;
    bool preventBorders = false;
    bool IsLostWoodsRoom = false;

    bool UseCustomMusicState = false;
    DungeonFloorMusicControllerDungeonMusicState OverrideMusicState =
        DungeonFloorMusicControllerDungeonMusicState::CALM;
    bool UseCustomMusic = false;
    std::string CustomMusicEvent;
    bool UseCustomMusicSwitch = false;
    std::string CustomMusicSwitch;

    // --- Mirrored rooms ---

    bool PreventMirroring = false;
    Ref<PrototypeDungeonRoom> MirrorSource;  // of which this one is the mirror image

    // False for objects that face one way.
    static bool ObjectCanBeMirrored(GameObject* g);

    // --- How the cells are stored: the type of each, and those that have more to them by their place in the grid ---

    std::vector<CellType> m_serializedCellType;
    std::vector<int> m_serializedCellDataIndices;
    std::vector<PrototypeDungeonRoomCellData> m_serializedCellDataData;
    std::vector<PrototypeDungeonRoomCellData> m_OLDcellData;  // all cells, as older rooms have them
    std::vector<IntVector2> m_cachedRepresentationIncFacewalls;

    void WhenLoaded() override;
};
