#pragma once
#include "ai/CellValidator.h"
#include "dungeon/CellType.h"
#include "engine/Core.h"

class DungeonData;
class OccupiedCells;
class Path;
class RoomHandler;

// What a step costs beyond its cell, after the step before it.
using ExtraWeightingFunction = std::function<int(IntVector2 prevStep, IntVector2 thisStep)>;

// Finds ways through the cells of the floor. A creature's clearance is its size in cells; it stands on the cell at its
// lower left.
class Pathfinder : public Component {
public:
    static inline int MaxSteps = 40;  // the longest path
    static Pathfinder* Instance() { return s_instance; }
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void ClearPerLevelData();

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override;

    void Initialize(DungeonData* dungeonData);
    // For cells that were added or changed.
    void InitializeRegion(DungeonData* dungeonData, IntVector2 basePosition, IntVector2 dimensions);

    // True with a path, which may end short of the goal (Path::WillReachFinalGoal).
    bool GetPath(IntVector2 start, IntVector2 end, Ref<Path>& path, IntVector2 clearance = IntVector2::One(),
                 CellTypes passableCellTypes = CellTypes::FLOOR, const CellValidator& cellValidator = {},
                 const ExtraWeightingFunction& extraWeightingFunction = {}, bool canPassOccupied = false);
    void Smooth(Path* path, Vector2 startPos, Vector2 extents, CellTypes passableCellTypes, bool canPassOccupied,
                IntVector2 clearance);
    bool IsPassable(IntVector2 pos, IntVector2 clearance = IntVector2::One(),
                    CellTypes passableCellTypes = kAllCellTypes, bool canPassOccupied = false,
                    const CellValidator& cellValidator = {}) const;
    bool IsValidPathCell(IntVector2 pos) const;
    static bool CellValidator_NoTopWalls(IntVector2 cell);
    // The middle of a creature that stands on a cell.
    static Vector2 GetClearanceOffset(IntVector2 pos, IntVector2 clearance) {
        return pos.ToVector2() + clearance.ToVector2() * 0.5f;
    }

    void RegisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom);
    void DeregisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom);
    // After cells of the room became free or occupied.
    void FlagRoomAsDirty(RoomHandler* room);
    void TryRecalculateRoomClearances(RoomHandler* room);

    // Creatures announce the cells that they are about to cross, which others then avoid.
    void UpdateActorPath(std::span<const IntVector2> cells);
    void RemoveActorPath(std::span<const IntVector2> cells);

private:
    static inline Ref<Pathfinder> s_instance;
};
