/*
 * Names RationItem to CLASS and passes DoEffect straight to NotBuiltYet().
 */
#include "items/RationItem.h"

CLASS(RationItem, PlayerItem, healingAmount, healVFX);

void RationItem::DoEffect(PlayerController* user) { NotBuiltYet(); }
