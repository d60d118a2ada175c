#pragma once
#include <string_view>

class Dungeon;

// The floors' definitions; null when there is none of that name.
struct DungeonDatabase {
    static Dungeon* GetOrLoadByName(std::string_view name);
};
