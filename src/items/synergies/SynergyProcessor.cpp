/*
 * Finds the gun or passive item that the component sits beside, and from it the player who has it.
 * A gun takes precedence, and the item is looked for only without one.
 */
#include "items/synergies/SynergyProcessor.h"

#include "combat/guns/Gun.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"

CLASS(SynergyProcessor, Component);

void SynergyProcessor::WhenCreated() {
    m_gun = GetComponent<Gun>();
    if (!m_gun) m_item = GetComponent<PassiveItem>();
}

PlayerController* SynergyProcessor::Owner() const {
    // The cast gives null for a gun whose owner isn't a player.
    if (m_gun) return As<PlayerController>(m_gun->CurrentOwner());
    return m_item ? m_item->Owner() : nullptr;
}
