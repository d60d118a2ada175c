/*
 * Finds rooms of the current floor, one by its name and one by walking back from the boss. The
 * pointers belong to the dungeon, and CenterOf takes them as they come, null included.
 */
#include "world/secrets/RatsRooms.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"

static const std::vector<Ref<RoomHandler>>& Rooms() { return GameManager::Instance()->Dungeon()->data->rooms; }

RoomHandler* RatsRooms::FindTrap() {
    for (RoomHandler* room : Rooms())
        if (room->GetRoomName().find("FailRoom") != std::string::npos) return room;
    return nullptr;
}

RoomHandler* RatsRooms::FindBeforeBoss(int steps) {
    auto boss = std::ranges::find_if(Rooms(), [](const RoomHandler* room) {
        return room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
    });
    RoomHandler *room = boss != Rooms().end() ? boss->Get() : nullptr, *previous = nullptr;
    for (int i = 0; i < steps && room; ++i) {
        auto next = std::ranges::find_if(room->connectedRooms, [&](const RoomHandler* connected) {
            // Equal distances are allowed, so the room just left has to be excluded or the walk
            // could go back and forth. From a boss at 5 through another 5 to a 4, two steps reach
            // the 4.
            return connected != previous && connected->distanceFromEntrance <= room->distanceFromEntrance;
        });
        // When the way ends early, the room reached so far is the answer.
        if (next == room->connectedRooms.end()) return room;
        previous = room;
        room = *next;
    }
    return room;
}

std::optional<Vector2> RatsRooms::CenterOf(const RoomHandler* room) {
    return room ? std::optional(room->Epicenter.ToCenterVector2()) : std::nullopt;
}
