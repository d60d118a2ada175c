// Whether an item would complete a synergy.
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/SynercacheManager.h"

// Asks about availability twice, first with -1 in place of a pickup and then with the new one.
// Only a change from no to yes counts, so a synergy that the players already have is not completed
// again.
bool RewardManager::TestItemWouldCompleteSpecificSynergy(const AdvancedSynergyEntry* entry,
                                                         const PickupObject* newPickup) {
    GameManager* game = GameManager::Instance();
    auto isAvailable = [&](int additionalId) {
        return entry->SynergyIsAvailable(game->PrimaryPlayer(), game->SecondaryPlayer(), additionalId);
    };
    return entry->ActivationStatus != AdvancedSynergyEntry::SynergyActivation::INACTIVE && !isAvailable(-1) &&
           isAvailable(newPickup->PickupObjectId);
}

// Whether the item and one of those that a player holds complete the synergy.
template <class Held>
static bool CompletesWithAny(const Held& held, const AdvancedSynergyEntry* entry, const PickupObject* item,
                             std::initializer_list<const std::vector<int>*> startingIds, bool& usesStartingItem) {
    bool completes = false;
    // Runs on after the first match, because usesStartingItem must hear of every held item that
    // takes part, not just the first. The flag is only ever raised here, never cleared.
    for (const PickupObject* other : held) {
        if (!other || !entry->ContainsPickup(other->PickupObjectId) ||
            !RewardManager::TestItemWouldCompleteSpecificSynergy(entry, item))
            continue;
        completes = true;
        for (const std::vector<int>* ids : startingIds)
            usesStartingItem |= std::ranges::find(*ids, other->PickupObjectId) != ids->end();
    }
    return completes;
}

bool RewardManager::PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab) {
    bool usesStartingItem = false;
    return PlayerHasItemInSynergyContainingOtherItem(player, prefab, usesStartingItem);
}

bool RewardManager::PlayerHasItemInSynergyContainingOtherItem(PlayerController* player, const PickupObject* prefab,
                                                              bool& usesStartingItem) {
    const AdvancedSynergyDatabase* database = GameManager::Instance()->SynergyManager;
    if (!database) return false;
    // Static, so that the reference below stays valid for a player without an inventory.
    static const std::vector<Ref<Gun>> kNoGuns;
    const auto& guns = player->inventory ? player->inventory->AllGuns() : kNoGuns;
    for (const AdvancedSynergyEntry* entry : database->synergies) {
        // Stricter than the test for one synergy, which rejects only INACTIVE: here the entry must
        // be exactly ACTIVE. It must also contain the item itself.
        if (entry->ActivationStatus != AdvancedSynergyEntry::SynergyActivation::ACTIVE ||
            !entry->ContainsPickup(prefab->PickupObjectId))
            continue;
        // The groups are tried in turn and the first that completes the synergy ends the search.
        // If a gun does it, active and passive items are not looked at, and so cannot raise
        // usesStartingItem.
        if (CompletesWithAny(guns, entry, prefab, {&player->startingGunIds, &player->startingAlternateGunIds},
                             usesStartingItem) ||
            CompletesWithAny(player->activeItems, entry, prefab, {&player->startingActiveItemIds}, usesStartingItem) ||
            CompletesWithAny(player->passiveItems, entry, prefab, {&player->startingPassiveItemIds}, usesStartingItem))
            return true;
        // A cached id counts as soon as the entry contains it. Neither the completion test nor
        // usesStartingItem plays a part here.
        if (SynercacheManager::UseCachedSynergyIDs &&
            std::ranges::any_of(SynercacheManager::LastCachedSynergyIDs,
                                [entry](int id) { return entry->ContainsPickup(id); }))
            return true;
    }
    return false;
}

bool RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(const PickupObject* prefab, bool& usesStartingItem) {
    // Stops at the first player who matches. usesStartingItem is passed through without being
    // reset, so the caller has to start it at false.
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [&](PlayerController* player) {
        return player && PlayerHasItemInSynergyContainingOtherItem(player, prefab, usesStartingItem);
    });
}
