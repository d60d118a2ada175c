/*
 * Adds a modifier to a player's ownerless ones on construction and removes it in End, with the
 * stats worked out anew each time.
 */
#include "items/TemporaryStat.h"

#include "player/PlayerController.h"
#include "player/PlayerStats.h"

TemporaryStat::TemporaryStat(PlayerController* player, Ref<StatModifier> modifier)
    : m_player(player), m_modifier(std::move(modifier)) {
    m_modifier->ignoredForSaveData = true;
    player->ownerlessStatModifiers.push_back(m_modifier);
    player->stats->RecalculateStats(player);
}

// No destructor does this, so whoever made the change has to call it. A second call finds nothing
// to erase. Nothing happens once the player is gone.
void TemporaryStat::End() {
    if (!m_player) return;
    std::erase(m_player->ownerlessStatModifiers, m_modifier);
    m_player->stats->RecalculateStats(m_player);
}
