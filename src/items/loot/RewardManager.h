#pragma once
#include "bosses/enemies/BonusEnemySpawns.h"
#include "core/IntVector2.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"
#include "items/loot/FloorRewardData.h"

class AdvancedSynergyEntry;
class Chest;
class DebrisObject;
class FloorRewardManifest;
class PickupObject;
class PlayerController;
class RoomHandler;

ENUM(RewardManagerRewardSource, UNSPECIFIED = 0, BOSS_PEDESTAL = 1);

// Chooses what players find: which guns and items, of which quality, in which chests. Null when nothing fits.
class RewardManager : public Asset {
public:
    using ItemQuality = PickupObjectItemQuality;
    using RewardSource = RewardManagerRewardSource;
    using ValidTilesets = GlobalDungeonDataValidTilesets;

    std::vector<Ref<::FloorRewardData>> FloorRewardData;  // the first stands in for floors that have none
    Ref<Chest> D_Chest;
    Ref<Chest> C_Chest;
    Ref<Chest> B_Chest;
    Ref<Chest> A_Chest;
    Ref<Chest> S_Chest;
    Ref<Chest> Rainbow_Chest;
    Ref<Chest> Synergy_Chest;
    Ref<Chest> BeeBee_Chest;
    Ref<GenericLootTable> GunsLootTable;
    Ref<GenericLootTable> ItemsLootTable;
    float BossGoldCoinChance = 0.0003f;
    float PowerfulGoldCoinChance = 0.000125f;
    float NormalGoldCoinChance = 5e-5f;
    int RobotMinCurrencyPerHealthItem = 5;
    int RobotMaxCurrencyPerHealthItem = 10;
    float GlobalSynerchestChance = 0.02f;
    bool SynergyCompletionIgnoresQualities = false;
    float EarlyChestChanceIfNotChump = 0.2f;
    float RoomClearRainbowChance = 0.0001f;
    int FullHeartIdPrefab = -1;
    int HalfHeartIdPrefab = -1;
    float SinglePlayerPickupIncrementModifier = 1.25f;
    float CoopPickupIncrementModifier = 1.5f;
    float CoopAmmoChanceModifier = 1.5f;
    float GunMimicMimicGunChance = 0.001f;
    BonusEnemySpawns DuzevudirsChances;
    BonusEnemySpawns ChanceBulletChances;
    BonusEnemySpawns WallMimicChances;
    // For the weight of items that give hearts, once some were taken.
    float OneOrTwoHeartMagMultiplier = 0.333f;
    float ThreeOrMoreHeartMagMultiplier = 0.1f;
    // What is left of a chest that is broken instead of opened.
    float ChestDowngradeChance = 0.25f;
    float ChestHalfHeartChance = 0.2f;
    float ChestJunkChance = 0.45f;
    float ChestExplosionChance = 0.1f;
    float ChestDezizaUnlockedChance = 0.05f;
    float HasKeyJunkMultiplier = 3;
    float HasDezizaJunkMultiplier = 1.5f;
    std::string FacelessCultistGuid;
    float FacelessChancePerFloor = 0.15f;
    Ref<GameObject> ZevoraNotePostRainbow;
    Ref<GameObject> ZevoraNoteChest;
    Ref<GameObject> ZevoraNoteOtherSource;
    Ref<GameObject> ZevoraNoteMimic;
    Ref<GameObject> ZevoraNoteBoss;

    // How many items that give hearts were taken in this run.
    static inline float AdditionalHeartTierMagnificence = 0;

    PickupObject* FullHeartPrefab() const;
    PickupObject* HalfHeartPrefab() const;
    ::FloorRewardData* GetRewardDataForFloor(ValidTilesets targetTileset) const;
    ::FloorRewardData* CurrentRewardData() const;

    // Give the chances of the first floor data to another one.
    void CopyBossGunChancesFromTierZero(int targetTier);
    void CopyShopChancesFromTierZero(int targetTier);
    void CopyChestChancesFromTierZero(int targetTier);
    void CopyDropChestChancesFromTierZero(int targetTier);
    void CopyTertiaryBossSpawnsFromTierZero(int targetTier);

    // --- Items ---

