#include "run/FlowDatabase.h"

#include "engine/Core.h"

DungeonFlow* FlowDatabase::GetOrLoadByName(std::string_view name) { return NotBuiltYet(); }
