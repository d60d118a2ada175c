#pragma once
#include <string>

// Which character a player of the session uses.
struct LobbyPlayerData {
    std::string PlayerId;
    std::string Prefab;
    bool IsHost = false;
    int RandomSeed = 0;
};
