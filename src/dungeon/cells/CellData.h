#pragma once
#include "core/IntVector2.h"
#include "dungeon/cells/CellDamageDefinition.h"
#include "dungeon/cells/CellOcclusionData.h"
#include "dungeon/cells/CellType.h"
#include "dungeon/cells/CellVisualData.h"

class CellArea;
class DungeonData;
class DungeonDoorController;
class RoomHandler;
class SpeculativeRigidbody;
enum class PrototypeRoomPitEntryPitBorderType : int;

// One cell of a floor's grid: a square of one unit.
class CellData : public Object {
public:
    CellData(IntVector2 position, CellType type) : position(position), type(type), positionInTilemap(position) {}
    CellData(int x, int y, CellType type) : CellData(IntVector2(x, y), type) {}

    IntVector2 position;
    CellType type;
    DiagonalWallType diagonalWallType = DiagonalWallType::NONE;
    IntVector2 positionInTilemap;
    bool breakable = false;                            // a wall that can be broken open
    bool fallingPrevented = false;                     // a pit that nothing falls into
    std::vector<Ref<SpeculativeRigidbody>> platforms;  // those that are over the cell now
    bool containsTrap = false;
    bool forceAllowGoop = false;
    bool forceDisallowGoop = false;
    bool isWallMimicHideout = false;
    bool doesDamage = false;
    CellDamageDefinition damageDefinition;

    // Of cells in the passage between two rooms.
    bool isExitCell = false;
    DungeonDataDirection exitDirection{};
    bool isDoorFrameCell = false;
    bool isExitNonOccluder = false;  // stays lit whatever the rooms say
    Ref<DungeonDoorController> exitDoor;
    Ref<RoomHandler> connectedRoom1;
    Ref<RoomHandler> connectedRoom2;

    bool isSecretRoomCell = false;
    Ref<RoomHandler> nearestRoom;
    float distanceFromNearestRoom = std::numeric_limits<float>::max();
    CellVisualData cellVisualData;
    bool isOccupied = false;           // an object fills the cell
    bool isOccludedByTopWall = false;  // the top of the wall below covers it
    CellOcclusionData occlusionData;
    Ref<CellArea> parentArea;
    Ref<RoomHandler> parentRoom;
    Ref<RoomHandler> targetPitfallRoom;  // where a fall from here ends
    bool hasBeenGenerated = false;
    bool isRoomInternal = true;    // inside the outline of the rooms
    bool isGridConnected = false;  // can be reached from the entrance
    float lastSplashTime = -1;
    bool IsFireplaceCell = false;
    bool PreventRewardSpawn = false;
    bool IsTrapZone = false;  // on the way of a moving trap, or in a trap's line of fire
    bool IsPlayerInaccessible = false;
    bool cachedCanContainTeleporter = false;

    Event<void(CellData*)> OnCellGooped;

    bool IsPassable() const { return !isOccupied && type == CellType::FLOOR; }
    // From 0 to 1, without 1; always the same at the same position.
    float UniqueHash() const;
    PrototypeRoomPitEntryPitBorderType GetPitBorderType(const DungeonData* d) const;

    // Shapes of walls; remembered once the floor is complete.
    bool isNextToWall() const;
    bool IsLowerFaceWall() const;
    bool IsUpperFacewall() const;
    bool IsAnyFaceWall() const;
    bool IsTopWall() const;
    bool IsSideWallAdjacent() const;

    // Neighbours are all eight, or only those to the north, east, south and west.
    bool HasWallNeighbor(bool includeDiagonals, bool includeTopwalls) const;
    bool HasNonTopWallWallNeighbor() const;
    bool HasFloorNeighbor(const DungeonData* d, bool includeTopwalls, bool includeDiagonals) const;
    bool HasPitNeighbor(const DungeonData* d) const;
    bool SurroundedByPits(bool includeDiagonals) const;
    bool HasPhantomCarpetNeighbor(bool includeDiagonals) const;
    bool HasPassableNeighbor(const DungeonData* d) const;
    bool HasTypeNeighbor(const DungeonData* d, CellType t) const;
    bool HasFaceWallNeighbor(const DungeonData* d) const;
    bool HasMossyNeighbor(const DungeonData* d) const;
    bool HasPatternNeighbor(const DungeonData* d) const;
    CellData* GetExitNeighbor() const;

private:
    bool Remember(std::optional<bool>& answer, bool (DungeonData::*question)(int x, int y) const) const;

    mutable std::optional<bool> m_isNextToWall;
    mutable std::optional<bool> m_upperFacewallness;
    mutable std::optional<bool> m_lowerFacewallness;
    mutable std::optional<bool> m_cachedFacewallness;
};
