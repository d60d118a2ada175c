/*
 * Names PlayerOrbitalItem, its base PassiveItem and all its public fields to CLASS, and passes its
 * methods straight to NotBuiltYet().
 */
#include "items/PlayerOrbitalItem.h"

#include "items/CustomSynergyType.h"
CLASS(PlayerOrbitalItem, PassiveItem, OrbitalPrefab, OrbitalFollowerPrefab, HasUpgradeSynergy, UpgradeSynergy,
      UpgradeOrbitalPrefab, UpgradeOrbitalFollowerPrefab, CanBeMimicked, modifiers, synergyModifiers, BreaksUponContact,
      BreaksUponOwnerDamage, BreakVFX);

// Static, so there is no item behind the call unless sourceItem gives one. Its null default stands
// in the header alone, since C++ forbids repeating it here.
GameObject* PlayerOrbitalItem::CreateOrbital(PlayerController* owner, GameObject* targetOrbitalPrefab, bool isFollower,
                                             PlayerOrbitalItem* sourceItem) {
    return NotBuiltYet();
}
void PlayerOrbitalItem::DecoupleOrbital() { NotBuiltYet(); }
void PlayerOrbitalItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PlayerOrbitalItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void PlayerOrbitalItem::EachFrame() { NotBuiltYet(); }
void PlayerOrbitalItem::WhenDestroyed() { NotBuiltYet(); }
