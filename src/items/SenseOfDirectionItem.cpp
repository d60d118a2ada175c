#include "items/SenseOfDirectionItem.h"

CLASS(SenseOfDirectionItem, PlayerItem, arrowVFX);

std::vector<Ref<RoomHandler>> SenseOfDirectionItem::FindPathBetweenNodes(
    RoomHandler* origin, RoomHandler* target, const std::vector<Ref<RoomHandler>>& allRooms) {
    return NotBuiltYet();
}
