#include "run/EnemyDatabaseEntry.h"

#include "engine/content/Pack.h"

#include "dungeon/DungeonPlaceableBehaviour.h"

CLASS(EnemyDatabaseEntry, AssetBundleDatabaseEntry, difficulty, placeableWidth, placeableHeight, isNormalEnemy,
      isInBossTab, encounterGuid, ForcedPositionInDezavazoviv);

Pack* EnemyDatabaseEntry::assetBundle() const { return Pack::Open("enemies_base_001"); }
