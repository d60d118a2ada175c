#pragma once
#include "engine/Core.h"

// One kind of enemy on a floor.
struct GeneratedEnemyData {
    std::string enemyGuid;
    float percentOfEnemies = 0;  // 0 to 1
    bool isSignatureEnemy = false;
};
