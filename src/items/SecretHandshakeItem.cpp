#include "items/SecretHandshakeItem.h"

CLASS(SecretHandshakeItem, PassiveItem);

void SecretHandshakeItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* SecretHandshakeItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void SecretHandshakeItem::WhenDestroyed() { NotBuiltYet(); }
