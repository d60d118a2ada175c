#include "player/OwedHealth.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"

OwedHealth::OwedHealth(const PlayerController* player, float hearts, float armor)
    : m_player(player), m_hearts(hearts), m_armor(armor) {
    s_all.push_back(this);
}

OwedHealth::~OwedHealth() { std::erase(s_all, this); }

float OwedHealth::HealthOf(const PlayerController& player) {
    float health = player.healthHaver()->GetCurrentHealth();
    for (const OwedHealth* owed : s_all)
        if (owed->m_player == &player) health += owed->m_hearts;
    return std::min(health, player.healthHaver()->GetMaxHealth());
}

float OwedHealth::ArmorOf(const PlayerController& player) {
    float armor = player.healthHaver()->Armor();
    for (const OwedHealth* owed : s_all)
        if (owed->m_player == &player) armor = std::max(armor, owed->m_armor);
    return armor;
}
