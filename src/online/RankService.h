#pragma once
#include "app/SingletonBase.h"
#include "engine/scene/Task.h"
#include "online/SDKRecords.h"

// The leaderboards of the weekly challenge.
class RankService : public SingletonBase<RankService> {
public:
    void Init();

    Task<> UpdateScore(std::string key, double value);
    Task<std::optional<SDKRankingEntry>> QuerySelfRank(std::string key);
};
