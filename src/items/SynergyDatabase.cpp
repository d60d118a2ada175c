/*
 * Registers two classes: the entry, which describes one synergy with its guns, items and stat
 * changes, and the database asset, which holds the list of synergies. The methods of both consist
 * of calls to NotBuiltYet().
 */
#include "items/SynergyDatabase.h"

#include "items/CustomSynergyType.h"
CLASS(SynergyEntry, Object, NameKey, ActivationStatus, gunIDs, itemIDs, GunsOR, ItemsOR, ActiveWhenGunUnequipped,
      SuppressVFX, ExtraItemsOrForTovins, statModifiers, bonusSynergies);
CLASS(SynergyDatabase, Asset, synergies);

bool SynergyEntry::SynergyIsAvailable(PlayerController* p, PlayerController* p2) const { return NotBuiltYet(); }
bool SynergyEntry::SynergyIsActive(PlayerController* p, PlayerController* p2) const { return NotBuiltYet(); }
void SynergyDatabase::RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies) {
    NotBuiltYet();
}
