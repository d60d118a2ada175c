#pragma once
#include <string_view>

class DungeonFlow;

// The plans by which floors are laid out. Folders before the name don't count.
struct FlowDatabase {
    static DungeonFlow* GetOrLoadByName(std::string_view name);
};
