#pragma once
#include "engine/core/Asset.h"
#include "items/loot/WeightedGameObjectCollection.h"

// What may be found somewhere: its own entries and those of other tables. Null when nothing is left to draw.
class GenericLootTable : public Asset {
public:
    using WeightModifier = WeightedGameObjectCollection::WeightModifier;

    WeightedGameObjectCollection defaultItemDrops;
    std::vector<Ref<GenericLootTable>> includedLootTables;
    std::vector<DungeonPrerequisite> tablePrerequisites;  // for being included

    // Of this table and all that it includes.
    WeightedGameObjectCollection GetCompiledCollection(bool allowSpice = true);
    std::vector<WeightedGameObject> GetCompiledRawItems(bool isBaseShop = false);
    // Among its own entries.
    bool RawContains(const GameObject* g);

    GameObject* SelectByWeight(bool useSeedRandom = false);
    GameObject* SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant, bool useSeedRandom = false);
    GameObject* SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant, bool allowSpice,
                                                           bool useSeedRandom);
    GameObject* SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                           const WeightModifier& weightModifier, bool useSeedRandom);
    GameObject* SubshopSelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                  const WeightModifier& weightModifier, int minElements,
                                                                  bool useSeedRandom);
};
