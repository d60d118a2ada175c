#include "items/LootData.h"

#include "items/PickupObject.h"
RECORD(LootData, lootTable, overrideItemLootTables, overrideItemQualities, Common_Chance, D_Chance, C_Chance, B_Chance,
       A_Chance, S_Chance, CompletesSynergy, canDropMultipleItems, onlyOneGunCanDrop, multipleItemDropChances);

LootData::ItemQuality LootData::GetTargetItemTier(RandomGenerator* generatorRandom) const { return NotBuiltYet(); }
std::vector<Ref<PickupObject>> LootData::GetItemsForPlayer(PlayerController* player, int tierShift,
                                                           GenericLootTable* OverrideDropTable,
                                                           RandomGenerator* generatorRandom) {
    return NotBuiltYet();
}
PickupObject* LootData::GetSingleItemForPlayer(PlayerController* player, int tierShift) { return NotBuiltYet(); }
GameObject* LootData::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                       const std::vector<Ref<GameObject>>& excludedObjects, int tierShift,
                                       bool excludeGuns, std::optional<ItemQuality> overrideQuality,
                                       RandomGenerator* generatorRandom) {
    return NotBuiltYet();
}
void LootData::ClearPerDropData() { NotBuiltYet(); }
