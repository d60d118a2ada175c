/*
 * Names the table's own drops, the tables it includes and its prerequisites for CLASS. The methods
 * that compile, search and pick hand over to NotBuiltYet().
 */
#include "items/GenericLootTable.h"

CLASS(GenericLootTable, Asset, defaultItemDrops, includedLootTables, tablePrerequisites);

WeightedGameObjectCollection GenericLootTable::GetCompiledCollection(bool allowSpice) { return NotBuiltYet(); }
std::vector<WeightedGameObject> GenericLootTable::GetCompiledRawItems(bool isBaseShop) { return NotBuiltYet(); }
bool GenericLootTable::RawContains(const GameObject* g) { return NotBuiltYet(); }
GameObject* GenericLootTable::SelectByWeight(bool useSeedRandom) { return NotBuiltYet(); }
// The list of extant objects is const here, so a pick isn't added to it; a caller who draws
// several times keeps the list up to date himself.
GameObject* GenericLootTable::SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant,
                                                              bool useSeedRandom) {
    return NotBuiltYet();
}
GameObject* GenericLootTable::SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                         bool allowSpice, bool useSeedRandom) {
    return NotBuiltYet();
}
// Differs from the overload above in its second argument: a WeightModifier instead of the flag for
// spice.
GameObject* GenericLootTable::SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                         const WeightModifier& weightModifier,
                                                                         bool useSeedRandom) {
    return NotBuiltYet();
}
// Takes minElements besides the modifier, and like the overload above has no flag for spice.
GameObject* GenericLootTable::SubshopSelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, int minElements,
    bool useSeedRandom) {
    return NotBuiltYet();
}
