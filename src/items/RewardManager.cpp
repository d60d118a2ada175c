/*
 * Names the fields of the RewardManager asset to CLASS and defines its methods, which pass
 * straight to NotBuiltYet(). By their signatures they fall into groups: some return a reward as a
 * GameObject, some answer questions about a PickupObject, some return a Chest, and the last ones
 * deal with seeded manifests. Lists of excluded objects and random generators come in from the
 * caller.
 */
#include "items/RewardManager.h"

// The field FloorRewardData shares its name with a type at global scope, which the return types
// below therefore write with a leading ::.
CLASS(RewardManager, Asset, FloorRewardData, D_Chest, C_Chest, B_Chest, A_Chest, S_Chest, Rainbow_Chest, Synergy_Chest,
      BeeBee_Chest, GunsLootTable, ItemsLootTable, BossGoldCoinChance, PowerfulGoldCoinChance, NormalGoldCoinChance,
      RobotMinCurrencyPerHealthItem, RobotMaxCurrencyPerHealthItem, GlobalSynerchestChance, SynergyCompletionMultiplier,
      SynergyCompletionIgnoresQualities, EarlyChestChanceIfNotChump, RoomClearRainbowChance, FullHeartIdPrefab,
      HalfHeartIdPrefab, SinglePlayerPickupIncrementModifier, CoopPickupIncrementModifier, CoopAmmoChanceModifier,
      GunMimicMimicGunChance, DuzevudirsChances, ChanceBulletChances, WallMimicChances, OneOrTwoHeartMagMultiplier,
      ThreeOrMoreHeartMagMultiplier, ChestDowngradeChance, ChestHalfHeartChance, ChestJunkChance, ChestExplosionChance,
      ChestDezizaUnlockedChance, HasKeyJunkMultiplier, HasDezizaJunkMultiplier, FacelessCultistGuid,
      FacelessChancePerFloor, ZevoraNotePostRainbow, ZevoraNoteChest, ZevoraNoteOtherSource, ZevoraNoteMimic,
      ZevoraNoteShop, ZevoraNoteBoss, PhaseSpiderGUID, DiceletGUID, DisplacerBeastGUID, GraspmasterGUID);

