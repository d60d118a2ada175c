/*
 * Draws one or several items for a player and picks quality tiers by weight. GetItemsForPlayer
 * goes slot by slot, telling each draw what came before it and whether guns are still allowed, and
 * swaps the unfinished gun at the end. ForceNotCommon and PreferGunDrop hold for a single draw, as
 * they are cleared after each one.
 */
#include "items/LootData.h"

#include "combat/Gun.h"
#include "engine/math/Random.h"
#include "items/GenericLootTable.h"
#include "items/ItemChoice.h"
#include "items/PickupObject.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"

RECORD(LootData, lootTable, overrideItemLootTables, overrideItemQualities, Common_Chance, D_Chance, C_Chance, B_Chance,
       A_Chance, S_Chance, CompletesSynergy, canDropMultipleItems, onlyOneGunCanDrop, multipleItemDropChances);

LootData::ItemQuality LootData::GetTargetItemTier(RandomGenerator* generatorRandom) const {
    // Must stand in the order of ItemQuality, since the index becomes the tier. The chances are
    // weights and needn't add up to 1.
    const float chances[] = {ForceNotCommon ? 0 : Common_Chance, D_Chance, C_Chance, B_Chance, A_Chance, S_Chance};
    float sum = 0, total = 0;
    for (float chance : chances) sum += chance;
    if (sum == 0) return ItemQuality::D;
    float draw = sum * ItemChoice::DrawFrom(generatorRandom);
    for (int tier = 0; tier < static_cast<int>(ItemQuality::S); ++tier) {
        total += chances[tier];
        // With weights 0, 2, 1, 1, 0, 0 and a random 0.6 the draw is 2.4; the totals run 0, 2, 3,
        // so index 2 wins, the place of C. The comparison is strict so that a draw of 0 can't land
        // on a tier without a chance.
        if (total > draw) return static_cast<ItemQuality>(tier);
    }
    // Also catches a draw that the total misses by rounding.
    return ItemQuality::S;
}

// Who has finished the gun finds it finished.
static void ReplaceUnfinishedGun(std::vector<Ref<PickupObject>>& items) {
    if (!GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE)) return;
    for (Ref<PickupObject>& item : items)
        if (item && item->PickupObjectId == GlobalItemIds::UnfinishedGun)
            item = PickupObjectDatabase::GetById(GlobalItemIds::FinishedGun);
}

std::vector<Ref<PickupObject>> LootData::GetItemsForPlayer(PlayerController* player, int tierShift,
                                                           GenericLootTable* OverrideDropTable,
                                                           RandomGenerator* generatorRandom) {
    LastGenerationNumSynergiesCalculated = 0;
    int count = canDropMultipleItems ? multipleItemDropChances.SelectByWeight(generatorRandom) : 1;
    std::vector<Ref<GameObject>> drawn;
    std::vector<Ref<PickupObject>> items;
    bool excludesGuns = false;
    for (size_t slot = 0; static_cast<int>(slot) < count; ++slot) {
        GenericLootTable* table = lootTable;
        std::optional<ItemQuality> fixedQuality;
        // Slot tables count only when several items drop, and a fixed quality only together with
        // such a table. With three items and two tables, the third slot uses lootTable again.
        if (count > 1 && slot < overrideItemLootTables.size() && overrideItemLootTables[slot]) {
            table = overrideItemLootTables[slot];
            if (slot < overrideItemQualities.size()) fixedQuality = overrideItemQualities[slot];
        }
        GameObject* item =
            GetItemForPlayer(player, table, drawn, tierShift, excludesGuns, fixedQuality, generatorRandom);
        ClearPerDropData();
        // An empty slot isn't drawn again, so the result can be shorter than the count.
        if (!item) continue;
        drawn.emplace_back(item);
        items.emplace_back(item->GetComponent<PickupObject>());
        // Once set it stays set: after the first gun, the remaining slots exclude guns.
        excludesGuns |= onlyOneGunCanDrop && item->GetComponent<Gun>();
    }
    // Comes after all draws, so these compared against the items as drawn, not as swapped.
    ReplaceUnfinishedGun(items);
    return items;
}

PickupObject* LootData::GetSingleItemForPlayer(PlayerController* player, int tierShift) {
    GameObject* item = GetItemForPlayer(player, lootTable, {}, tierShift, false);
    ClearPerDropData();
    return item ? item->GetComponent<PickupObject>() : nullptr;
}

void LootData::ClearPerDropData() { ForceNotCommon = PreferGunDrop = false; }
