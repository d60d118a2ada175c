#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "engine/core/Dictionary.h"

class CellArea;
class PrototypeDungeonRoom;
class PrototypeRoomExit;
class RoomHandler;
class RuntimeRoomExitData;
struct IntRect;

// A canvas without borders on which rooms, and the corridors of their exits, are put before the floor has cells.
//
// Rooms can be moved with HandleOffsetRooms(), but the occupied cells stay in the canvas's own frame until it is merged
// into another one. Two exits meet when the far ends of their corridors are the same cell.
//
// Rooms refer to each other, so they would never end by themselves: they do so with their canvas, unless another one or
// a floor has taken them over.
class VavovaveLayoutManager : public Object {
public:
    using Cells = HashSet<IntVector2>;

    VavovaveLayoutManager();
    ~VavovaveLayoutManager() override;

    const std::vector<Ref<RoomHandler>>& Rooms() const { return m_allRooms; }
    const Cells& OccupiedCells() const { return m_occupiedCells; }
    void SetRooms(std::vector<Ref<RoomHandler>> rooms) { m_allRooms = std::move(rooms); }
    std::vector<Ref<RoomHandler>> TakeRooms() { return std::exchange(m_allRooms, {}); }

    // --- Putting things down, or taking them away again with unstamp ---

    // What other things have in common with a room's cells goes with it.
    void StampCellAreaToLayout(RoomHandler* room, bool unstamp = false);
    void StampComplexExitToLayout(const RuntimeRoomExitData* exit, const CellArea* area, bool unstamp = false);
    // Only in the way of hallways, until ClearTemporary().
    void StampComplexExitTemporary(const RuntimeRoomExitData* exit, const CellArea* area);
    void ClearTemporary() { m_temporaryPathfindingWalls.Clear(); }

    void HandleOffsetRooms(IntVector2 offset);
    // Takes over the rooms and the cells, as far as those were moved.
    void MergeLayout(VavovaveLayoutManager* other);

    // --- Size ---

    // Of the occupied cells; without any, the largest and the smallest numbers.
    IntVector2 GetMinimumCellPosition() const;
    IntVector2 GetMaximumCellPosition() const;
    IntVector2 Dimensions() const { return GetMaximumCellPosition() - GetMinimumCellPosition(); }
    // How far the cells reach to the lower left and to the upper right of (0, 0).
    IntVector2 NegativeDimensions() const;
    IntVector2 PositiveDimensions() const;
    // With the whole rectangles of all rooms.
    IntVector2 GetSafelyBoundedMinimumCellPosition() const;
    IntVector2 GetSafelyBoundedMaximumCellPosition() const;

    // --- Whether there is room for something ---

    bool CanPlaceRawCellPositions(std::span<const IntVector2> positions) const;  // with the walls around them
    bool CanPlaceRectangle(const IntRect& rectangle) const;                      // with a border of one cell

    bool CanPlaceExit(const RuntimeRoomExitData* exit, IntVector2 base) const;  // of a room that is there

    // For a new room whose exit is to meet that of a room on this canvas. Both corridors are lengthened until the room
    // fits, and stay as they are then. The second form wants more room around them.
    bool CanPlaceRoomAtAttachPointByExit(const PrototypeDungeonRoom* newRoom, RuntimeRoomExitData* newExit,
                                         IntVector2 previousBase, RuntimeRoomExitData* previousExit) const;
    bool CanPlaceRoomAtAttachPointByExit2(const PrototypeDungeonRoom* newRoom, RuntimeRoomExitData* newExit,
                                          IntVector2 previousBase, RuntimeRoomExitData* previousExit) const;

    // With the exit as it is, where its corridor ends at the attach point.
    bool CanPlaceRoomAtAttachPointByExit(const PrototypeDungeonRoom* newRoom, PrototypeRoomExit* exit,
                                         IntVector2 attachPoint) const;

    // The same for a whole canvas. The room of each exit has its base in the frame of its own canvas.
    Routine CanPlaceLayoutAtPoint(Ref<VavovaveLayoutManager> layout, Ref<RuntimeRoomExitData> staticExit,
                                  Ref<RuntimeRoomExitData> newExit, IntVector2 staticBase, IntVector2 newBase);
    bool CanPlaceLayoutAtPointSuccess = false;

    // By how much to move a canvas that may also lie apart, as near as possible to where the exits would meet; nothing
    // when there is no room within 5000 steps.
    std::optional<IntVector2> FindNearestValidLocationForLayout2(const VavovaveLayoutManager* layout,
                                                                 const RuntimeRoomExitData* staticExit,
                                                                 const RuntimeRoomExitData* newExit,
                                                                 IntVector2 staticBase, IntVector2 newBase) const;
    // Rectangles that cover all occupied cells and no others, the largest first.
    std::vector<IntRect> ComputeRectangleDecomposition() const;

    // Where the base of a new room or canvas has to be for two exits to meet.
    static IntVector2 BaseToMeet(const RuntimeRoomExitData* newExit, IntVector2 previousBase,
                                 const RuntimeRoomExitData* previousExit);

    // --- Hallways around everything that is there ---

    // From the end back to the start; empty when there is no way. The first step goes along startDirection.
    std::vector<IntVector2> PathfindHallwayCompact(IntVector2 start, IntVector2 startDirection, IntVector2 end) const;
    std::vector<IntVector2> PathfindHallway(IntVector2 start, IntVector2 end) const {
        return PathfindHallwayCompact(start, IntVector2::Zero(), end);
    }

private:
    void Stamp(IntVector2 cell, bool unstamp);

    // Without the cells at the high corner.
    struct Box {
        IntVector2 low, high;
        Box operator+(IntVector2 offset) const { return {low + offset, high + offset}; }
    };
    static Box GetExitRectCells(const RuntimeRoomExitData* exit, IntVector2 base);
    bool IsFree(const Box& box) const;
    bool IsFree(std::span<const IntVector2> cells, IntVector2 offset) const;

    bool CheckExitsAgainstDisparateLayouts(const VavovaveLayoutManager* other, const Box& staticExit,
                                           const Box& newExit, IntVector2 translation) const;
    // For a room that isn't there yet.
    bool CheckExitClearForPlacement(const RuntimeRoomExitData* exit, IntVector2 base) const;
    template <class AreExitsClear>
    bool FitsAtSomeLength(const PrototypeDungeonRoom* newRoom, RuntimeRoomExitData* newExit, IntVector2 previousBase,
                          RuntimeRoomExitData* previousExit, const AreExitsClear& areExitsClear) const;

    static inline std::vector<Cells> PooledResizedHashsets;

    std::vector<Ref<RoomHandler>> m_allRooms;
    Cells m_occupiedCells;
    Cells m_temporaryPathfindingWalls;
    IntVector2 m_currentOffset;  // by which the rooms were moved
};
