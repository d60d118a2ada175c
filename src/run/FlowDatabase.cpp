/*
 * Loads a flow from a single pack by what follows the last slash in its name; without a slash,
 * npos + 1 wraps to 0 and the whole name counts.
 */
#include "run/DungeonDatabase.h"

#include "dungeon/flow/DungeonFlow.h"
#include "engine/content/Pack.h"

DungeonFlow* FlowDatabase::GetOrLoadByName(std::string_view name) {
    Pack* pack = Pack::Open("flows_base_001");
    return pack ? pack->Load<DungeonFlow>(name.substr(name.rfind('/') + 1)) : nullptr;
}
