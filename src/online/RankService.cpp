/*
 * Packs results into scores and passes them to SDKEntry's leaderboards; the score of two also
 * records the partner.
 */
#include "online/RankService.h"

#include "online/SDKEntry.h"

Task<> RankService::UpdateScore(std::string key, double value) { return SDKEntry::UpdateScore(std::move(key), value); }

Task<std::optional<SDKRankingEntry>> RankService::QuerySelfRank(std::string key) {
    const std::vector<SDKRankingEntry> found = co_await SDKEntry::GetSelfRanking(key);
    if (found.empty()) co_return std::nullopt;
    co_return found[0];
}

Task<std::vector<SDKRankingEntry>> RankService::QueryRank(std::string key, int count,
                                                          std::vector<std::string> includeStatistics) {
    return SDKEntry::GetRanking(std::move(key), count, std::move(includeStatistics));
}

double RankService::ScoreOf(int level, float seconds) {
    // Below zero counts as 0, and a full day begins again at 0, so the time never reaches the
    // level's digits. At level 7, 3723.9 seconds become 3723, then 10000 + 200 + 3: 7010203.
    const int whole = std::max(0, static_cast<int>(seconds)) % (24 * 3600);
    return level * 1e6 + whole / 3600 * 10000 + whole / 60 % 60 * 100 + whole % 60;
}

Task<> RankService::UpdateScoreForDouble(double score, std::string partner) {
    constexpr size_t kFrontLength = 6;
    co_await UpdateScore(Double, score);
    // A better one stands there with the partner of that level.
    const std::optional<SDKRankingEntry> best = co_await QuerySelfRank(Double);
    // Whole numbers of this size are exact in a double, so comparing them is sound.
    if (!best || best->Value != score || partner.size() <= kFrontLength) co_return;
    // Scores are numbers, so the id goes in two parts: 123456789012 becomes 123456 and 789012.
    co_await UpdateScore(TeammateIdFront, std::stod(partner.substr(0, kFrontLength)));
    co_await UpdateScore(TeammateIdBack, std::stod(partner.substr(kFrontLength)));
}
