#include "dungeon/DungeonPrerequisite.h"

RECORD(DungeonPrerequisite);
