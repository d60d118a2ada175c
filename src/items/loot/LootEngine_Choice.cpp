// What goes straight to a player, and what is drawn.
#include "actors/HealthHaver.h"
#include "combat/guns/ContentTeaserGun.h"
#include "combat/guns/GunInventory.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/MarkerItems.h"
#include "items/active/PlayerItem.h"
#include "items/loot/FloorRewardData.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"

// --- To a player ---

static PickupObject* GiveItem(GameObject* item, PlayerController* player, bool loadFromSave) {
    // The argument is a template, so the player gets this copy and the template stays as it was.
    GameObject* copy = GameObject::Instantiate(item, Vector3());
    auto* pickup = copy->GetComponent<PickupObject>();
    if (!pickup) {
        Log::Error("Failed in giving item to player; item {0} is not a pickupObject.", item->Name());
        // Without this the useless copy would stay in the world. The null result becomes false in
        // TryGivePrefabToPlayer.
        copy->Destroy();
        return nullptr;
    }
    // This has to be set before Pickup runs, as do the load flags below.
    if (auto* activeItem = As<PlayerItem>(pickup)) activeItem->ForceAsExtant = true;
    pickup->loadFromSave = loadFromSave || player->IsRemotePlayer();  // its first benefits are the partner's own
    pickup->Pickup(player);
    return pickup;
}

// Guns skip GiveItem: the inventory is handed the template's gun, and that same template gun is
// returned, not the one the player now holds. There is no check for room. A character with random
// guns gets a change of gun instead, yet the given gun is still returned.
PickupObject* LootEngine::GivePrefabToPlayer(GameObject* item, PlayerController* player, bool loadFromSave) {
    auto* gun = item->GetComponent<Gun>();
    if (!gun) return GiveItem(item, player, loadFromSave);
    if (EncounterTrackable* encounter = gun->encounterTrackable()) encounter->HandleEncounter();
    if (player->CharacterUsesRandomGuns)
        player->ChangeToRandomGun();
    else
        player->inventory->AddGunToInventory(gun, true);
    return gun;
}

// Another gun of the same kind takes its ammunition.
static bool HasRoomFor(const Gun* gun, const PlayerController* player) {
    const GunInventory& inventory = *player->inventory;
    // A maximum of 0 or less means no limit. With a maximum of 2 and two guns held, the answer
    // depends on an owned copy: 50 of 100 rounds leaves room, 100 of 100 does not.
    if (inventory.maxGuns <= 0 || static_cast<int>(inventory.AllGuns().size()) < inventory.maxGuns) return true;
    const Gun* owned = inventory.GetOwnedCopy(gun);
    return owned && owned->ammo < owned->AdjustedMaxAmmo();
}

static void DropAtFeet(GameObject* item, const PlayerController* player) {
    LootEngine::SpewLoot(item, player->specRigidbody()->UnitCenter());
}

// Unlike GivePrefabToPlayer, this returns what the inventory gives back and pays no heed to random
// guns. Null also comes back for an item without a Gun.
Gun* LootEngine::TryGiveGunToPlayer(GameObject* item, PlayerController* player, bool attemptForce) {
    auto* gun = item->GetComponent<Gun>();
    if (!gun) return nullptr;
    // This comes before the encounter is handled, so a gun that only drops to the floor is not
    // counted as encountered here.
    if (!attemptForce && !HasRoomFor(gun, player)) {
        DropAtFeet(item, player);
        return nullptr;
    }
    if (EncounterTrackable* encounter = gun->encounterTrackable()) encounter->HandleEncounter();
    return player->inventory->AddGunToInventory(gun, true);
}

bool LootEngine::TryGivePrefabToPlayer(GameObject* item, PlayerController* player, bool attemptForce) {
    if (item->GetComponent<Gun>()) return TryGiveGunToPlayer(item, player, attemptForce);
    // The limit matters only for a PlayerItem; other pickups go through however many active items
    // are held.
    bool isFull = static_cast<int>(player->activeItems.size()) >= player->maxActiveItemsHeld;
    if (item->GetComponent<PlayerItem>() && isFull && !attemptForce) {
        DropAtFeet(item, player);
        return false;
    }
    return GiveItem(item, player, false);
}

// --- Ammunition ---

static bool NeedsAmmo(const PlayerController* player) {
    // One gun with finite ammunition is enough, even a full one. Empty player slots and players
    // without an inventory count as no need.
    return player && player->inventory && std::ranges::any_of(player->inventory->AllGuns(), [](const Gun* gun) {
               return gun && !gun->InfiniteAmmo();
           });
}

