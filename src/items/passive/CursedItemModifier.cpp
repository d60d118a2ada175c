/*
 * Adds one point of Curse to the passive item on the same object at the start and takes it back at
 * destruction, with the owner's stats recalculated after both.
 */
#include "items/passive/CursedItemModifier.h"

#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(CursedItemModifier, Component);

void CursedItemModifier::WhenStarted() {
    PassiveItem* item = GetComponent<PassiveItem>();
    if (!item) return;
    m_addedModifier = StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, 1);
    item->passiveStatModifiers.push_back(m_addedModifier);
    RecalculateOwnersStats();
}

void CursedItemModifier::WhenDestroyed() {
    PassiveItem* item = GetComponent<PassiveItem>();
    // The modifier is null if no passive item was found at the start.
    if (!item || !m_addedModifier) return;
    std::erase(item->passiveStatModifiers, m_addedModifier);
    RecalculateOwnersStats();
}

// Both callers have already found the item, which is why it isn't checked here. Without an owner
// there are no stats to recalculate.
void CursedItemModifier::RecalculateOwnersStats() {
    if (PlayerController* owner = GetComponent<PassiveItem>()->Owner()) owner->stats->RecalculateStats(owner);
}
