#pragma once
#include "engine/scene/Component.h"
#include "state/ThingId.h"

class PrototypePlacedObjectData;
class RoomHandler;

// On each thing that was placed on a floor: its room, and which of the things placed there it is. That names it, and
// all that belongs to it.
class PlacedThing : public Component {
public:
    Ref<RoomHandler> room;
    int number = -1;

    // Counts on also for what only the other peer makes; then it is null.
    static void Name(GameObject* made, RoomHandler* room);
    // When a room begins anew, its enemies come once more, and have the names of the first ones.
    static void NoteFirst(const PrototypePlacedObjectData& data, const GameObject& made);
    static void NameLikeFirst(const PrototypePlacedObjectData& data, GameObject& made);
    // These rooms were dug when the floor was there already: in another order each time, so they aren't counted.
    static void NumberDugRooms(std::span<RoomHandler* const> rooms);

    // To which the component belongs; null when nobody has placed it.
    static const PlacedThing* Of(const Component& part);
    ThingId Id() const;
};
