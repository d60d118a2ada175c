/*
 * Declares the settings of PassiveGooperItem together with the record type that its Synergies list
 * is made of.
 */
#include "items/PassiveGooperItem.h"

#include "items/CustomSynergyType.h"
// A RECORD names only its fields, while the CLASS below also names a base.
RECORD(PassiveGooperSynergy, RequiredSynergy, overrideGoopType, AdditionalDamageModifier);
CLASS(PassiveGooperItem, PassiveItem, condition, IsDegooperator, TranslatesGleepGlorp, goopType, goopRadius, modifiers,
      Synergies, AirSoftSynergyAmmoGainRate);

void PassiveGooperItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PassiveGooperItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void PassiveGooperItem::WhenDestroyed() { NotBuiltYet(); }
