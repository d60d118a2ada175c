/*
 * Draws a number by weight from the entries whose weight is above 0 and whose prerequisites hold.
 */
#include "dungeon/WeightedIntCollection.h"

#include "core/WeightedList.h"

RECORD(WeightedInt, annotation, value, weight, additionalPrerequisites);
RECORD(WeightedIntCollection, elements);

int WeightedIntCollection::SelectByWeight(RandomGenerator* generatorRandom) const {
    std::vector<WeightedItem<int>> candidates;
    for (const WeightedInt& entry : elements)
        if (entry.weight > 0 && DungeonPrerequisite::CheckConditionsFulfilled(entry.additionalPrerequisites))
            candidates.push_back({entry.value, entry.weight});
    // Drawn before the check for candidates, so a given generator moves on by one number per call
    // even when nothing can be chosen.
    float draw = generatorRandom ? static_cast<float>(generatorRandom->NextDouble()) : Random::Value();
    if (candidates.empty()) {
        Log::Error("There is no number to draw");
        // An entry may have the value 0 too, so the result alone doesn't tell a failed draw.
        return 0;
    }
    // A negative position from FindByWeight becomes 0, the first candidate.
    return candidates[std::max(FindByWeight(candidates, draw), 0)].value;
}
