#pragma once
#include "ai/CellValidator.h"
#include "core/BinaryHeap.h"
#include "dungeon/cells/CellType.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class CellData;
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
    // What is known of a cell. The middle part belongs to the search with the number Pass.
    struct PathNode {
        Ref<CellData> Cell;  // null deep inside the walls
        IntVector2 Position;
        int Pass = 0;
        int ParentId = -1;
        int Steps = 0;
        int CombinedWeight = 0;  // of all steps up to here
        int EstimatedRemainingDist = 0;
        int ActorPathCount = 0;   // creatures that are about to come through
        int SquareClearance = 0;  // the side of the largest free square of floor whose lower left cell this is

        CellType Type() const;
        bool IsOccupied() const;
        bool IsPassable(CellTypes passableCellTypes, bool canPassOccupied, const CellValidator& cellValidator) const;
    };
    struct PathNodeProxy {
        int NodeId;
        int EstimatedCost;
        bool operator<(const PathNodeProxy& other) const { return EstimatedCost < other.EstimatedCost; }
    };
    // What GetPath was asked, and what it has found so far.
    struct Search {
        IntVector2 goal;
        IntVector2 clearance;
        CellTypes passableCellTypes;
        const CellValidator& cellValidator;
        const ExtraWeightingFunction& extraWeightingFunction;
        bool canPassOccupied;
        int bestId = -1;  // where a path ends that can't reach the goal
        int bestScore = 0;
    };
    struct Walker;

    // Null outside the grid.
    const PathNode* NodeAt(IntVector2 pos) const;
    int IdOf(IntVector2 pos) const { return pos.x + pos.y * m_width; }
    void SetNodes(const DungeonData& grid, IntVector2 min, IntVector2 max);
    void RecalculateClearances(IntVector2 min, IntVector2 max);
    void RecalculateRoomClearances(RoomHandler* room);
    void ChangeActorPathCounts(std::span<const IntVector2> cells, int change);

    int GetWeight(const PathNode& node, IntVector2 clearance, CellTypes passableCellTypes) const;
    bool HasClearance(const PathNode& node, IntVector2 clearance, CellTypes passableCellTypes,
                      bool canPassOccupied) const;
    bool HasRectClearance(IntVector2 position, IntVector2 clearance, CellTypes passableCellTypes,
                          bool canPassOccupied) const;

    void Reach(int nodeId, int parentId, Search& search);
    void VisitNode(int nodeId, int parentId, Search& search);
    Ref<Path> RecreatePath(int destId, IntVector2 clearance) const;

    bool Walkable(Vector2 start, Vector2 end, const Walker& walker, bool ignoreWeightChecks = false) const;

    static inline Ref<Pathfinder> s_instance;

    int m_width = 0;
    int m_height = 0;
    std::vector<PathNode> m_nodes;  // row by row, from the south
    BinaryHeap<PathNodeProxy> m_openList;
    int m_pass = 0;
    Dictionary<Ref<RoomHandler>, std::vector<Ref<OccupiedCells>>> m_registeredObstacles;
    std::vector<Ref<RoomHandler>> m_dirtyRooms;
};