bool LootEngine::DoAmmoClipCheck(float baseAmmoDropChance) {
    GameManager* game = GameManager::Instance();
    float chance = baseAmmoDropChance;
    if (GameManager::IsLocalCoop()) chance *= game->RewardManager()->CoopAmmoChanceModifier;
    // Curse adds up to half: a base of 0.1 becomes 0.125 at curse 5 and 0.15 from curse 10 on.
    chance *= 1 + 0.5f * Mathf::Clamp01(static_cast<float>(PlayerStats::GetTotalCurse()) / 10);
    // The strict comparison below makes a chance of 0 fail even when the draw is 0.
    if (!std::ranges::any_of(game->AllPlayers(), NeedsAmmo)) chance = 0;
    return Random::Value() < chance;
}

bool LootEngine::DoAmmoClipCheck(const FloorRewardData* currentRewardData, AmmoDropType& AmmoToDrop) {
    // Set first, so the caller has a defined type even when nothing drops.
    AmmoToDrop = AmmoDropType::DEFAULT_AMMO;
    if (!DoAmmoClipCheck(currentRewardData->FloorChanceToDropAmmo)) return false;
    // A second, separate draw: if ammo drops with 0.1 and spread has 0.3, spread ammo comes in
    // 0.03 of the checks.
    if (Random::Value() < currentRewardData->FloorChanceForSpreadAmmo) AmmoToDrop = AmmoDropType::SPREAD_AMMO;
    return true;
}

// --- Choice ---

LootEngine::ItemQuality LootEngine::GetRandomItemTier() { return static_cast<ItemQuality>(Random::Range(0, 6)); }

// Without a table the whole database is the source, less the teaser items and guns.
static std::vector<PickupObject*> PickupsOf(GenericLootTable* table, const ClassInfo& type) {
    std::vector<PickupObject*> pickups;
    if (table) {
        for (WeightedGameObject& entry : table->GetCompiledRawItems())
            if (GameObject* object = entry.gameObject())
                if (auto* pickup = object->GetComponent<PickupObject>()) pickups.push_back(pickup);
    } else {
        for (const PickupObject* sketch : PickupObjectDatabase::Instance()->Sketches())
            if (sketch->GetClass().Is(type) && !Is<ContentTeaserItem>(sketch) && !Is<ContentTeaserGun>(sketch))
                pickups.push_back(PickupObjectDatabase::GetById(sketch->PickupObjectId));
    }
    // For table entries this is the only check of the type; for the database it also removes ids
    // that gave no pickup.
    std::erase_if(pickups, [&](const PickupObject* pickup) { return !pickup || !pickup->GetClass().Is(type); });
    return pickups;
}

PickupObject* LootEngine::GetItemOfTypeAndQuality(const ClassInfo& type, ItemQuality itemQuality,
                                                  GenericLootTable* lootTable, bool anyQuality) {
    std::vector<PickupObject*> candidates = PickupsOf(lootTable, type);
    // A pickup without an encounter trackable has only its prerequisites to meet.
    std::erase_if(candidates, [](const PickupObject* pickup) {
        const EncounterTrackable* encounter = pickup->encounterTrackable();
        return !pickup->PrerequisitesMet() ||
               (encounter && GameStatsManager::Instance()->QueryEncounterableDifferentiator(encounter) > 0);
    });
    // Table weights play no part: each entry is equally likely, so one listed twice counts double.
    // The list must not be empty, which both callers check first.
    auto drawFrom = [](const std::vector<PickupObject*>& pickups) {
        return pickups[Random::Range(0, static_cast<int>(pickups.size()))];
    };
    if (candidates.empty()) return nullptr;
    if (anyQuality) return drawFrom(candidates);
    // The search only goes down: 3 tries 3, 2, 1, then 0. Qualities below 0 can be drawn only with
    // anyQuality.
    for (int quality = static_cast<int>(itemQuality); quality >= 0; --quality) {
        std::vector<PickupObject*> fitting = GetItemsOfQualityFromList(candidates, static_cast<ItemQuality>(quality));
        if (!fitting.empty()) return drawFrom(fitting);
    }
    return nullptr;
}

// These counts are static and would carry over to the next floor if nothing reset them.
void LootEngine::ClearPerLevelData() {
    StaticReferenceManager::WeaponChestsSpawnedOnFloor = 0;
    StaticReferenceManager::ItemChestsSpawnedOnFloor = 0;
    StaticReferenceManager::DChestsSpawnedOnFloor = 0;
}
