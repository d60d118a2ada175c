#pragma once
#include "engine/Core.h"

class DebrisObject;
class FloorRewardData;
class GenericLootTable;
class Gun;
class PickupObject;
class PlayerController;
class RoomHandler;
class spkBaseSprite;
enum class PickupObjectItemQuality : int;

ENUM(LootEngineAmmoDropType, DEFAULT_AMMO = 0, SPREAD_AMMO = 1);

// Puts pickups into the world or into a player's hands. Items are given as their templates.
struct LootEngine {
    using AmmoDropType = LootEngineAmmoDropType;
    using ItemQuality = PickupObjectItemQuality;

    static constexpr float HIGH_AMMO_THRESHOLD = 0.9f;
    static constexpr float LOW_AMMO_THRESHOLD = 0.1f;
    static constexpr float AMMO_DROP_CHANCE_REDUCTION_FACTOR = 0.05f;

    // --- Into the world ---

    // Throws a copy along the direction. Until it has landed nobody can take it, unless told otherwise.
    static DebrisObject* SpawnItem(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection, float force,
                                   bool invalidUntilGrounded = true, bool doDefaultItemPoof = false,
                                   bool disableHeightBoost = false, bool needReplaceRodIzaItem = true);
    // Throws a copy that was already made.
    static DebrisObject* SpawnInternal(GameObject* spawnedItem, Vector3 spawnPosition, Vector2 spawnDirection,
                                       float force, bool invalidUntilGrounded = true, bool doDefaultItemPoof = false,
                                       bool disablePostprocessing = false, bool disableHeightBoost = false);
    static void DelayedSpawnItem(float delay, GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                 float force, bool invalidUntilGrounded = true, bool doDefaultItemPoof = false,
                                 bool disableHeightBoost = false);
    // Throws the object itself, which somebody had.
    static DebrisObject* DropItemWithoutInstantiating(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                                      float force, bool invalidUntilGrounded = true,
                                                      bool doDefaultItemPoof = false,
                                                      bool disablePostprocessing = false,
                                                      bool disableHeightBoost = false);
    static DebrisObject* SpewLoot(GameObject* itemToSpawn, Vector3 spawnPosition);
    static std::vector<Ref<DebrisObject>> SpewLoot(const std::vector<Ref<GameObject>>& itemsToSpawn,
                                                   Vector3 spawnPosition, bool canContainRodIzaItem);
    static void SpawnHealth(Vector2 centerPoint, int halfHearts, std::optional<Vector2> direction = {},
                            float startingZForce = 4, float startingHeight = 0.05f);
    static void SpawnCurrency(Vector2 centerPoint, int amountToDrop, bool isMetaCurrency = false,
                              std::optional<Vector2> direction = {}, std::optional<float> angleVariance = {},
                              float startingZForce = 4, float startingHeight = 0.05f);
    // Coins that go after a while.
    static void SpawnCurrencyManual(Vector2 centerPoint, int amountToDrop);
    static GameObject* SpawnZevoraNote(GameObject* note, Vector2 position, RoomHandler* parentRoom,
                                       bool doPoof = false);
    static void PostprocessGunSpawn(Gun* spawnedGun);
    static void PostprocessItemSpawn(DebrisObject* item);
    // It collides again.
    static void BecomeViableItem(DebrisObject* debris);
    // The blank that is given in place of a thing that must not be found; any other object itself.
    static GameObject* CheckReplaceRodIzaItem(GameObject* itemPrefab);

    // --- To a player ---

    static PickupObject* GivePrefabToPlayer(GameObject* item, PlayerController* player, bool loadFromSave = false);
    // What doesn't fit drops to the floor, unless it is forced. The gun is null then, the other false.
    static Gun* TryGiveGunToPlayer(GameObject* item, PlayerController* player, bool attemptForce = false);
    static bool TryGivePrefabToPlayer(GameObject* item, PlayerController* player, bool attemptForce = false);

    // --- Choice ---

    // Whether ammo drops now, and which.
    static bool DoAmmoClipCheck(const FloorRewardData* currentRewardData, AmmoDropType& AmmoToDrop);
    static bool DoAmmoClipCheck(float baseAmmoDropChance);
    static ItemQuality GetRandomItemTier();
    // A class of pickups from the table, or from all there are; of a lower quality when there is none of this one.
    template <class T>
    static T* GetItemOfTypeAndQuality(ItemQuality itemQuality, GenericLootTable* lootTable, bool anyQuality = false) {
        return As<T>(GetItemOfTypeAndQuality(ClassInfoOf<T>, itemQuality, lootTable, anyQuality));
    }
    static PickupObject* GetItemOfTypeAndQuality(const ClassInfo& type, ItemQuality itemQuality,
                                                 GenericLootTable* lootTable, bool anyQuality = false);
    template <class T>
    static std::vector<T*> GetItemsOfQualityFromList(const std::vector<T*>& validObjects, ItemQuality quality) {
        std::vector<T*> items = validObjects;
        std::erase_if(items, [quality](const T* item) { return item->quality != quality; });
        return items;
    }
    static void ClearPerLevelData();

    // --- Puffs ---

    static void DoDefaultItemPoof(Vector2 worldPosition, bool ignoreTimeScale = false, bool muteAudio = false,
                                  float heightOffGround = 5);
    static void DoDefaultSynergyPoof(Vector2 worldPosition, bool ignoreTimeScale = false);
    static void DoDefaultPurplePoof(Vector2 worldPosition, bool ignoreTimeScale = false);
    // Sparkles where something is taken.
    static void DoPickupSparkles(const spkBaseSprite* picture, float heightOffGround = 0);
};
