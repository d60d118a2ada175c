/*
 * Keeps a count per player in PassiveItem's flag table. The ring's first pickup adds one, each
 * level load while it is held adds another, and DisableEffect takes one off. A mid-game save
 * carries the count itself.
 */
#include "items/passive/RingOfRedudizaruzIvuItem.h"

#include "player/PlayerController.h"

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

static int& OwedTo(PlayerController* player) { return PassiveItem::ActiveFlagItems[player][&kFlag]; }

void RingOfRedudizaruzIvuItem::MidGameSerialize(std::vector<Value>& data) {
    PassiveItem::MidGameSerialize(data);
    data.emplace_back(m_owner ? OwedTo(m_owner) : 0);
}

void RingOfRedudizaruzIvuItem::MidGameDeserialize(const std::vector<Value>& data) {
    PassiveItem::MidGameDeserialize(data);
    // Assigns instead of adding, so the saved count replaces whatever Pickup has already given;
    // empty or None data leaves the present count alone.
    if (m_owner && !data.empty() && !data[0].IsNone()) OwedTo(m_owner) = static_cast<int>(data[0].AsInt());
}

void RingOfRedudizaruzIvuItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) DecrementFlag(disablingPlayer, kFlag);
    PassiveItem::DisableEffect(disablingPlayer);
}
