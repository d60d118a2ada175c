/*
 * Answers whether one or two players hold enough of a synergy's guns and items, and whether an
 * available synergy applies at the moment. The availability test counts the held ids of the four
 * lists, lets a completion item fill a gap, and then checks the mandatory things, the gun-and-item
 * rule and the total, in that order. The activity test looks just at the guns in hand, so it means
 * something only after availability was established.
 */
#include "items/synergies/AdvancedSynergyEntry.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/MarkerItems.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/GlobalItemIds.h"

CLASS(AdvancedSynergyEntry, Object, NameKey, ActivationStatus, MandatoryGunIDs, MandatoryItemIDs, OptionalGunIDs,
      OptionalItemIDs, NumberObjectsRequired, ActiveWhenGunUnequipped, SuppressVFX, RequiresAtLeastOneGunAndOneItem,
      IgnoreDizeEyeBullets, statModifiers, bonusSynergies);

static bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

bool AdvancedSynergyEntry::SynergyIsAvailable(PlayerController* p, PlayerController* p2, int additionalID) const {
    if (ActivationStatus == SynergyActivation::DEMO || ActivationStatus == SynergyActivation::INACTIVE) return false;
    // Counts list entries, not copies: an id that both players hold counts once, and additionalID
    // counts as if it were held.
    auto countHeld = [&](const std::vector<int>& ids) {
        return static_cast<int>(std::ranges::count_if(
            ids, [&](int id) { return PlayerHasPickup(p, id) || PlayerHasPickup(p2, id) || id == additionalID; }));
    };
    int mandatoryGuns = static_cast<int>(MandatoryGunIDs.size());
    int mandatoryItems = static_cast<int>(MandatoryItemIDs.size());
    int heldGuns = countHeld(MandatoryGunIDs), heldItems = countHeld(MandatoryItemIDs);
    int optionalGuns = countHeld(OptionalGunIDs), optionalItems = countHeld(OptionalItemIDs);

    // The item that completes synergies stands in for one mandatory thing, and counts for two.
    bool hasCompletion =
        !IgnoreDizeEyeBullets && (PlayerHasSynergyCompletionItem(p) || PlayerHasSynergyCompletionItem(p2));
    bool isItemsWithAnyGun =
        mandatoryItems > 0 && mandatoryGuns == 0 && !OptionalGunIDs.empty() && OptionalItemIDs.empty();
    int credit = hasCompletion && (isItemsWithAnyGun ? optionalGuns : heldGuns) > 0 ? 1 : 0;
    if (heldGuns + credit < mandatoryGuns || heldItems + credit < mandatoryItems) return false;

    bool hasGun =
        mandatoryGuns + optionalGuns > 0 && (isItemsWithAnyGun || mandatoryGuns > 0 || RequiresAtLeastOneGunAndOneItem);
    int boost = hasCompletion && hasGun ? 1 : 0;
    bool isForBoth = mandatoryItems + OptionalItemIDs.size() > 0 && mandatoryGuns + OptionalGunIDs.size() > 0;
    if (RequiresAtLeastOneGunAndOneItem && isForBoth &&
        (mandatoryItems + optionalItems + boost < 1 || mandatoryGuns + optionalGuns + boost < 1))
        return false;
    // Mandatory things enter with their full number, even one that was stood in for. One mandatory
    // gun, no optional thing and a boost of 1 make 1 + 2 = 3, which meets the least total of 2.
    return mandatoryGuns + mandatoryItems + optionalGuns + optionalItems + 2 * boost >=
           std::max(2, NumberObjectsRequired);
}

bool AdvancedSynergyEntry::SynergyIsActive(PlayerController* p, PlayerController* p2) const {
    // Without mandatory guns, the optional ones matter here only if the entry demands both a gun
    // and an item.
    bool needsNoGun = MandatoryGunIDs.empty() && (!RequiresAtLeastOneGunAndOneItem || OptionalGunIDs.empty());
    if (needsNoGun || ActiveWhenGunUnequipped) return true;
    auto isInHand = [this](const PlayerController* player) {
        if (!player) return false;
        return std::ranges::any_of(std::array{player->CurrentGun(), player->CurrentSecondaryGun()}, [this](Gun* gun) {
            return gun &&
                   (Contains(MandatoryGunIDs, gun->PickupObjectId) || Contains(OptionalGunIDs, gun->PickupObjectId));
        });
    };
    return isInHand(p) || isInHand(p2);
}

bool AdvancedSynergyEntry::ContainsPickup(int id) const {
    return Contains(MandatoryGunIDs, id) || Contains(MandatoryItemIDs, id) || Contains(OptionalGunIDs, id) ||
           Contains(OptionalItemIDs, id);
}

bool AdvancedSynergyEntry::PlayerHasPickup(PlayerController* p, int pickupID) {
    if (!p) return false;
    auto holds = [pickupID](const auto& held) {
        return std::ranges::any_of(
            held, [pickupID](const PickupObject* item) { return item && item->PickupObjectId == pickupID; });
    };
    // The map counts once it was ever had, even if none of the lists holds it now.
    return (p->inventory && holds(p->inventory->AllGuns())) || holds(p->activeItems) || holds(p->passiveItems) ||
           (pickupID == GlobalItemIds::Map && p->EverHadMap);
}

bool AdvancedSynergyEntry::PlayerHasSynergyCompletionItem(PlayerController* p) {
    return p && std::ranges::any_of(p->passiveItems, [](PassiveItem* item) { return Is<SynergyCompletionItem>(item); });
}
