#include "run/DungeonDatabase.h"

#include "engine/Core.h"

Dungeon* DungeonDatabase::GetOrLoadByName(std::string_view name) { return NotBuiltYet(); }
