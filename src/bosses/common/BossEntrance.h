#pragma once
#include "core/DungeonDataDirection.h"
#include "engine/Core.h"

class PlayerController;
class RoomHandler;
struct IntVector2;

// Where the players stand when the intro of a boss begins.
class BossEntrance {
public:
    // Null when they didn't come through a door.
    static RoomHandler* RoomTheyCameFrom(const RoomHandler* bossRoom);

    // True once only.
    bool BeginWalkIn() { return !std::exchange(m_hasWalkedIn, true); }
    // So many units from the cell at the door, the second player beside the first, while time stands still.
    void WalkIn(PlayerController* leadPlayer, DungeonDataDirection direction, IntVector2 cell, float way = 3);

    void SetStartingPositions(DungeonDataDirection direction, IntVector2 cell, float way = 3);
    const std::optional<std::array<Vector2, 2>>& StartingPositions() const { return m_idealStartingPositions; }
    // In a game for two: those who stand too far from their places go there at once.
    void MaybeTeleportCoopPlayers();

private:
    static void WalkAlong(PlayerController* leadPlayer, float threshold, DungeonDataDirection direction);
    void TeleportCoopPlayers();

    std::optional<std::array<Vector2, 2>> m_idealStartingPositions;
    bool m_hasWalkedIn = false;
};
