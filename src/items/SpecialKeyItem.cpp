#include "items/SpecialKeyItem.h"

#include "player/PlayerController.h"

CLASS(SpecialKeyItem, PassiveItem, keyType);

// The HUD shows which special keys a player has.
void SpecialKeyItem::EnableEffect(PlayerController* player) { player->carriedConsumables.ForceUpdateUI(); }
