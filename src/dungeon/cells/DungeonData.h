#pragma once
#include "dungeon/cells/CellData.h"
#include "engine/core/Dictionary.h"
#include "physics/SolidFloor.h"

class FireplaceController;
class MidGameSaveData;
class MinorBreakable;
class ParticleSystem;
class PickupObject;
class spkTileMap;
enum class GlobalDungeonDataValidTilesets : int;
struct TileIndices;
struct TilemapDecoSettings;

ENUM(DungeonDataLightGenerationStyle, STANDARD = 0, FORCE_COLOR = 1, RAT_HALLWAY = 2);

// The cells next to one cell, clockwise from the north; null where there is none.
struct CellNeighbors {
    std::array<CellData*, 8> cells{};
    int count = 0;

    CellData* operator[](int i) const { return cells[i]; }
    CellData* const* begin() const { return cells.data(); }
    CellData* const* end() const { return cells.data() + count; }
};

// The grid of cells of one floor, with its rooms and doors. x grows to the east and y to the north; a cell is one unit
// wide. Deep inside the walls there are no cells.
class DungeonData : public SolidFloor {
public:
    using Direction = DungeonDataDirection;
    using LightGenerationStyle = DungeonDataLightGenerationStyle;
    using Columns = std::vector<std::vector<Ref<CellData>>>;

    explicit DungeonData(Columns cells) : cellData(std::move(cells)) {}
    ~DungeonData() override;

    Columns cellData;  // cellData[x][y]; all columns are equally long
    std::vector<Ref<RoomHandler>> rooms;
    Dictionary<IntVector2, Ref<DungeonDoorController>> doors;
    Ref<RoomHandler> Entrance;
    Ref<RoomHandler> Exit;
    Ref<spkTileMap> tilemap;

    // The one that is played; null between floors.
    static DungeonData* Current();

    int Width() const { return static_cast<int>(cellData.size()); }
    int Height() const { return cellData.empty() ? 0 : static_cast<int>(cellData[0].size()); }
    bool CheckInBounds(int x, int y) const { return x >= 0 && y >= 0 && x < Width() && y < Height(); }
    bool CheckInBounds(IntVector2 cell) const { return CheckInBounds(cell.x, cell.y); }
    // At least that many cells away from the edge.
    bool CheckInBounds(IntVector2 cell, int distanceThresh) const;
    bool CheckInBoundsAndValid(int x, int y) const { return GetCellSafe(x, y) != nullptr; }
    bool CheckInBoundsAndValid(IntVector2 cell) const { return GetCellSafe(cell) != nullptr; }

    // Null outside the grid and where there is no cell.
    CellData* operator[](IntVector2 cell) const { return GetCellSafe(cell); }
    CellData* GetCellSafe(IntVector2 cell) const { return GetCellSafe(cell.x, cell.y); }
    CellData* GetCellSafe(int x, int y) const { return CheckInBounds(x, y) ? cellData[x][y].Get() : nullptr; }
    // WALL outside the grid and where there is no cell.
    CellType GetCellTypeSafe(IntVector2 cell) const { return GetCellTypeSafe(cell.x, cell.y); }
    CellType GetCellTypeSafe(int x, int y) const;
    CellData* GetCellInDirection(const CellData* d, Direction dir) const;
    CellNeighbors GetCellNeighbors(const CellData* d, bool getDiagonals) const;

    // -1 stands for no direction.
    static Direction InvertDirection(Direction dir);
    static Direction GetInverseDirection(Direction dir);
    static Direction GetRandomCardinalDirection();
    // By the signs alone, so that only what lies exactly on an axis is cardinal.
    static Direction GetDirectionFromVector2(Vector2 v);
    static Direction GetDirectionFromInts(int x, int y);
    static Direction GetDirectionFromIntVector2(IntVector2 v) { return GetDirectionFromInts(v.x, v.y); }
    // Along the longer component; north or south when both are equal.
    static Direction GetCardinalFromVector2(Vector2 v);
    static IntVector2 GetIntVector2FromDirection(Direction dir);
    static float GetAngleFromDirection(Direction dir);

