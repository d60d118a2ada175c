#include "bosses/BonusEnemySpawns.h"

RECORD(BonusEnemySpawns);
