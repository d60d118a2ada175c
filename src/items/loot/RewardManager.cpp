/*
 * Finds the reward data that applies to a floor and lets one floor's data take over chances from
 * another. A lookup starts with the tileset of the floor that the game manager reports and then
 * searches FloorRewardData. Copying writes into the data objects themselves, so whoever holds the
 * same object sees the change. Entry 0 has two roles: it is the fallback of the lookup and the
 * source of the copies.
 */
#include "items/loot/RewardManager.h"

#include <ranges>

#include "dungeon/Dungeon.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunStatic.h"

CLASS(RewardManager, Asset, FloorRewardData, D_Chest, C_Chest, B_Chest, A_Chest, S_Chest, Rainbow_Chest, Synergy_Chest,
      BeeBee_Chest, GunsLootTable, ItemsLootTable, BossGoldCoinChance, PowerfulGoldCoinChance, NormalGoldCoinChance,
      RobotMinCurrencyPerHealthItem, RobotMaxCurrencyPerHealthItem, GlobalSynerchestChance,
      SynergyCompletionIgnoresQualities, EarlyChestChanceIfNotChump, RoomClearRainbowChance, FullHeartIdPrefab,
      HalfHeartIdPrefab, SinglePlayerPickupIncrementModifier, CoopPickupIncrementModifier, CoopAmmoChanceModifier,
      GunMimicMimicGunChance, DuzevudirsChances, ChanceBulletChances, WallMimicChances, OneOrTwoHeartMagMultiplier,
      ThreeOrMoreHeartMagMultiplier, ChestDowngradeChance, ChestHalfHeartChance, ChestJunkChance, ChestExplosionChance,
      ChestDezizaUnlockedChance, HasKeyJunkMultiplier, HasDezizaJunkMultiplier, FacelessCultistGuid,
      FacelessChancePerFloor, ZevoraNotePostRainbow, ZevoraNoteChest, ZevoraNoteOtherSource, ZevoraNoteMimic,
      ZevoraNoteBoss);
RUN_STATIC(RewardManager::AdditionalHeartTierMagnificence);

PickupObject* RewardManager::FullHeartPrefab() const { return PickupObjectDatabase::GetById(FullHeartIdPrefab); }
PickupObject* RewardManager::HalfHeartPrefab() const { return PickupObjectDatabase::GetById(HalfHeartIdPrefab); }

::FloorRewardData* RewardManager::GetRewardDataForFloor(ValidTilesets targetTileset) const {
    // Searched from the back, so the last match wins: if entries 1 and 3 both cover the tileset,
    // entry 3 is returned.
    for (::FloorRewardData* data : std::views::reverse(FloorRewardData))
        if (HasFlag(data->AssociatedTilesets, targetTileset)) return data;
    // An empty list gives null. The chest methods dereference the result unchecked, so they need
    // at least one entry.
    return FloorRewardData.empty() ? nullptr : FloorRewardData.front().Get();
}

RewardManager::ValidTilesets RewardManager::CurrentTileset() {
    const Dungeon* floor = GameManager::Instance()->BestGenerationDungeonPrefab();
    // Without a floor the lookup goes on with a value-initialized tileset instead of stopping
    // here.
    return floor ? floor->tileIndices.tilesetId : ValidTilesets{};
}

::FloorRewardData* RewardManager::CurrentRewardData() const { return GetRewardDataForFloor(CurrentTileset()); }

// --- Authoring ---

void RewardManager::CopyFromTierZero(int targetTier, std::initializer_list<float ::FloorRewardData::*> fields) {
    // The fields are pointers to float members, so one loop serves the different groups of
    // chances. Indices aren't checked: entry 0 must exist and targetTier must be a valid index.
    // Tier 0 as target changes nothing.
    for (float ::FloorRewardData::* field : fields) FloorRewardData[targetTier]->*field = FloorRewardData[0]->*field;
}

void RewardManager::CopyBossGunChancesFromTierZero(int targetTier) {
    using Data = ::FloorRewardData;
    CopyFromTierZero(targetTier, {&Data::D_BossGun_Chance, &Data::C_BossGun_Chance, &Data::B_BossGun_Chance,
                                  &Data::A_BossGun_Chance, &Data::S_BossGun_Chance});
}

void RewardManager::CopyShopChancesFromTierZero(int targetTier) {
    using Data = ::FloorRewardData;
    CopyFromTierZero(targetTier, {&Data::D_Shop_Chance, &Data::C_Shop_Chance, &Data::B_Shop_Chance,
                                  &Data::A_Shop_Chance, &Data::S_Shop_Chance});
}

void RewardManager::CopyChestChancesFromTierZero(int targetTier) {
    using Data = ::FloorRewardData;
    CopyFromTierZero(targetTier, {&Data::D_Chest_Chance, &Data::C_Chest_Chance, &Data::B_Chest_Chance,
                                  &Data::A_Chest_Chance, &Data::S_Chest_Chance});
}

void RewardManager::CopyDropChestChancesFromTierZero(int targetTier) {
    using Data = ::FloorRewardData;
    // The RoomChest chances are separate from the Chest chances above; copying one group leaves
    // the other as it was.
    CopyFromTierZero(targetTier, {&Data::D_RoomChest_Chance, &Data::C_RoomChest_Chance, &Data::B_RoomChest_Chance,
                                  &Data::A_RoomChest_Chance, &Data::S_RoomChest_Chance});
}

void RewardManager::CopyTertiaryBossSpawnsFromTierZero(int targetTier) {
    // The assignment replaces the target's own sets instead of adding to them.
    FloorRewardData[targetTier]->TertiaryBossRewardSets = FloorRewardData[0]->TertiaryBossRewardSets;
}
