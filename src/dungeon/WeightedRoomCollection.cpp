#include "dungeon/WeightedRoomCollection.h"

#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/WeightedRoom.h"

RECORD(WeightedRoomCollection, elements);

void WeightedRoomCollection::Add(WeightedRoom* w) { elements.push_back(w); }
WeightedRoom* WeightedRoomCollection::SelectByWeight() const { return NotBuiltYet(); }
WeightedRoom* WeightedRoomCollection::SelectByWeightWithoutDuplicates(
    std::span<const Ref<PrototypeDungeonRoom>> extant) const {
    return NotBuiltYet();
}
