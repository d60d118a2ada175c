/*
 * Picks a room by weight from a collection. Both public selections first filter the elements into
 * candidates, then leave the choice to Select, with one value from OrvikRandom. The result is one
 * of the collection's own elements, or null when no candidate is left.
 */
#include "dungeon/WeightedRoomCollection.h"

#include "core/OrvikRandom.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/WeightedRoom.h"

RECORD(WeightedRoomCollection, elements);

// The element must not be null, as the selections dereference it. One that is added twice counts
// with twice its weight.
void WeightedRoomCollection::Add(WeightedRoom* w) { elements.push_back(w); }

namespace {
// draw is 0 to 1, without 1.
WeightedRoom* Select(std::span<WeightedRoom* const> candidates, float draw) {
    // For weights 1 and 3 the total is 4. A draw of 0.5 sets the mark at 2: the first room reaches
    // 1, the second 4, so the second is chosen.
    float total = 0, reached = 0;
    for (const WeightedRoom* candidate : candidates) total += candidate->weight;
    for (WeightedRoom* candidate : candidates) {
        reached += candidate->weight;
        // Strictly greater, so that a draw of 0 doesn't pick a leading room of weight 0.
        if (reached > total * draw) return candidate;
    }
    // Reached when all weights are 0, as 0 is not greater than 0; the last candidate is taken
    // then.
    return candidates.empty() ? nullptr : candidates.back();
}
}  // namespace

WeightedRoom* WeightedRoomCollection::SelectByWeight() const {
    std::vector<WeightedRoom*> candidates;
    for (WeightedRoom* element : elements)
        if (element->CheckPrerequisites() && (!element->room || element->room->CheckPrerequisites()))
            candidates.push_back(element);
    // Without candidates it returns before drawing, so the generation's random numbers don't move
    // on.
    return candidates.empty() ? nullptr : Select(candidates, OrvikRandom::GenerationRandomValue());
}

WeightedRoom* WeightedRoomCollection::SelectByWeightWithoutDuplicates(
    std::span<const Ref<PrototypeDungeonRoom>> extant) const {
    std::vector<WeightedRoom*> candidates;
    for (WeightedRoom* element : elements)
        if (std::find(extant.begin(), extant.end(), element->room) == extant.end() && element->CheckPrerequisites())
            candidates.push_back(element);
    // The value is drawn even for an empty list, for which Select gives null.
    return Select(candidates, OrvikRandom::GenerationRandomValue());
}
