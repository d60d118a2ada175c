/*
 * Gives placed objects an id made of a room's number and a number within that room. Name must come
 * first: it counts up in Placements, a component on the floor's own object, and NoteFirst and
 * NameLikeFirst do nothing for an object that it hasn't named. These two let a later object made
 * from the same data share the number of an earlier one. Id joins both halves when asked.
 */
#include "dungeon/PlacedThing.h"

#include "core/GameObjectExtensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"

namespace {
// What was placed on the floor so far, room by room.
class Placements : public Component {
public:
    struct Room {
        int count = 0;
        int dugNumber = 0;  // of one that was dug later
        // The number last noted for each piece of data.
        Dictionary<Ref<PrototypePlacedObjectData>, int> first;
    };
    Dictionary<Ref<RoomHandler>, Room> rooms;

    // Null where there is no floor.
    static Placements* OfFloor() {
        const Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
        return floor ? GameObjectExtensions::GetOrAddComponent<Placements>(floor->gameObject()) : nullptr;
    }
    // Asking for a room that isn't known yet adds it, with a count of 0.
    static Room* Of(RoomHandler* room) {
        Placements* placements = OfFloor();
        return placements && room ? &placements->rooms[room] : nullptr;
    }
};
}  // namespace

CLASS(Placements, Component);
CLASS(PlacedThing, Component);

void PlacedThing::Name(GameObject* made, RoomHandler* room) {
    Placements::Room* placed = Placements::Of(room);
    // Counts even if nothing was made, so that later numbers don't depend on it: if the second of
    // three is null, the third still gets 2.
    const int number = placed ? placed->count++ : -1;
    if (!made || !placed) return;
    auto* name = GameObjectExtensions::GetOrAddComponent<PlacedThing>(made);
    name->room = room;
    name->number = number;
}

// The key type wants a pointer that isn't const; the data isn't changed through it.
static Ref<PrototypePlacedObjectData> KeyOf(const PrototypePlacedObjectData& data) {
    return const_cast<PrototypePlacedObjectData*>(&data);
}

void PlacedThing::NoteFirst(const PrototypePlacedObjectData& data, const GameObject& made) {
    const auto* name = made.GetComponent<PlacedThing>();
    if (Placements::Room* placed = name ? Placements::Of(name->room) : nullptr)
        placed->first[KeyOf(data)] = name->number;
}

void PlacedThing::NameLikeFirst(const PrototypePlacedObjectData& data, GameObject& made) {
    auto* name = made.GetComponent<PlacedThing>();
    const Placements::Room* placed = name ? Placements::Of(name->room) : nullptr;
    // Without a noted number the object keeps the one that Name gave it.
    if (const int* first = placed ? placed->first.Find(KeyOf(data)) : nullptr) name->number = *first;
}

void PlacedThing::NumberDugRooms(std::span<RoomHandler* const> rooms) {
    // The hash gives 1000 to 1000999, above the list positions that Id uses for other rooms.
    constexpr uint32_t kFirst = 1000, kMost = 1000000;  // no floor is made with so many rooms
    Placements* placements = Placements::OfFloor();
    if (!placements) return;
    const auto isTaken = [placements](int number) {
        for (const auto& [room, placed] : placements->rooms)
            if (placed.dugNumber == number) return true;
        return false;
    };
    // The number comes from the room's name, not from its place in the list. If 1500 is taken, the
    // room gets 1501, so among clashing rooms the order does matter. Number a room only once: its
    // own earlier number counts as taken too.
    for (RoomHandler* room : rooms) {
        auto number = static_cast<int>(kFirst + HashOf(room->GetRoomName()) % kMost);
        while (isTaken(number)) ++number;
        placements->rooms[room].dugNumber = number;
    }
}

// Looks up through the parents, so any part of a placed object finds its name; null if nothing
// above was named.
const PlacedThing* PlacedThing::Of(const Component& part) {
    return part.gameObject()->GetComponentInParent<PlacedThing>();
}

// A dug number goes first. Other rooms go by their position in the floor's list, so their ids hold
// only while that order stays.
ThingId PlacedThing::Id() const {
    const Placements::Room* placed = Placements::Of(room);
    if (placed && placed->dugNumber > 0) return {placed->dugNumber, number};
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    return {static_cast<int>(std::ranges::find(rooms, room) - rooms.begin()), number};
}
