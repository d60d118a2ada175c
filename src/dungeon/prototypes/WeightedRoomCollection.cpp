/*
 * Draws a room by weight from those that may appear now. Both selections gather their candidates
 * first and then share one draw, so a weight counts against the remaining candidates and not
 * against the whole table.
 */
#include "dungeon/prototypes/WeightedRoomCollection.h"

#include "core/OrvikRandom.h"
#include "core/WeightedList.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"

RECORD(WeightedRoomCollection, elements);

void WeightedRoomCollection::Add(WeightedRoom* w) { elements.push_back(w); }

using Candidates = WeightedList<WeightedRoom*>;

static WeightedRoom* Draw(const Candidates& candidates) {
    // Taken before the check for emptiness, so a draw without candidates still uses up one value
    // of the stream.
    float draw = OrvikRandom::GenerationRandomValue();
    if (candidates.elements.empty()) return nullptr;
    int index = FindByWeight(candidates.elements, draw);
    // A negative index means that no element matched the draw; the last candidate stands in for
    // it.
    return (index >= 0 ? candidates.elements[index] : candidates.elements.back()).value;
}

WeightedRoom* WeightedRoomCollection::SelectByWeight() const {
    Candidates candidates;
    for (WeightedRoom* element : elements)
        if (element->CheckPrerequisites() && (!element->room || element->room->CheckPrerequisites()))
            candidates.Add(element, element->weight);
    return candidates.elements.empty() ? nullptr : Draw(candidates);
}

WeightedRoom* WeightedRoomCollection::SelectByWeightWithoutDuplicates(
    std::span<const Ref<PrototypeDungeonRoom>> extant) const {
    Candidates candidates;
    for (WeightedRoom* element : elements)
        if (std::find(extant.begin(), extant.end(), element->room) == extant.end() && element->CheckPrerequisites())
            candidates.Add(element, element->weight);
    return Draw(candidates);
}
