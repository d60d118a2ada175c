/*
 * Gives a player an item straight from its prefab, in one of two ways. A gun goes through the
 * player's inventory, while anything else is instantiated and the copy is told to be picked up.
 * The kind of the prefab alone decides between them.
 */
#include "items/LootEngine.h"

#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "items/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"

DebrisObject* LootEngine::SpawnItem(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection, float force,
                                    bool invalidUntilGrounded, bool doDefaultItemPoof, bool disableHeightBoost,
                                    bool needReplaceRodIzaItem) {
    return NotBuiltYet();
}
void LootEngine::DelayedSpawnItem(float delay, GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                  float force, bool invalidUntilGrounded, bool doDefaultItemPoof,
                                  bool disableHeightBoost) {
    NotBuiltYet();
}
DebrisObject* LootEngine::DropItemWithoutInstantiating(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                                       float force, bool invalidUntilGrounded, bool doDefaultItemPoof,
                                                       bool disablePostprocessing, bool disableHeightBoost) {
    return NotBuiltYet();
}
DebrisObject* LootEngine::SpewLoot(GameObject* itemToSpawn, Vector3 spawnPosition) { return NotBuiltYet(); }
std::vector<Ref<DebrisObject>> LootEngine::SpewLoot(const std::vector<Ref<GameObject>>& itemsToSpawn,
                                                    Vector3 spawnPosition, bool canContainRodIzaItem) {
    return NotBuiltYet();
}
void LootEngine::SpawnHealth(Vector2 centerPoint, int halfHearts, std::optional<Vector2> direction,
                             float startingZForce, float startingHeight) {
    NotBuiltYet();
}
void LootEngine::SpawnCurrency(Vector2 centerPoint, int amountToDrop, bool isMetaCurrency,
                               std::optional<Vector2> direction, std::optional<float> angleVariance,
                               float startingZForce, float startingHeight) {
    NotBuiltYet();
}
void LootEngine::SpawnCurrencyManual(Vector2 centerPoint, int amountToDrop) { NotBuiltYet(); }
GameObject* LootEngine::SpawnZevoraNote(GameObject* note, Vector2 position, RoomHandler* parentRoom, bool doPoof) {
    return NotBuiltYet();
}
void LootEngine::PostprocessGunSpawn(Gun* spawnedGun) { NotBuiltYet(); }
void LootEngine::PostprocessItemSpawn(DebrisObject* item) { NotBuiltYet(); }
// Neither item nor player may be null, as both are used unchecked. The result differs by kind: for
// a gun it is the component on the object handed in, for anything else the new copy, and null if
// that copy is no pickup.
PickupObject* LootEngine::GivePrefabToPlayer(GameObject* item, PlayerController* player, bool loadFromSave) {
    // Guns are sorted out first, before anything is instantiated. The loadFromSave mark plays no
    // part for them.
    if (Gun* gun = item->GetComponent<Gun>()) {
        // The encounter is recorded before the gun is handed over, and also for a character who
        // then gets a random gun instead.
        if (EncounterTrackable* encounter = gun->encounterTrackable()) encounter->HandleEncounter();
        // For such a character the prefab only triggers the change: this gun itself isn't added to
        // the inventory.
        if (player->CharacterUsesRandomGuns)
            player->ChangeToRandomGun();
        else
            player->inventory->AddGunToInventory(gun, true);
        // This is the gun that was asked for, which for a character with random guns needn't be
        // the one now in hand.
        return gun;
    }
    // Pickup changes the item it is called on, so it gets a copy and the prefab stays as it was
    // for the next player. The position hardly matters, since the copy is picked up right away.
    GameObject* copy = GameObject::Instantiate(item, Vector3());
    auto* pickup = copy->GetComponent<PickupObject>();
    if (!pickup) {
        Log::Error("Failed in giving item to player; item {0} is not a pickupObject.", item->Name());
        // Null tells the caller that nothing reached the player.
        return nullptr;
    }
    // Marks an active item as really being in the world; LyingItems reads the same mark to tell
    // one that lies on the floor.
    if (auto* activeItem = As<PlayerItem>(pickup)) activeItem->ForceAsExtant = true;
    // Both marks must be set before Pickup, which runs the item's own code at once and could not
    // see them otherwise.
    pickup->loadFromSave = loadFromSave;
    // Each kind of item can override Pickup, so what happens from here on depends on the class of
    // the copy.
    pickup->Pickup(player);
    return pickup;
}
Gun* LootEngine::TryGiveGunToPlayer(GameObject* item, PlayerController* player, bool attemptForce) {
    return NotBuiltYet();
}
bool LootEngine::TryGivePrefabToPlayer(GameObject* item, PlayerController* player, bool attemptForce) {
    return NotBuiltYet();
}
bool LootEngine::DoAmmoClipCheck(const FloorRewardData* currentRewardData, AmmoDropType& AmmoToDrop) {
    return NotBuiltYet();
}
bool LootEngine::DoAmmoClipCheck(float baseAmmoDropChance) { return NotBuiltYet(); }
LootEngine::ItemQuality LootEngine::GetRandomItemTier() { return NotBuiltYet(); }
PickupObject* LootEngine::GetItemOfTypeAndQuality(const ClassInfo& type, ItemQuality itemQuality,
                                                  GenericLootTable* lootTable, bool anyQuality) {
    return NotBuiltYet();
}
void LootEngine::ClearPerLevelData() { NotBuiltYet(); }
void LootEngine::DoDefaultItemPoof(Vector2 worldPosition, bool ignoreTimeScale, bool muteAudio) { NotBuiltYet(); }
void LootEngine::DoDefaultSynergyPoof(Vector2 worldPosition, bool ignoreTimeScale) { NotBuiltYet(); }
void LootEngine::DoDefaultPurplePoof(Vector2 worldPosition, bool ignoreTimeScale) { NotBuiltYet(); }
