#pragma once
#include <array>

#include "playtest/PlaytestSight.h"

class CellData;
class DungeonDoorController;
class PlaytestPad;
class SpeculativeRigidbody;
struct IPlayerInteractable;

// Knows all ways across the floor from where the hero stands, narrow pits included, and walks them. What holds him up
// he rolls through or shoots; if that doesn't help, he goes around it.
class PlaytestWay {
public:
    // Into which he would fall: it has no bridge.
    static bool IsOpenPit(const CellData* cell);

    // From a new floor on.
    void Forget();
    // What has held him up may have gone.
    void ForgetObstacles();
    // Looks for the ways anew, unless that was done only just now.
    void Search(const PlaytestSight& sight, bool isUrgent = false);

    // For so many frames he goes around the place.
    void Avoid(Vector2 place, float radius, int frames);
    // He neither rolls into what holds him up nor shoots at it.
    void SetIsGentle(bool value) { m_isGentle = value; }

    // In steps; -1 where no way leads.
    int LengthTo(IntVector2 cell) const;
    // The cell that can be reached nearest to the point; null when none is within the distance.
    std::optional<IntVector2> NearestCell(Vector2 point, float maxDistance) const;
    // From where the thing can be used: the first such place on his way, or the one nearest to the thing.
    std::optional<Vector2> PlaceToUse(const PlaytestSight& sight, IPlayerInteractable& thing,
                                      bool isNearest = false) const;

    // Else it leads straight on, into pits too.
    bool LeadsNear(const PlaytestSight& sight, Vector2 goal);
    // One frame on the way to the point; the last bit goes straight, whatever the cells say. True once he is there.
    bool Walk(const PlaytestSight& sight, PlaytestPad& pad, Vector2 goal, float reach = 0.3f);

    // The cells around him, for the log: @ he, . can be reached, : can't, ~ is avoided, o pit, # wall, x something
    // stands there, = a shut door.
    std::string Sketch(const PlaytestSight& sight) const;
    std::string SketchFloor(const PlaytestSight& sight) const;

private:
    struct Node {
        int search = 0;  // that found it
        int length = 0;
        int parent = -1;
        int avoidedUntil = 0;  // the frame; it turned out to be blocked
        int costSearch = 0;    // for which the cost holds
        std::optional<int> cost;
        bool isTable = false;  // he gets over it, but doesn't stand there
    };

    std::string Sketch(const PlaytestSight& sight, IntVector2 from, IntVector2 to) const;
    // Nothing for a cell that can't be crossed.
    std::optional<int> FindCost(const DungeonData& floor, IntVector2 cell) const;
    // Found once in each search.
    std::optional<int> CostOf(const DungeonData& floor, IntVector2 cell);
    bool IsBehindLock(const CellData& cell) const;
    bool IsOpenDoor(const CellData& cell) const;
    std::optional<IntVector2> FarSide(const DungeonData& floor, IntVector2 cell, IntVector2 step);
    void LookAround(const PlaytestSight& sight);
    bool Spread(const DungeonData& floor, IntVector2 start);
    // To all sides of one cell.
    bool SpreadFrom(const DungeonData& floor, int id);
    void Reach(IntVector2 cell, int length, int parent);
    int IdOf(IntVector2 cell) const { return cell.x + cell.y * m_width; }
    IntVector2 CellOf(int id) const { return {id % m_width, id / m_width}; }
    Vector2 NextPoint(const PlaytestSight& sight, Vector2 goal);
    bool IsInsideThing(IntVector2 reached) const;
    bool IsWalkable(const DungeonData& floor, Vector2 from, Vector2 to) const;
    bool IsBesideRoll(const PlaytestSight& sight, size_t here) const;
    static bool IsAtSharedDoor(const PlaytestSight& sight, Vector2 direction);
    void StepBack(PlaytestPad& pad, Vector2 direction);
    bool GoesToAndFro(Vector2 feet);
    void HandleObstacle(const PlaytestSight& sight, PlaytestPad& pad, Vector2 direction);
    void AvoidObstacle(const PlaytestSight& sight, Vector2 direction, int until, const SpeculativeRigidbody* body);

    std::vector<Node> m_nodes;
    // Cells from which the search goes on, in rows by their length, since no move is longer than there are rows.
    std::array<std::vector<int>, 64> m_rows;
    int m_waiting = 0;  // in all rows
    int m_width = 0;
    int m_search = 0;
    int m_searchFrame = -1000;
    std::vector<IntVector2> m_path;  // from the goal back
    IntVector2 m_pathGoal;
    bool m_hasKeys = false;
    bool m_isFighting = false;
    const RoomHandler* m_room = nullptr;               // in which he is
    const DungeonDoorController* m_doorway = nullptr;  // he stands in it, and can leave it though it has shut on him

    Vector2 m_lastPlace;
    int m_framesHeldUp = 0;
    Vector2 m_corner;
    int m_framesAtCorner = 0;
    int m_retreat = 0;  // frames, before somebody who is in the way
    bool m_isGentle = false;
};
