/*
 * Merges a table's own entries with those of the tables it includes into one weighted collection,
 * and draws from that. Each draw compiles the collection afresh, so prerequisites and the players'
 * spice are read at the moment of the draw. The choice itself is left to
 * WeightedGameObjectCollection; callers who weigh items by their own rules take the raw entries
 * instead.
 */
#include <ranges>

#include "items/loot/GenericLootTable.h"

#include "core/Rules.h"
#include "items/PickupObject.h"
#include "items/active/SpiceItem.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"

CLASS(GenericLootTable, Asset, defaultItemDrops, includedLootTables, tablePrerequisites);

// By both players. Whoever has once used some finds it everywhere.
static int CountSpiceUsed() {
    if (!GameManager::HasInstance()) return 0;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    // Without a primary player the count is 0, even if there is a second one.
    return player ? player->spiceCount + (partner ? partner->spiceCount : 0) : 0;
}

WeightedGameObjectCollection GenericLootTable::GetCompiledCollection(bool allowSpice) {
    // Starts from a copy, so that what is added below doesn't stay in defaultItemDrops and pile up
    // from draw to draw.
    WeightedGameObjectCollection compiled = defaultItemDrops;
    for (GenericLootTable* included : includedLootTables) {
        // The prerequisites of the included table count here, not those of this one. Included
        // tables compile their own inclusions in turn, so tables must not include each other in a
        // circle.
        if (!DungeonPrerequisite::CheckConditionsFulfilled(included->tablePrerequisites)) continue;
        for (WeightedGameObject& entry : included->GetCompiledCollection().elements) compiled.Add(std::move(entry));
    }
    int spiceCount = allowSpice ? CountSpiceUsed() : 0;
    if (spiceCount > 0) {
        WeightedGameObject spice;
        spice.pickupId = GlobalItemIds::Spice;
        // A share of all that is in the collection so far, so it has to come last. With a total of
        // 40 and a spice weight of 0.1 the entry weighs 4, and is drawn 4 times out of 44.
        spice.weight = compiled.GetTotalWeight() * SpiceItem::GetSpiceWeight(spiceCount);
        compiled.Add(spice);
    }
    return compiled;
}

std::vector<WeightedGameObject> GenericLootTable::GetCompiledRawItems(bool isBaseShop) {
    std::vector<int> pool;
    if (isBaseShop) Rules::WaresOfShop(pool);
    // An empty pool means that no rule has set the wares, and the shop sells from the table as
    // usual.
    if (pool.empty()) return GetCompiledCollection().elements;
    std::vector<WeightedGameObject> items;
    // Set wares weigh the same, whatever weight they have in the table.
    for (int id : std::views::reverse(pool)) {
        WeightedGameObject& item = items.emplace_back();
        item.pickupId = id;
        item.weight = 1;
    }
    return items;
}

bool GenericLootTable::RawContains(const GameObject* g) {
    // Compares pointers: a spawned copy of an entry is not found.
    return std::ranges::any_of(defaultItemDrops.elements,
                               [g](WeightedGameObject& entry) { return entry.gameObject() == g; });
}

GameObject* GenericLootTable::SelectByWeight(bool useSeedRandom) { return GetCompiledCollection().SelectByWeight(); }

GameObject* GenericLootTable::SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant,
                                                              bool useSeedRandom) {
    return GetCompiledCollection().SelectByWeightWithoutDuplicates(extant, useSeedRandom);
}

GameObject* GenericLootTable::SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                         bool allowSpice, bool useSeedRandom) {
    return GetCompiledCollection(allowSpice).SelectByWeightWithoutDuplicatesFullPrereqs(extant, {}, useSeedRandom);
}

GameObject* GenericLootTable::SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                         const WeightModifier& weightModifier,
                                                                         bool useSeedRandom) {
    return GetCompiledCollection().SelectByWeightWithoutDuplicatesFullPrereqs(extant, weightModifier, useSeedRandom);
}

GameObject* GenericLootTable::SubshopSelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, int minElements,
    bool useSeedRandom) {
    return GetCompiledCollection().SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs(extant, weightModifier,
                                                                                          minElements, useSeedRandom);
}
