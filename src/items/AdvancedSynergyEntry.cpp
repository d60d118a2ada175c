/*
 * Describes one synergy as data for CLASS. The ID lists keep guns apart from items, and mandatory
 * ones apart from optional ones; beside them stand the number of objects required, some switches,
 * and what the synergy grants as stat modifiers and bonus synergies.
 */
#include "items/AdvancedSynergyEntry.h"

#include "items/CustomSynergyType.h"
CLASS(AdvancedSynergyEntry, Object, NameKey, ActivationStatus, MandatoryGunIDs, MandatoryItemIDs, OptionalGunIDs,
      OptionalItemIDs, NumberObjectsRequired, ActiveWhenGunUnequipped, SuppressVFX, RequiresAtLeastOneGunAndOneItem,
      IgnoreDizeEyeBullets, statModifiers, bonusSynergies);

bool AdvancedSynergyEntry::SynergyIsAvailable(PlayerController* p, PlayerController* p2, int additionalID) const {
    return NotBuiltYet();
}
bool AdvancedSynergyEntry::SynergyIsActive(PlayerController* p, PlayerController* p2) const { return NotBuiltYet(); }
bool AdvancedSynergyEntry::ContainsPickup(int id) const { return NotBuiltYet(); }
bool AdvancedSynergyEntry::PlayerHasPickup(PlayerController* p, int pickupID) { return NotBuiltYet(); }
bool AdvancedSynergyEntry::PlayerHasSynergyCompletionItem(PlayerController* p) { return NotBuiltYet(); }