    // A wall shows two rows of its face towards the south; the cell north of it lies behind its top. Except for isWall,
    // all are false where a cell that they need is missing.
    bool isWall(int x, int y) const { return CheckInBounds(x, y) && GetCellTypeSafe(x, y) == CellType::WALL; }
    bool isWall(IntVector2 cell) const { return isWall(cell.x, cell.y); }
    bool isPit(int x, int y) const { return GetCellTypeSafe(x, y) == CellType::PIT; }
    bool isFaceWallLower(int x, int y) const { return IsWallCell(x, y) && IsOpenCell(x, y - 1); }
    bool isFaceWallHigher(int x, int y) const {
        return IsWallCell(x, y) && IsWallCell(x, y - 1) && IsOpenCell(x, y - 2);
    }
    bool isAnyFaceWall(int x, int y) const { return isFaceWallLower(x, y) || isFaceWallHigher(x, y); }
    bool isFaceWallLeft(int x, int y) const { return isAnyFaceWall(x - 1, y); }
    bool isFaceWallRight(int x, int y) const { return isAnyFaceWall(x + 1, y); }
    bool isTopWall(int x, int y) const { return IsOpenCell(x, y) && IsWallCell(x, y - 1); }
    bool isLeftTopWall(int x, int y) const { return isTopWall(x - 1, y); }
    bool isRightTopWall(int x, int y) const { return isTopWall(x + 1, y); }
    bool hasTopWall(int x, int y) const { return IsWallCell(x, y) && IsOpenCell(x, y + 1); }
    bool leftHasTopWall(int x, int y) const { return hasTopWall(x - 1, y); }
    bool rightHasTopWall(int x, int y) const { return hasTopWall(x + 1, y); }
    bool isTopDiagonalWall(int x, int y) const;
    bool isShadowFloor(int x, int y) const { return GetCellTypeSafe(x, y) == CellType::FLOOR && IsWallCell(x, y + 1); }
    bool isWallUp(int x, int y) const { return IsWallCell(x, y + 1); }
    bool isWallRight(int x, int y) const { return IsWallCell(x + 1, y); }
    bool isWallLeft(int x, int y) const { return IsWallCell(x - 1, y); }
    bool isWallUpRight(int x, int y) const { return IsWallCell(x + 1, y + 1); }
    bool isWallUpLeft(int x, int y) const { return IsWallCell(x - 1, y + 1); }
    bool isWallDownRight(int x, int y) const { return IsWallCell(x + 1, y - 1); }
    bool isWallDownLeft(int x, int y) const { return IsWallCell(x - 1, y - 1); }
    // Walls that end to the east, and to the west.
    bool isLeftSideWall(int x, int y) const { return isWall(x, y) && !isWall(x + 1, y); }
    bool isRightSideWall(int x, int y) const { return isWall(x, y) && !isWall(x - 1, y); }
    bool isSingleCellWall(int x, int y) const {
        return IsWallCell(x, y) && IsOpenCell(x, y - 1) && IsOpenCell(x, y + 1);
    }
    bool isDeadEnd(int x, int y) const;
    // Bare floor on which something may be put.
    bool isPlainEmptyCell(int x, int y) const;

    // The room that the cell belongs to, else the nearest one; null only when the floor has no rooms.
    RoomHandler* GetAbsoluteRoomFromPosition(IntVector2 pos) const;
    // The room that the cell belongs to, if any.
    RoomHandler* GetRoomFromPosition(IntVector2 pos) const;
    CellVisualDataCellFloorType GetFloorTypeFromPosition(IntVector2 pos) const;
    int GetRoomVisualTypeAtPosition(Vector2 position) const;
    int GetRoomVisualTypeAtPosition(IntVector2 position) const;
    int GetRoomVisualTypeAtPosition(int x, int y) const;
    // The cells that the line between the middles of two cells passes through, in no particular order.
    std::vector<CellData*> GetLinearCells(IntVector2 p1, IntVector2 p2) const;
    bool CheckLineForCellType(IntVector2 p1, IntVector2 p2, CellType t) const;
    void GetObjectOcclusionAndObstruction(Vector2 source, Vector2 listener, float& occlusion, float& obstruction) const;