PickupObject* RewardManager::FullHeartPrefab() const { return NotBuiltYet(); }
PickupObject* RewardManager::HalfHeartPrefab() const { return NotBuiltYet(); }
::FloorRewardData* RewardManager::GetRewardDataForFloor(ValidTilesets targetTileset) const { return NotBuiltYet(); }
::FloorRewardData* RewardManager::CurrentRewardData() const { return NotBuiltYet(); }
// Both lists of excluded objects are const references, so a caller's lists stay as they are and
// can be used again for the next item.
GameObject* RewardManager::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                            ItemQuality targetQuality,
                                            const std::vector<Ref<GameObject>>& excludedObjects,
                                            bool ignorePlayerTraits, RandomGenerator* safeRandom, bool bossStyle,
                                            const std::vector<Ref<GameObject>>& additionalExcludedObjects,
                                            bool forceSynergyCompletion, RewardSource rewardSource, bool isShopUse) {
    return NotBuiltYet();
}
// Takes no player, unlike GetItemForPlayer, though the flag about player traits is there in both.
GameObject* RewardManager::GetRawItem(GenericLootTable* tableToUse, ItemQuality targetQuality,
                                      const std::vector<Ref<GameObject>>& excludedObjects, bool ignorePlayerTraits,
                                      RandomGenerator* safeRandom) {
    return NotBuiltYet();
}
// completesSynergy is an answer the caller must already have, as it is passed in and not returned.
// The prefab is const, so the check cannot alter it.
bool RewardManager::CheckQualityForItem(const PickupObject* prefab, PlayerController* player, ItemQuality targetQuality,
                                        bool completesSynergy, RewardSource source) {
    return NotBuiltYet();
}
float RewardManager::GetMultiplierForItem(const PickupObject* prefab, PlayerController* player, bool completesSynergy) {
    return NotBuiltYet();
}
// forceGun and forceItem are separate flags, so the signature lets a caller set both, or neither.
GameObject* RewardManager::GetRewardObjectShopStyle(PlayerController* player, bool forceGun, bool forceItem,
                                                    const std::vector<Ref<GameObject>>& excludedObjects) {
    return NotBuiltYet();
}
GameObject* RewardManager::GetShopItemRedudizaruzIvuStyle(const std::vector<Ref<GameObject>>& excludedObjects,
                                                          RandomGenerator* safeRandom) {
    return NotBuiltYet();
}
GameObject* RewardManager::GetRewardObjectBossStyle(PlayerController* player) { return NotBuiltYet(); }
bool RewardManager::IsBossRewardForcedGun() const { return NotBuiltYet(); }
GameObject* RewardManager::GetRewardItemVekkStyle(PlayerController* player, bool bossStyle) { return NotBuiltYet(); }
GameObject* RewardManager::GetRewardObjectVekkStyle(PlayerController* player) { return NotBuiltYet(); }
// The return type needs its RewardManager:: prefix because it stands before the method's name.
// Parameters come after it and can say ItemQuality alone.
RewardManager::ItemQuality RewardManager::GetVekkStyleItemQuality() const { return NotBuiltYet(); }
// The list is a plain reference, open to change in place and still owned by the caller. The const
// covers the manager, not the list.
void RewardManager::ExcludeUnfinishedGunIfNecessary(std::vector<Ref<GameObject>>& excluded) const { NotBuiltYet(); }
// Takes the same type of list as the method above, so one vector can go through both and then
// serve as excludedObjects.
void RewardManager::BuildExcludedShopList(std::vector<Ref<GameObject>>& excluded) const { NotBuiltYet(); }
DebrisObject* RewardManager::SpawnTotallyRandomItem(Vector2 position, ItemQuality startQuality,
                                                    ItemQuality endQuality) {
    return NotBuiltYet();
}
// This overload is for callers that have no use for usesStartingItem; the next one takes it as
// well.
bool RewardManager::PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab) {
    return NotBuiltYet();
}
// usesStartingItem needs a bool variable of the caller's, which the call is able to change beside
// returning its own answer.
bool RewardManager::PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab,
                                                              bool& usesStartingItem) {
    return NotBuiltYet();
}
// Has no player parameter, but takes usesStartingItem by reference in the same way.
bool RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(const PickupObject* prefab, bool& usesStartingItem) {
    return NotBuiltYet();
}
bool RewardManager::TestItemWouldCompleteSpecificSynergy(const AdvancedSynergyEntry* entry,
                                                         const PickupObject* newPickup) {
    return NotBuiltYet();
}
// Takes a number, where the tests above take a pointer to the pickup.
bool RewardManager::AnyPlayerHasItem(int id) { return NotBuiltYet(); }
Chest* RewardManager::GetTargetChestPrefab(ItemQuality targetQuality) const { return NotBuiltYet(); }
// Goes the opposite way to GetTargetChestPrefab: from a chest to a quality.
RewardManager::ItemQuality RewardManager::GetQualityFromChest(const Chest* c) const { return NotBuiltYet(); }
// Chest positions are whole numbers, whereas SpawnTotallyRandomItem takes a Vector2 with
// fractions.
Chest* RewardManager::SpawnRoomClearChestAt(IntVector2 position) { return NotBuiltYet(); }
Chest* RewardManager::SpawnRewardChestAt(IntVector2 position, float overrideGunVsItemChance,
                                         ItemQuality excludedQuality) {
    return NotBuiltYet();
}
Chest* RewardManager::SpawnTotallyRandomChest(IntVector2 position) { return NotBuiltYet(); }
// targetQuality is optional, so std::nullopt can say that no quality was asked for without using
// up one of the ItemQuality values. It has to be tested before it is read.
Chest* RewardManager::GenerationSpawnRewardChestAt(IntVector2 positionInRoom, RoomHandler* targetRoom,
                                                   std::optional<ItemQuality> targetQuality,
                                                   float overrideMimicChance) {
    return NotBuiltYet();
}
FloorRewardManifest* RewardManager::GetSeededManifestForCurrentFloor() const { return NotBuiltYet(); }
bool RewardManager::IsItemInSeededManifests(const PickupObject* testItem) const { return NotBuiltYet(); }
// The list holds PickupObject Refs, so a vector of GameObject Refs like those used for excluded
// objects cannot be passed here.
GameObject* RewardManager::GetRewardObjectForBossSeeded(const std::vector<Ref<PickupObject>>& AlreadyGenerated,
                                                        bool forceGun) {
    return NotBuiltYet();
}
