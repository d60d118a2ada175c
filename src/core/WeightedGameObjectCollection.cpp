/*
 * Names elements as the field of the record. The total and all the ways to select hand over to
 * NotBuiltYet(), and read neither elements nor their arguments.
 */
#include "core/WeightedGameObjectCollection.h"

RECORD(WeightedGameObjectCollection, elements);

float WeightedGameObjectCollection::GetTotalWeight() const { return NotBuiltYet(); }
GameObject* WeightedGameObjectCollection::SelectByWeight() { return NotBuiltYet(); }
GameObject* WeightedGameObjectCollection::SelectByWeight(int& outIndex, bool useSeedRandom) { return NotBuiltYet(); }
GameObject* WeightedGameObjectCollection::SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant,
                                                                          bool useSeedRandom) {
    return NotBuiltYet();
}
GameObject* WeightedGameObjectCollection::SelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, bool useSeedRandom) {
    return NotBuiltYet();
}
GameObject* WeightedGameObjectCollection::SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, int minElements,
    bool useSeedRandom) {
    return NotBuiltYet();
}
