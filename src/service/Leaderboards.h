#pragma once
#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

// The boards of the weekly challenge, new ones each week. Of each player's scores the best one stays: the highest level
// counts, then the shortest time.
class Leaderboards {
public:
    explicit Leaderboards(Database& data) : m_data(data) {}

    DefaultResponse Update(const Caller& caller, const ScoreRequest& request);
    RankingResponse Ranking(const Caller& caller, const RankingRequest& request);
    RankingResponse SelfRanking(const Caller& caller, const RankingRequest& request);
    void DropOldWeeks();

private:
    void Include(const std::vector<std::string>& statistics, SDKRankingEntry& entry);

    Database& m_data;
};
