#include "run/GameStats.h"

CLASS(GameStats, Object);

float GameStats::GetStatValue(TrackedStats stat) const { return NotBuiltYet(); }
void GameStats::SetStat(TrackedStats stat, float value) { NotBuiltYet(); }
void GameStats::IncrementStat(TrackedStats stat, float value) { NotBuiltYet(); }
float GameStats::GetMaximumValue(TrackedMaximums maximum) const { return NotBuiltYet(); }
void GameStats::SetMax(TrackedMaximums maximum, float value) { NotBuiltYet(); }
bool GameStats::GetFlag(CharacterSpecificTombrelFlags flag) const { return NotBuiltYet(); }
void GameStats::SetFlag(CharacterSpecificTombrelFlags flag, bool value) { NotBuiltYet(); }
void GameStats::AddStats(const GameStats& other) { NotBuiltYet(); }
void GameStats::ClearAllState() { NotBuiltYet(); }
