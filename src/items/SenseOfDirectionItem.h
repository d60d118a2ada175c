#pragma once
#include "items/PlayerItem.h"

class RoomHandler;

// Points to the exit.
class SenseOfDirectionItem : public PlayerItem {
public:
    Ref<GameObject> arrowVFX;

    // A way through connected rooms, both ends included; empty when there is none.
    static std::vector<Ref<RoomHandler>> FindPathBetweenNodes(RoomHandler* origin, RoomHandler* target,
                                                              const std::vector<Ref<RoomHandler>>& allRooms);
};
