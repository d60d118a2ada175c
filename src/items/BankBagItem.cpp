/*
 * Hands CLASS the bag's settings: how long coins last, the lowest and highest share to drop, the
 * most coins to drop, the effect, and the object to attach.
 */
#include "items/BankBagItem.h"

CLASS(BankBagItem, PassiveItem, CoinLifespan, MinPercentToDrop, MaxPercentToDrop, MaxCoinsToDrop, DropVFX,
      AttachmentObject);

void BankBagItem::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void BankBagItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
void BankBagItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* BankBagItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void BankBagItem::WhenDestroyed() { NotBuiltYet(); }
