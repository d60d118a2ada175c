/*
 * Names the fields of a floor's reward settings for CLASS, and those of TertiaryBossRewardSet for
 * RECORD. The methods that pick a quality are const, so they can be called on settings that are
 * held as const; each hands over to NotBuiltYet().
 */
#include "items/FloorRewardData.h"

RECORD(TertiaryBossRewardSet, annotation, weight, dropIds);
// The letters D, C, B, A and S come back in five groups: chests, room chests, boss guns, shops and
// item chests. D_Chest_Chance and D_RoomChest_Chance are separate fields, so a change to one group
// leaves the others as they are.
CLASS(FloorRewardData, Object, Annotation, AssociatedTilesets, AverageCurrencyDropsThisFloor,
      CurrencyDropsStandardDeviation, MinimumCurrencyDropsThisFloor, D_Chest_Chance, C_Chest_Chance, B_Chest_Chance,
      A_Chest_Chance, S_Chest_Chance, ChestSystem_ChestChanceLowerBound, ChestSystem_ChestChanceUpperBound,
      ChestSystem_Increment, GunVersusItemPercentChance, PercentOfRoomClearRewardsThatAreChests, SingleItemRewardTable,
      FloorChanceToDropAmmo, FloorChanceForSpreadAmmo, D_RoomChest_Chance, C_RoomChest_Chance, B_RoomChest_Chance,
      A_RoomChest_Chance, S_RoomChest_Chance, D_BossGun_Chance, C_BossGun_Chance, B_BossGun_Chance, A_BossGun_Chance,
      S_BossGun_Chance, D_Shop_Chance, C_Shop_Chance, B_Shop_Chance, A_Shop_Chance, S_Shop_Chance,
      ReplaceFirstRewardWithPickup, MinMetaCurrencyFromBoss, MaxMetaCurrencyFromBoss, AlternateItemChestChances,
      D_Item_Chest_Chance, C_Item_Chest_Chance, B_Item_Chest_Chance, A_Item_Chest_Chance, S_Item_Chest_Chance,
      FallbackBossLootTable, TertiaryBossRewardSets);

float FloorRewardData::DetermineCurrentMagnificence(bool isGenerationForMagnificence) const { return NotBuiltYet(); }
// The five chances come in as arguments, so the signature is tied to no one group of fields.
FloorRewardData::ItemQuality FloorRewardData::GetTargetQualityFromChances(float fran, float dChance, float cChance,
                                                                          float bChance, float aChance, float sChance,
                                                                          bool isGenerationForMagnificence) const {
    return NotBuiltYet();
}
FloorRewardData::ItemQuality FloorRewardData::GetShopTargetQuality(bool useSeedRandom) const { return NotBuiltYet(); }
// Here the caller brings the generator, while GetShopTargetQuality() takes only a flag for a
// seeded draw.
FloorRewardData::ItemQuality FloorRewardData::GetRandomBossTargetQuality(RandomGenerator* safeRandom) const {
    return NotBuiltYet();
}
FloorRewardData::ItemQuality FloorRewardData::GetRandomTargetQuality(bool isGenerationForMagnificence,
                                                                     bool forceDChanceZero) const {
    return NotBuiltYet();
}
FloorRewardData::ItemQuality FloorRewardData::GetRandomRoomTargetQuality() const { return NotBuiltYet(); }
