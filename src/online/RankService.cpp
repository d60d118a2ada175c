#include "online/RankService.h"

void RankService::Init() { NotBuiltYet(); }
Task<> RankService::UpdateScore(std::string key, double value) { return NotBuiltYet(); }
Task<std::optional<SDKRankingEntry>> RankService::QuerySelfRank(std::string key) { return NotBuiltYet(); }
