#pragma once
#include "core/SingletonBase.h"
#include "engine/scene/Task.h"
#include "online/SDKRecords.h"

// The leaderboards of the weekly challenge, which begin anew with each week. A score is the level and the time in six
// digits: 7010203 is level 7 after 1:02:03. Fails where the service doesn't answer.
class RankService : public SingletonBase<RankService>, public RankBoards {
public:
    Task<> UpdateScore(std::string key, double value);
    // Nothing without a place.
    Task<std::optional<SDKRankingEntry>> QuerySelfRank(std::string key);
    // The best first.
    Task<std::vector<SDKRankingEntry>> QueryRank(std::string key, int count,
                                                 std::vector<std::string> includeStatistics = {});

    static double ScoreOf(int level, float seconds);
    // For the leaderboard of two, of whom this player is the host.
    Task<> UpdateScoreForDouble(double score, std::string partner);
};
