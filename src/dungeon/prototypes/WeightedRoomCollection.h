#pragma once
#include "engine/Core.h"

class PrototypeDungeonRoom;
class WeightedRoom;

// Rooms of which one is drawn from the run's stream, some more often than others.
struct WeightedRoomCollection {
    std::vector<Ref<WeightedRoom>> elements;

    void Add(WeightedRoom* w);
    // One that may appear now; null when there is none.
    WeightedRoom* SelectByWeight() const;
    // The same for rooms that aren't in the list; here the room's own prerequisites don't count.
    WeightedRoom* SelectByWeightWithoutDuplicates(std::span<const Ref<PrototypeDungeonRoom>> extant) const;
};
