/*
 * Holds the reward settings of one or more floors and draws qualities from them. The chances come
 * in four sets of five, for chests, rooms, bosses and shops, and each draw is scaled by the sum of
 * its set, so a set need not add up to 1. GetTargetQualityFromChances is the shared end of the
 * four draws.
 */
#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/Core.h"

class GenericLootTable;
class RandomGenerator;
enum class PickupObjectItemQuality : int;

// What a boss leaves besides its reward.
struct TertiaryBossRewardSet {
    std::string annotation = "reward";
    float weight = 1;
    std::vector<int> dropIds;
};

// The rewards of some floors. The chances of the five qualities are relative to each other.
class FloorRewardData : public Object {
public:
    using ItemQuality = PickupObjectItemQuality;

    std::string Annotation;
    // These are flags: one record can serve several floors, and RewardManifest goes through each
    // one that is set.
    GlobalDungeonDataValidTilesets AssociatedTilesets{};
    float AverageCurrencyDropsThisFloor = 60;
    float CurrencyDropsStandardDeviation = 15;
    float MinimumCurrencyDropsThisFloor = 40;
    float D_Chest_Chance = 0.2f;
    float C_Chest_Chance = 0.2f;
    float B_Chest_Chance = 0.2f;
    float A_Chest_Chance = 0.2f;
    float S_Chest_Chance = 0.2f;
    // The chance that clearing a room gives a chest; it grows with every room that gives none.
    float ChestSystem_ChestChanceLowerBound = 0.01f;
    float ChestSystem_ChestChanceUpperBound = 0.2f;
    float ChestSystem_Increment = 0.03f;
    float GunVersusItemPercentChance = 0.5f;
    float PercentOfRoomClearRewardsThatAreChests = 0.2f;
    Ref<GenericLootTable> SingleItemRewardTable;
    float FloorChanceToDropAmmo = 0.0625f;
    float FloorChanceForSpreadAmmo = 0.5f;
    float D_RoomChest_Chance = 0.2f;
    float C_RoomChest_Chance = 0.2f;
    float B_RoomChest_Chance = 0.2f;
    float A_RoomChest_Chance = 0.2f;
    float S_RoomChest_Chance = 0.2f;
    float D_BossGun_Chance = 0.1f;
    float C_BossGun_Chance = 0.3f;
    float B_BossGun_Chance = 0.3f;
    float A_BossGun_Chance = 0.2f;
    float S_BossGun_Chance = 0.1f;
    // The chances are laid end to end from D to S. With these defaults D ends at 0.1 and C at 0.4,
    // so a draw of 0.35 gives C before magnificence is applied.
    float D_Shop_Chance = 0.1f;
    float C_Shop_Chance = 0.3f;
    float B_Shop_Chance = 0.3f;
    float A_Shop_Chance = 0.2f;
    float S_Shop_Chance = 0.1f;
    float ReplaceFirstRewardWithPickup = 0.2f;
    int MinMetaCurrencyFromBoss = 0;
    int MaxMetaCurrencyFromBoss = 0;
    std::vector<TertiaryBossRewardSet> TertiaryBossRewardSets;

    // GetRandomTargetQuality adds up its own sum instead, since it may leave out D.
    float SumChances() const {
        return D_Chest_Chance + C_Chest_Chance + B_Chest_Chance + A_Chest_Chance + S_Chest_Chance;
    }
    float SumRoomChances() const {
        return D_RoomChest_Chance + C_RoomChest_Chance + B_RoomChest_Chance + A_RoomChest_Chance + S_RoomChest_Chance;
    }
    float SumBossGunChances() const {
        return D_BossGun_Chance + C_BossGun_Chance + B_BossGun_Chance + A_BossGun_Chance + S_BossGun_Chance;
    }
    float SumShopChances() const {
        return D_Shop_Chance + C_Shop_Chance + B_Shop_Chance + A_Shop_Chance + S_Shop_Chance;
    }

    // The more good things the players found, the less likely are more of them.
    float DetermineCurrentMagnificence(bool isGenerationForMagnificence = false) const;
    // fran has to lie between 0 and the sum of the five chances passed with it; a plain number
    // from 0 to 1 fits only if they add up to 1.
    ItemQuality GetTargetQualityFromChances(float fran, float dChance, float cChance, float bChance, float aChance,
                                            float sChance, bool isGenerationForMagnificence = false) const;
    ItemQuality GetShopTargetQuality(bool useSeedRandom = false) const;
    ItemQuality GetRandomBossTargetQuality(RandomGenerator* safeRandom = nullptr) const;
    // isGenerationForMagnificence also picks the source of the random number, besides doubling the
    // floor's magnificence.
    ItemQuality GetRandomTargetQuality(bool isGenerationForMagnificence = false, bool forceDChanceZero = false) const;
    ItemQuality GetRandomRoomTargetQuality() const;
};
