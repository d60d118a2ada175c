#pragma once
#include <string_view>

class Dungeon;
class DungeonFlow;

// The floors' definitions; null when there is none of that name.
struct DungeonDatabase {
    static Dungeon* GetOrLoadByName(std::string_view name);
};

// The plans by which floors are laid out. Folders before the name don't count.
struct FlowDatabase {
    static DungeonFlow* GetOrLoadByName(std::string_view name);
};
