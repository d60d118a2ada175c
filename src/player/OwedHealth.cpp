/*
 * Each object enters itself in a shared list while it lives, and the two static queries add what
 * the list promises to what the player has now.
 */
#include "player/OwedHealth.h"

#include "actors/HealthHaver.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"

OwedHealth::OwedHealth(const PlayerController* player, float hearts) : m_player(player), m_hearts(hearts) {
    s_all.push_back(this);
}

OwedHealth::~OwedHealth() { std::erase(s_all, this); }

float OwedHealth::HealthOf(const PlayerController& player) {
    float health = player.healthHaver()->GetCurrentHealth();
    // Several promises to one player add up.
    for (const OwedHealth* owed : s_all)
        if (owed->m_player == &player) health += owed->m_hearts;
    // The cap turns kAll into full health: 2 of 6 hearts gives 6.
    return std::min(health, player.healthHaver()->GetMaxHealth());
}

float OwedHealth::ArmorOf(const PlayerController& player) {
    const auto isHis = [&](const OwedHealth* owed) { return owed->m_player == &player; };
    const bool comesBack = player.healthHaver()->IsDead() && std::ranges::any_of(s_all, isHis);
    return comesBack && player.ForceZeroHealthState ? HeroLife::kArmor : player.healthHaver()->Armor();
}
