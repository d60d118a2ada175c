/*
 * Restores and checks what keeps a hero alive, working on his HealthHaver, his blanks and
 * PlayerDeath without any state of its own.
 */
#include "player/HeroLife.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

void HeroLife::GiveBack(const PlayerController& hero, float armor, std::optional<float> hearts) {
    HealthHaver& health = *hero.healthHaver();
    if (hearts)
        health.ForceSetCurrentHealth(*hearts);
    else
        health.FullHeal();
    // Armour is only ever raised: with 2 left and 6 given he gets 6, with 8 left he keeps 8.
    if (hero.ForceZeroHealthState) health.SetArmor(std::max(armor, health.Armor()));
}

void HeroLife::CountBlanks(PlayerController& hero) {
    hero.SetBlanks(GameManager::IsLocalCoop() ? hero.stats->NumBlanksPerFloorCoop : hero.stats->NumBlanksPerFloor);
}

bool HeroLife::IsWhole(const PlayerController& hero) {
    return hero.healthHaver()->GetCurrentHealth() >= hero.healthHaver()->GetMaxHealth();
}

bool HeroLife::IsLast(const PlayerController& hero) { return PlayerDeath::IsLastAlive(hero); }
