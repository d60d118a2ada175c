#pragma once
#include "dungeon/WeightedIntCollection.h"

class GenericLootTable;
class PickupObject;
class PlayerController;
class RandomGenerator;
enum class PickupObjectItemQuality : int;

// What a chest or another source of loot gives.
struct LootData {
    using ItemQuality = PickupObjectItemQuality;

    Ref<GenericLootTable> lootTable;
    // For the first, second... item, where they are set.
    std::vector<Ref<GenericLootTable>> overrideItemLootTables;
    std::vector<ItemQuality> overrideItemQualities;
    float Common_Chance = 0;
    float D_Chance = 0;
    float C_Chance = 0;
    float B_Chance = 0;
    float A_Chance = 0;
    float S_Chance = 0;
    bool CompletesSynergy = false;  // of what the players have
    bool canDropMultipleItems = false;
    bool onlyOneGunCanDrop = true;
    WeightedIntCollection multipleItemDropChances;

    // For the next drop only.
    bool ForceNotCommon = false;
    bool PreferGunDrop = false;
    int LastGenerationNumSynergiesCalculated = 0;

    // Without a generator, from Random.
    ItemQuality GetTargetItemTier(RandomGenerator* generatorRandom = nullptr) const;
    ItemQuality GetTargetItemQuality(PlayerController* player, RandomGenerator* generatorRandom = nullptr) const {
        return GetTargetItemTier(generatorRandom);
    }
    // The tier shift makes the items better or worse.
    std::vector<Ref<PickupObject>> GetItemsForPlayer(PlayerController* player, int tierShift = 0,
                                                     GenericLootTable* OverrideDropTable = nullptr,
                                                     RandomGenerator* generatorRandom = nullptr);
    PickupObject* GetSingleItemForPlayer(PlayerController* player, int tierShift = 0);
    GameObject* GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                 const std::vector<Ref<GameObject>>& excludedObjects, int tierShift, bool excludeGuns,
                                 std::optional<ItemQuality> overrideQuality = {},
                                 RandomGenerator* generatorRandom = nullptr);
    void ClearPerDropData();
};
