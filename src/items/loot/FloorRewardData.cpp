/*
 * Picks the quality of chests, shop goods and boss rewards from relative chances. Each draw scales
 * a random number by the sum of its five chances and passes both on to
 * GetTargetQualityFromChances, which finds the band the number falls in and then lets
 * MagnificenceConstants adjust the result. That last step depends on the state of the run, so the
 * same number need not give the same quality later on.
 */
#include "items/loot/FloorRewardData.h"

#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "items/MarkerItems.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/MagnificenceConstants.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"

RECORD(TertiaryBossRewardSet, annotation, weight, dropIds);
CLASS(FloorRewardData, Object, Annotation, AssociatedTilesets, AverageCurrencyDropsThisFloor,
      CurrencyDropsStandardDeviation, MinimumCurrencyDropsThisFloor, D_Chest_Chance, C_Chest_Chance, B_Chest_Chance,
      A_Chest_Chance, S_Chest_Chance, ChestSystem_ChestChanceLowerBound, ChestSystem_ChestChanceUpperBound,
      ChestSystem_Increment, GunVersusItemPercentChance, PercentOfRoomClearRewardsThatAreChests, SingleItemRewardTable,
      FloorChanceToDropAmmo, FloorChanceForSpreadAmmo, D_RoomChest_Chance, C_RoomChest_Chance, B_RoomChest_Chance,
      A_RoomChest_Chance, S_RoomChest_Chance, D_BossGun_Chance, C_BossGun_Chance, B_BossGun_Chance, A_BossGun_Chance,
      S_BossGun_Chance, D_Shop_Chance, C_Shop_Chance, B_Shop_Chance, A_Shop_Chance, S_Shop_Chance,
      ReplaceFirstRewardWithPickup, MinMetaCurrencyFromBoss, MaxMetaCurrencyFromBoss, TertiaryBossRewardSets);

// A missing floor adds 0. A 3 from the player's side and a 2 from the floor make 5, or 7 while
// generating, where the floor's part is doubled.
float FloorRewardData::DetermineCurrentMagnificence(bool isGenerationForMagnificence) const {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const float magnificence = FloorArrival::AsHeroesCame("magnificence", player ? player->stats->Magnificence() : 0);
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    return magnificence + (floor ? floor->GeneratedMagnificence * (isGenerationForMagnificence ? 2 : 1) : 0);
}

FloorRewardData::ItemQuality FloorRewardData::GetTargetQualityFromChances(float fran, float dChance, float cChance,
                                                                          float bChance, float aChance, float sChance,
                                                                          bool isGenerationForMagnificence) const {
    // Each test compares with a running sum. With chances of 0.1, 0.3, 0.3, 0.2 and 0.1 the limits
    // are 0.1, 0.4, 0.7 and 0.9, so 0.65 gives B. S has no limit of its own and takes whatever is
    // left, a number at or over the sum included.
    ItemQuality quality = fran < dChance                                 ? ItemQuality::D
                          : fran < dChance + cChance                     ? ItemQuality::C
                          : fran < dChance + cChance + bChance           ? ItemQuality::B
                          : fran < dChance + cChance + bChance + aChance ? ItemQuality::A
                                                                         : ItemQuality::S;
    return MagnificenceConstants::ModifyQualityByMagnificence(
        quality, DetermineCurrentMagnificence(isGenerationForMagnificence), dChance, cChance, bChance);
}

FloorRewardData::ItemQuality FloorRewardData::GetShopTargetQuality(bool useSeedRandom) const {
    float draw = SumShopChances() * (useSeedRandom ? OrvikRandom::GenerationRandomValue() : Random::Value());
    return GetTargetQualityFromChances(draw, D_Shop_Chance, C_Shop_Chance, B_Shop_Chance, A_Shop_Chance, S_Shop_Chance);
}

FloorRewardData::ItemQuality FloorRewardData::GetRandomBossTargetQuality(RandomGenerator* safeRandom) const {
    float draw = SumBossGunChances() * ItemChoice::DrawFrom(safeRandom);
    return GetTargetQualityFromChances(draw, D_BossGun_Chance, C_BossGun_Chance, B_BossGun_Chance, A_BossGun_Chance,
                                       S_BossGun_Chance);
}

FloorRewardData::ItemQuality FloorRewardData::GetRandomTargetQuality(bool isGenerationForMagnificence,
                                                                     bool forceDChanceZero) const {
    // D has to leave the sum as well as the bands. With 0.2 for each quality the sum falls to 0.8
    // and the other four get a quarter each.
    float dChance = forceDChanceZero ? 0 : D_Chest_Chance;
    float sum = dChance + C_Chest_Chance + B_Chest_Chance + A_Chest_Chance + S_Chest_Chance;
    float draw = sum * (isGenerationForMagnificence ? OrvikRandom::GenerationRandomValue() : Random::Value());
    return GetTargetQualityFromChances(draw, dChance, C_Chest_Chance, B_Chest_Chance, A_Chest_Chance, S_Chest_Chance,
                                       isGenerationForMagnificence);
}

FloorRewardData::ItemQuality FloorRewardData::GetRandomRoomTargetQuality() const {
    float draw = SumRoomChances() * Random::Value();
    // Half of the worst ones get better.
    float moved = PassiveItem::IsFlagSetAtAll(ClassInfoOf<AmazingChestAheadItem>) ? D_RoomChest_Chance / 4 : 0;
    // What D loses, C and B gain, so the sum used for the draw still fits. With 0.2 for each,
    // moved is 0.05: D falls to 0.1 while C and B rise to 0.25.
    return GetTargetQualityFromChances(draw, D_RoomChest_Chance - 2 * moved, C_RoomChest_Chance + moved,
                                       B_RoomChest_Chance + moved, A_RoomChest_Chance, S_RoomChest_Chance);
}
