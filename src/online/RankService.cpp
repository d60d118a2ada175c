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
