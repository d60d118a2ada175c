/*
 * Names the marker items to CLASS; the special key alone acts here, by having the player's
 * consumables refresh their display when its effect is enabled.
 */
#include "items/MarkerItems.h"

#include "player/PlayerController.h"

CLASS(SpecialKeyItem, PassiveItem, keyType);

// The HUD shows which special keys a player has.
void SpecialKeyItem::EnableEffect(PlayerController* player) { player->carriedConsumables.ForceUpdateUI(); }

CLASS(AmazingChestAheadItem, PassiveItem);

CLASS(ContentTeaserItem, PassiveItem);
CLASS(SynergyCompletionItem, PassiveItem);
CLASS(AncientPrimerItem, PassiveItem);
CLASS(AstralSlugItem, PassiveItem);
CLASS(ObsidianShellItem, PassiveItem);