    // Of a quality, weighted by what the player has.
    GameObject* GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse, ItemQuality targetQuality,
                                 const std::vector<Ref<GameObject>>& excludedObjects, bool ignorePlayerTraits = false,
                                 RandomGenerator* safeRandom = nullptr, bool bossStyle = false,
                                 const std::vector<Ref<GameObject>>& additionalExcludedObjects = {},
                                 bool forceSynergyCompletion = false,
                                 RewardSource rewardSource = RewardSource::UNSPECIFIED, bool isShopUse = false);
    GameObject* GetRawItem(GenericLootTable* tableToUse, ItemQuality targetQuality,
                           const std::vector<Ref<GameObject>>& excludedObjects, bool ignorePlayerTraits = false,
                           RandomGenerator* safeRandom = nullptr);
    static bool CheckQualityForItem(const PickupObject* prefab, PlayerController* player, ItemQuality targetQuality,
                                    bool completesSynergy, RewardSource source);
    static float GetMultiplierForItem(const PickupObject* prefab, PlayerController* player, bool completesSynergy);

    GameObject* GetRewardObjectShopStyle(PlayerController* player, bool forceGun = false, bool forceItem = false,
                                         const std::vector<Ref<GameObject>>& excludedObjects = {});
    GameObject* GetShopItemRedudizaruzIvuStyle(const std::vector<Ref<GameObject>>& excludedObjects,
                                               RandomGenerator* safeRandom = nullptr);
    static constexpr float ItemVsGunChanceBossReward = 0.625f;
    GameObject* GetRewardObjectBossStyle(PlayerController* player);
    bool IsBossRewardForcedGun() const;
    GameObject* GetRewardItemVekkStyle(PlayerController* player, bool bossStyle = false);
    GameObject* GetRewardObjectVekkStyle(PlayerController* player);
    ItemQuality GetVekkStyleItemQuality() const;
    void ExcludeUnfinishedGunIfNecessary(std::vector<Ref<GameObject>>& excluded) const;
    void BuildExcludedShopList(std::vector<Ref<GameObject>>& excluded) const;
    DebrisObject* SpawnTotallyRandomItem(Vector2 position, ItemQuality startQuality, ItemQuality endQuality);

    // --- Synergies that an item would complete ---

    static bool PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab);
    static bool PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab,
                                                          bool& usesStartingItem);
    static bool AnyPlayerHasItemInSynergyContainingOtherItem(const PickupObject* prefab, bool& usesStartingItem);
    static bool TestItemWouldCompleteSpecificSynergy(const AdvancedSynergyEntry* entry, const PickupObject* newPickup);
    static bool AnyPlayerHasItem(int id);

    // --- Chests, at cells of the floor ---

    Chest* GetTargetChestPrefab(ItemQuality targetQuality) const;
    // EXCLUDED for special chests.
    ItemQuality GetQualityFromChest(const Chest* c) const;
    static bool CompareChest(const Chest* c1, const Chest* c2);  // by the chances of their loot
    Chest* SpawnRoomClearChestAt(IntVector2 position);
    // As the floor has it, unless the chance of a gun is given.
    Chest* SpawnRewardChestAt(IntVector2 position, float overrideGunVsItemChance = -1,
                              ItemQuality excludedQuality = {});
    Chest* SpawnTotallyRandomChest(IntVector2 position);
    // While the floor is made; the position is relative to the room.
    Chest* GenerationSpawnRewardChestAt(IntVector2 positionInRoom, RoomHandler* targetRoom,
                                        std::optional<ItemQuality> targetQuality = {}, float overrideMimicChance = -1);
    // Of which kind its things are.
    void SetLoot(Chest* chest, bool isGun) const;

    // --- Seeded runs ---

    Dictionary<ValidTilesets, Ref<FloorRewardManifest>> SeededRunManifests;
    FloorRewardManifest* GetSeededManifestForCurrentFloor() const;
    bool IsItemInSeededManifests(const PickupObject* testItem) const;
    GameObject* GetRewardObjectForBossSeeded(const std::vector<Ref<PickupObject>>& AlreadyGenerated, bool forceGun);
    GameObject* GetItemForSeededRun(GenericLootTable* tableToUse, ItemQuality targetQuality,
                                    const std::vector<Ref<PickupObject>>& AlreadyGeneratedItems,
                                    RandomGenerator* safeRandom, bool bossStyle = false);

private:
    // Of the floor that is generated, else of the one that is played.
    static ValidTilesets CurrentTileset();
    void CopyFromTierZero(int targetTier, std::initializer_list<float ::FloorRewardData::*> fields);
    Chest* SpawnInternal(IntVector2 position, float gunVersusItemPercentChance, ItemQuality targetQuality,
                         Chest* overrideChestPrefab = nullptr) const;
    bool IsNextChestForGun(const ::FloorRewardData& floorData) const;
};
