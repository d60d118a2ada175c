#include "items/SenseOfDirectionItem.h"

#include "dungeon/RoomHandler.h"

CLASS(SenseOfDirectionItem, PlayerItem, arrowVFX);

// Goes on from the first room of the list that was reached, so that the way is always the same, if not the shortest.
std::vector<Ref<RoomHandler>> SenseOfDirectionItem::FindPathBetweenNodes(
    RoomHandler* origin, RoomHandler* target, const std::vector<Ref<RoomHandler>>& allRooms) {
    Dictionary<RoomHandler*, RoomHandler*> previous;
    HashSet<RoomHandler*> left;
    auto isNext = [&](RoomHandler* room) { return previous.Contains(room) && !left.Contains(room); };
    for (RoomHandler* at = origin; at;) {
        for (RoomHandler* room : at->connectedRooms)
            if (room != origin && !previous.Contains(room)) previous[room] = at;
        if (previous.Contains(target)) break;
        left.Add(at);
        auto next = std::ranges::find_if(allRooms, isNext);
        at = next == allRooms.end() ? nullptr : next->Get();
    }
    if (!previous.Contains(target)) return {};
    std::vector<Ref<RoomHandler>> path = {target};
    while (path.front() != origin) path.insert(path.begin(), previous[path.front()]);
    return path;
}
