#pragma once
#include <iterator>
#include <string>
#include <vector>

// Somebody at another address of this machine who does all that he can to spoil it for others, one way after the other.
class Villain {
public:
    struct Target {
        int webPort = 0, relayPort = 0;
        std::vector<std::string> players, rooms;  // of others
    };
    static constexpr const char* kNames[] = {"long searches",   "endless names", "others' places", "untaken news",
                                             "untaken answers", "unused rooms",  "endless talk",   "endless bodies",
                                             "invented names",  "a full disk",   "invitations",    "hasty visits"};
    static constexpr int kWays = std::size(kNames);

    // Does one thing at full speed, for so long.
    static void Attack(const Target& target, int way, double seconds);
};
