#include "items/BankMaskItem.h"

CLASS(BankMaskItem, PassiveItem, OverrideAnimLib, OverrideHandSprite);

void BankMaskItem::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void BankMaskItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
void BankMaskItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* BankMaskItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void BankMaskItem::WhenDestroyed() { NotBuiltYet(); }
