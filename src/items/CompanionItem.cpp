/*
 * Registers two types: a record that pairs a required synergy with another companion guid, and the
 * passive item itself with its companion guids, its synergies and the settings of a gun sacrificed
 * for a while.
 */
#include "items/CompanionItem.h"

#include "items/CustomSynergyType.h"
RECORD(CompanionTransformSynergy, RequiredSynergy, SynergyCompanionGuid);
CLASS(CompanionItem, PassiveItem, CompanionGuid, UsesAlternatePastPrefab, CompanionPastGuid, Synergies,
      PreventRespawnOnFloorLoad, HasGunTransformationSacrificeSynergy, GunTransformationSacrificeSynergy,
      SacrificeGunID, SacrificeGunDuration);

void CompanionItem::ForceCompanionRegeneration(PlayerController* owner, std::optional<Vector2> overridePosition) {
    NotBuiltYet();
}
void CompanionItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* CompanionItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void CompanionItem::EachFrame() { NotBuiltYet(); }
void CompanionItem::WhenDestroyed() { NotBuiltYet(); }
