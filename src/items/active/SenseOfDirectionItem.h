#pragma once
#include "core/IntVector2.h"
#include "items/active/PlayerItem.h"

class RoomHandler;

// Points to the exit.
class SenseOfDirectionItem : public PlayerItem {
public:
    Ref<GameObject> arrowVFX;

    // A way through connected rooms, both ends included; empty when there is none.
    static std::vector<Ref<RoomHandler>> FindPathBetweenNodes(RoomHandler* origin, RoomHandler* target,
                                                              const std::vector<Ref<RoomHandler>>& allRooms);

protected:
    void DoEffect(PlayerController* user) override;

private:
    // The exit; on the last floor, the room of its boss.
    static RoomHandler* FindTargetRoom();
    // The doorway that leads to the next room, or the player's own cell when there is no way.
    static IntVector2 FindNextCell(PlayerController* user, RoomHandler* target);
};
