#pragma once
#include <string_view>
#include <vector>

#include "engine/scene/Task.h"

struct SDKGameSaveData;

// Tells the account's other devices which of its runs have ended: what is still saved of them there can't go on.
struct EndedRuns {
    // Their names in the cloud begin so, as that of the saved run does: they share its count of versions.
    static constexpr std::string_view Prefix = "ActiveA_ended_";

    // By the run's seed. The cloud hears of it as soon as it can.
    static void Add(int seed);
    static Task<> TellCloud();
    // Whether it ended after this version of it.
    static bool Contains(const std::vector<SDKGameSaveData>& copies, int seed, std::string_view version);
};
