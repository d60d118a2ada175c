#pragma once
#include "core/IntVector2.h"
#include "dungeon/flow/RuntimeInjectionFlags.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "dungeon/prototypes/PrototypeDungeonRoomCellData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/prototypes/PrototypeRoomExitData.h"
#include "dungeon/prototypes/PrototypeRoomPitEntry.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "engine/core/Asset.h"
#include "run/DungeonFloorMusicControllerDungeonMusicState.h"

struct PrototypeRectangularFeature {
    IntVector2 basePosition;
    IntVector2 dimensions;

    static PrototypeRectangularFeature CreateMirror(const PrototypeRectangularFeature& source,
                                                    IntVector2 roomDimensions);
};

class PrototypeEventTriggerArea;
class PrototypePlacedObjectData;
class PrototypeRoomObjectLayer;
class SerializedPath;
class SharedInjectionData;

// A room as its author made it. Floors are put together from these; all rooms that are placed from one share it.
// Cell (0, 0) is the lower left one; x grows to the east and y to the north. DrawnRoom is how authors, and tests, make
// one.
//
// Each section has its own source file, such as PrototypeDungeonRoom_Cells.cpp.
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

    // All cells, by rows from the lower left one. A room whose cells don't fit its size gets new ones, all floor, when
    // somebody asks for one of them.
    std::vector<PrototypeDungeonRoomCellData>& FullCellData() { return m_cellData; }
    void InitializeArray(int w, int h);
    bool IsValidCellDataPosition(int ix, int iy) const;
    // Null outside the room.
    PrototypeDungeonRoomCellData* GetCellDataAtPoint(int ix, int iy) { return ForceGetCellDataAtPoint(ix, iy); }
    PrototypeDungeonRoomCellData* ForceGetCellDataAtPoint(int ix, int iy);

    // The neighbours are those to the north, east, south and west. The cell may also be one of the ring around the
    // room.
    bool HasFloorNeighbor(int ix, int iy);
    bool BoundaryHasFloorNeighbor(int ix, int iy) const;
    bool HasBreakableNeighbor(int ix, int iy);
    bool HasNonWallNeighbor(int ix, int iy);
    bool HasNonWallNeighborWithDiagonals(int ix, int iy);
    // SOUTHWEST when there is none.
    DungeonDataDirection GetFloorDirection(int ix, int iy) const;

    // The cells that the room takes up with its walls. Null, and reported, when they weren't worked out before.
    const std::vector<IntVector2>* GetCellRepresentationIncFacewalls() const;
    // Works them out. Seeds Random.
    void UpdatePrecalculatedData();
    // The same without disturbing Random.
    void UpdatePrecalculatedDataInSilence();
    std::vector<IntVector2> GetCellRepresentation(IntVector2 worldBasePosition);

    bool ContainsPit() const;
    PrototypeRoomPitEntry* GetPitEntryFromPosition(IntVector2 position);
    const PrototypeRoomPitEntry* GetPitEntryFromPosition(IntVector2 position) const;
    // After cells became pits or were filled: all groups anew, or only those that change. What changes gets a flat
    // border.
    void RedefineAllPitEntries();
    void HandlePitCellsAddition(std::span<const IntVector2> cells);
    void HandlePitCellsRemoval(std::span<const IntVector2> cells);

    PrototypeRoomExit* GetExitDataAtPoint(int ix, int iy) { return exitData.ExitAt(ix, iy); }
    // exitType is the one way in which the exit is to serve.
    std::vector<PrototypeRoomExit*> GetExitsMatchingDirection(DungeonDataDirection dir,
                                                              PrototypeRoomExitExitType exitType) const;
    using ExitPair = std::pair<PrototypeRoomExit*, PrototypeRoomExit*>;
    std::vector<ExitPair> GetExitPairsMatchingDirections(DungeonDataDirection dir1, DungeonDataDirection dir2) const;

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
    int MinDifficultyRating() const;
    int MaxDifficultyRating() const;
    bool DoesUnsealOnClear() const { return RoomEventDefinition::DoesUnsealOnClear(roomEvents); }

    // Whether an object covers a cell of the region or a cell lies outside the room; in the last form also whether a
    // cell isn't floor or, unless includeTopwalls, has a wall below it.
    bool CheckRegionOccupied(int xPos, int yPos, int w, int h);
    bool CheckRegionOccupied(int xPos, int yPos, int w, int h, int objectLayerIndex);
    bool CheckRegionOccupiedExcludeWallsAndPits(int xPos, int yPos, int w, int h, bool includeTopwalls);
    // The cells know which objects cover them; whoever moves objects has that worked out again.
    void ClearAllObjectData();
    void ClearAndRebuildObjectCellData();
    void RebuildObjectCellData();

    PrototypeEventTriggerArea* AddEventTriggerArea(std::span<const IntVector2> cells);
    std::vector<PrototypeEventTriggerArea*> GetEventTriggerAreasAtPosition(IntVector2 position) const;
    // Objects keep their links to the others.
    void RemoveEventTriggerArea(PrototypeEventTriggerArea* area);
    // Objects that followed the path stay where they are.
    void RemovePathAt(int id);

    // --- Changes of the whole room: exits, objects and cells stay together ---

    void TranslateAndResize(int newWidth, int newHeight, int xTrans, int yTrans);
    // Objects that stand there stay.
    void DeleteRow(int yRow);
    void DeleteColumn(int xCol);
    // Makes the cell beside the room, or at its edge, an exit, or ends that. False when there was none to end.
    bool ProcessExitPosition(int ix, int iy) { return exitData.ProcessExitPosition(ix, iy, this); }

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
    bool allowsPedestalMimics = true;  // for what its boss leaves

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

    // Turned over from left to right.
    static Ref<PrototypeDungeonRoom> MirrorRoom(PrototypeDungeonRoom* sourceRoom);
    // Only plain rooms without paths, in which nothing faces one way.
    static bool IsValidMirrorTarget(const PrototypeDungeonRoom* target);
    static bool CanPlacedObjectBeMirrored(const PrototypePlacedObjectData* data);
    static bool ObjectCanBeMirrored(GameObject* g);
    static IntVector2 MirrorPosition(Vector2 position, const PrototypeDungeonRoom* room);

    // --- How the cells are stored: the type of each, and those that have more to them by their place in the grid ---

    std::vector<CellType> m_serializedCellType;
    std::vector<int> m_serializedCellDataIndices;
    std::vector<PrototypeDungeonRoomCellData> m_serializedCellDataData;
    std::vector<PrototypeDungeonRoomCellData> m_OLDcellData;  // all cells, as older rooms have them
    std::vector<IntVector2> m_cachedRepresentationIncFacewalls;

    void StoreCells();
    void WhenLoaded() override;

private:
    void EnsureCells();
    void FindFootprint();
    const PrototypeDungeonRoomCellData* FindCell(int ix, int iy) const;
    bool HasNeighbor(int ix, int iy, std::span<const IntVector2> steps,
                     const std::function<bool(const PrototypeDungeonRoomCellData&)>& isSo);
    void RecalculateCellDataArray(int newWidth, int newHeight, int xTrans, int yTrans);
    void MarkObject(std::span<const Ref<PrototypePlacedObjectData>> objects, const PrototypePlacedObjectData* object,
                    int layer);
    void TranslateAllObjectBasePositions(int deltaX, int deltaY, int startX, int endX, int startY, int endY);
    void ForEachObject(const std::function<void(PrototypePlacedObjectData&)>& action);

    std::vector<PrototypeDungeonRoomCellData> m_cellData;
};