    IntVector2 SizeInCells() const override;
    Ref<PhysicsEngineTile> BuildTile(IntVector2 place, const SolidTileMap& tileMap) const override;
    bool IsCoveredFromAbove(IntVector2 place) const override;
    void FlagOccupied(IntVector2 cell) override;

    void RegisterDoor(IntVector2 position, DungeonDoorController* door, IntVector2 subsidiaryDoorPosition);
    void FakeRegisterDoorFeet(IntVector2 position, bool northSouth);
    bool HasDoorAtPosition(IntVector2 position) const { return doors.Contains(position); }
    DungeonDoorController* GetDoorAtPosition(IntVector2 position) const;
    void DestroyDoorAtPosition(IntVector2 position);

    void SolidifyLavaInRadius(Vector2 position, float radius);
    void SolidifyLavaInCell(IntVector2 cell);
    // Press and release the animated floor tiles of a cell.
    void TriggerFloorAnimationsInCell(IntVector2 cell);
    void UntriggerFloorAnimationsInCell(IntVector2 cell);
    void InitializeSizzleSystem();
    void SpawnWorldParticle(ParticleSystem* system, Vector3 worldPos);

    // The steps that finish a generated floor.
    void InitializeCoreData(std::vector<Ref<RoomHandler>> newRooms) { rooms = std::move(newRooms); }
    Routine Apply(TileIndices indices, TilemapDecoSettings decoSettings, Ref<spkTileMap> tilemapRef);
    Routine ApplyMiniMapState(Ref<MidGameSaveData> midgameSave);
    void PreprocessDungeonWings();
    void HandleTrapAreas();
    void PostProcessFeatures();
    void HandleFloorSpecificCustomization();
    void AddProceduralTeleporters();
    void GenerateInterestingVisuals(const TilemapDecoSettings& dungeonDecoSettings);
    void ComputeRoomDistanceData();
    void FloodFillDungeonExterior();
    void FloodFillDungeonInterior();
    void CheckIntegrity();
    void ExciseElbows();
    void PostGenerationCleanup();

    Routine GenerateLights(TilemapDecoSettings decoSettings);
    void GenerateLightsForRoom(const TilemapDecoSettings& decoSettings, RoomHandler* rh, Transform* lightParent,
                               LightGenerationStyle style);
    void PostprocessLightPositions(std::vector<IntVector2>& positions, RoomHandler* room);
    static bool CheckCellNeedsAdditionalLight(std::vector<IntVector2>& positions, RoomHandler* room,
                                              CellData* currentCell);
    void ReplicateLighting(CellData* sourceCell, CellData* targetCell);

    // Hides each object in an enemy, which drops it when it dies.
    void DistributeComplexSecretPuzzleItems(const std::vector<Ref<PickupObject>>& requiredObjects,
                                            RoomHandler* puzzleRoom, bool preferSignatureEnemies,
                                            float preferBossesChance);

private:
    // By columns, each from the south.
    void ForEachCell(const std::function<void(CellData&)>& action) const;
    void ResumeSavedRooms(GlobalDungeonDataValidTilesets tileset);
    void PlaceShortcutMerchant();
    std::vector<MinorBreakable*> ChooseBarrelsToReplace(const FireplaceController& fireplace) const;
    void PlaceWaterDrums(const FireplaceController& fireplace, bool isHost);
    void RemoveFromRooms(IntVector2 cell);
    bool IsElbow(const CellData& cell) const;
    bool IsInWarpWingExit(IntVector2 cell) const;

    bool IsWallCell(int x, int y) const;
    bool IsOpenCell(int x, int y) const;

    Ref<ParticleSystem> m_sizzleSystem;
};
