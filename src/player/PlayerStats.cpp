#include "player/PlayerStats.h"

CLASS(PlayerStats, Component, NumBlanksPerFloor, NumBlanksPerFloorCoop, rollDamage, UsesFireSourceEffect,
      OnFireSourceEffect, BaseStatValues);

void PlayerStats::SetBaseStatValue(StatType stat, float value, PlayerController* owner) { NotBuiltYet(); }
float PlayerStats::GetStatModifier(StatType stat) const { return NotBuiltYet(); }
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
float PlayerStats::GetTotalEnemyProjectileSpeedMultiplier() { return NotBuiltYet(); }
