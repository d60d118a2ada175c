/*
 * Gives the CLASS declaration of MetronomeItem its PassiveItem base and its tuning fields. The
 * kill bonus, the cap and the color gradient each come twice, once plain and once for the synergy.
 */
#include "items/MetronomeItem.h"

CLASS(MetronomeItem, PassiveItem, damageBoostPerKill, damageBoostPerKillSynergy, damageMultiplierCap,
      synergyMultiplierCap, eighthNoteSprite, doubleEighthNoteSprite, colorGradient, synergyColorGradient);

float MetronomeItem::GetCurrentMultiplier() const { return NotBuiltYet(); }
void MetronomeItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* MetronomeItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void MetronomeItem::WhenDestroyed() { NotBuiltYet(); }
void MetronomeItem::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void MetronomeItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
