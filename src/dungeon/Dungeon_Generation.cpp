#include "dungeon/Dungeon.h"

Routine Dungeon::Regenerate(bool cleanup) { return NotBuiltYet(); }

int Dungeon::GetDungeonSeed() { return NotBuiltYet(); }

const DungeonWingDefinition* Dungeon::SelectWingDefinition(bool criticalPath) const { return NotBuiltYet(); }

void Dungeon::RegisterGeneratedEnemyData(const std::string& id, int totalEnemyCount, bool isSignature) {
    NotBuiltYet();
}

GeneratedEnemyData Dungeon::GetWeightedProceduralEnemy() const { return NotBuiltYet(); }

const TertiaryBossRewardSet* Dungeon::GetTertiaryRewardSet() const { return NotBuiltYet(); }

void Dungeon::AssignCurrencyDrops() { NotBuiltYet(); }

void Dungeon::PlaceFloorObjectInternal(DungeonPlaceableBehaviour* placeable, IntVector2 dimensions, Vector2 offset) {
    NotBuiltYet();
}

bool Dungeon::ClearForFloorObject(int width, int height, int x, int y) const { return NotBuiltYet(); }

void Dungeon::PlaceParadoxPortal() { NotBuiltYet(); }

void Dungeon::PlaceRatGrate() { NotBuiltYet(); }

void Dungeon::PlaceWallMimics(RoomHandler* debugRoom) { NotBuiltYet(); }

void Dungeon::HandleHollwinInjection() { NotBuiltYet(); }

void Dungeon::CullEnemiesForNewPlayers() { NotBuiltYet(); }
