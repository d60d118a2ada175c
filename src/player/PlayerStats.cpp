#include "player/PlayerStats.h"

#include "player/PlayerController.h"

CLASS(PlayerStats, Component, NumBlanksPerFloor, NumBlanksPerFloorCoop, rollDamage, UsesFireSourceEffect,
      OnFireSourceEffect, BaseStatValues);

void PlayerStats::SetBaseStatValue(StatType stat, float value, PlayerController* owner) { NotBuiltYet(); }
float PlayerStats::GetStatModifier(StatType stat) const {
    size_t index = static_cast<size_t>(stat);
    return index < StatValues.size() ? StatValues[index] / BaseStatValues[index] : 1;
}

void PlayerStats::RecalculateStats(PlayerController* owner, bool force, bool recursive) { NotBuiltYet(); }
void PlayerStats::RecalculateStatsInternal(PlayerController* owner) { NotBuiltYet(); }
void PlayerStats::RecalculateSynergies(PlayerController* owner) { NotBuiltYet(); }
void PlayerStats::RebuildGunVolleys(PlayerController* owner) { NotBuiltYet(); }
void PlayerStats::ModVolley(PlayerController* owner, ProjectileVolleyData* volley) { NotBuiltYet(); }
void PlayerStats::CopyFrom(const PlayerStats* source) { NotBuiltYet(); }
int PlayerStats::GetTotalCurse() { return NotBuiltYet(); }
int PlayerStats::GetMainPlayerCurse() { return NotBuiltYet(); }
int PlayerStats::GetSecondPlayerCurse() { return NotBuiltYet(); }
int PlayerStats::GetTotalCoolness() { return NotBuiltYet(); }
int PlayerStats::GetMainPlayerCoolness() { return NotBuiltYet(); }
int PlayerStats::GetSecondaryPlayerCoolness() { return NotBuiltYet(); }

float PlayerStats::GetTotalEnemyProjectileSpeedMultiplier() {
    float product = 1;
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        if (player->stats && !player->stats->StatValues.empty())
            product *= player->stats->GetStatValue(StatType::EnemyProjectileSpeedMultiplier);
    return product;
}
