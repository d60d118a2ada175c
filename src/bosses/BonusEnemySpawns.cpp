#include "bosses/BonusEnemySpawns.h"

RECORD(BonusEnemySpawns, Prereqs, EnemyGuid, NumSpawnedChances, CastleChance, SewerChance, TombrelChance,
       CathedralChance, MinevrelChance, CatacombvrelChance, ForgevrelChance, BulletHellChance);

void BonusEnemySpawns::Select(const std::string& name,
                              Dictionary<GlobalDungeonDataValidTilesets, int>& numAssignedToFloors) const {
    NotBuiltYet();
}
