#include "items/passive/RingOfRedudizaruzIvuItem.h"

CLASS(RingOfRedudizaruzIvuItem, PassiveItem);

namespace {
const ClassInfo& kFlag = ClassInfoOf<RingOfRedudizaruzIvuItem>;
}

// Each floor gives one more, which dropping the ring doesn't take away.
void RingOfRedudizaruzIvuItem::OrvikOnLevelWasLoaded() {
    if (m_owner) IncrementFlag(m_owner, kFlag);
}

void RingOfRedudizaruzIvuItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    if (!std::exchange(m_initializedEver, true)) IncrementFlag(player, kFlag);
    PassiveItem::Pickup(player);
}

void RingOfRedudizaruzIvuItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) DecrementFlag(disablingPlayer, kFlag);
    PassiveItem::DisableEffect(disablingPlayer);
}
