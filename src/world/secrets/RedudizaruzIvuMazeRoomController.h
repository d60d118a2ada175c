#pragma once
#include "core/DungeonDataDirection.h"
#include "dungeon/DungeonPlaceableBehaviour.h"

class PlayerController;

// In the middle of each room of the rat's other maze, a chain from west to east. The room knows its one right way out,
// which leads into the middle of the next; all others lead into the trap at once.
class RedudizaruzIvuMazeRoomController : public DungeonPlaceableBehaviour {
public:
    // Of the room's chain; none for other rooms.
    static std::optional<DungeonDataDirection> RightWay(const RoomHandler* room);

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();
    void Initialize();
    int GetPositionInChain();
    // Players cross the room's edges in its doorways alone.
    std::optional<DungeonDataDirection> CrossedEdge(Vector2 playerPos) const;
    bool PlayerInTargetCell(Vector2 playerPos) const;
    bool PlayerInFailCell(Vector2 playerPos) const;
    std::optional<Vector2> NextPlace() const;
    // With the partner.
    static void Bring(PlayerController& player, std::optional<Vector2> place);

    std::vector<Ref<RedudizaruzIvuMazeRoomController>> m_mazes;
    int minX = std::numeric_limits<int>::max(), minY = minX;
    int maxX = std::numeric_limits<int>::min(), maxY = maxX;
    DungeonDataDirection m_correctDirection{};
    Ref<RoomHandler> m_room;
    int m_roomIndex = 0;
};
