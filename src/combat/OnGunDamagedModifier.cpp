/*
 * Registers the modifier with its six settings; the broken flag is run-time state and isn't among
 * them.
 */
#include "combat/OnGunDamagedModifier.h"

#include "items/CustomSynergyType.h"
// The header only forward-declares the enum type of PreventDepleteSynergy, so its own header is
// included above.
CLASS(OnGunDamagedModifier, Component, BrokenAnimation, DepleteAmmoOnDamage, NondepletedGunGrantsFlight,
      DisableHandsOnDepletion, PreventDepleteWithSynergy, PreventDepleteSynergy);

void OnGunDamagedModifier::InheritData(Gun* sourceGun) { NotBuiltYet(); }
void OnGunDamagedModifier::MidGameSerialize(std::vector<Value>& data, int dataIndex) { NotBuiltYet(); }
void OnGunDamagedModifier::MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) { NotBuiltYet(); }
