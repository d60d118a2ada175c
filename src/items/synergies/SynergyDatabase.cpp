/*
 * Decides whether a synergy's requirements are met and whether it currently takes effect.
 * Availability asks what both players own between them, while activity asks what is in their
 * hands; neither check calls the other, so a caller that needs both must ask both. Rebuilding a
 * player's synergies is handed on to a shared function together with this database's list.
 */
#include "items/synergies/SynergyDatabase.h"

#include "combat/guns/Gun.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/RebuildSynergiesFrom.h"
#include "player/PlayerController.h"
#include "run/GlobalItemIds.h"

CLASS(SynergyEntry, Object, NameKey, ActivationStatus, gunIDs, itemIDs, GunsOR, ItemsOR, ActiveWhenGunUnequipped,
      SuppressVFX, ExtraItemsOrForTovins, statModifiers, bonusSynergies);
CLASS(SynergyDatabase, Asset, synergies);

bool SynergyEntry::SynergyIsAvailable(PlayerController* p, PlayerController* p2) const {
    if (ActivationStatus == SynergyActivation::DEMO || ActivationStatus == SynergyActivation::INACTIVE) return false;
    // Ownership is pooled: one player may bring the gun and the other the item. Either pointer may
    // be null.
    auto isGunHeld = [&](int id) { return (p && p->HasGun(id)) || (p2 && p2->HasGun(id)); };
    auto isItemHeld = [&](int id) {
        return std::ranges::any_of(std::array{p, p2}, [id](PlayerController* player) {
            return player && (player->HasActiveItem(id) || player->HasPassiveItem(id) ||
                              (id == GlobalItemIds::Map && player->EverHadMap));
        });
    };
    // An empty gun list asks for nothing, so the items alone decide.
    if (!gunIDs.empty() && !(GunsOR ? std::ranges::any_of(gunIDs, isGunHeld) : std::ranges::all_of(gunIDs, isGunHeld)))
        return false;
    if (itemIDs.empty()) return true;
    // With ItemsOR and ExtraItemsOrForTovins at 1, one listed item gives 1 > 1 and fails, while
    // two pass.
    return ItemsOR ? std::ranges::count_if(itemIDs, isItemHeld) > ExtraItemsOrForTovins
                   : std::ranges::all_of(itemIDs, isItemHeld);
}

bool SynergyEntry::SynergyIsActive(PlayerController* p, PlayerController* p2) const {
    // Without guns there is nothing to hold, so the synergy is active at once.
    if (gunIDs.empty() || ActiveWhenGunUnequipped) return true;
    return std::ranges::any_of(std::array{p, p2}, [this](const PlayerController* player) {
        if (!player) return false;
        return std::ranges::any_of(std::array{player->CurrentGun(), player->CurrentSecondaryGun()}, [this](Gun* gun) {
            return gun && std::ranges::find(gunIDs, gun->PickupObjectId) != gunIDs.end();
        });
    });
}

void SynergyDatabase::RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies) {
    RebuildSynergiesFrom(synergies, p);
}
