#include "online/WeekChallengeService.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "app/WordChallengeServerConfig.h"
#include "online/ChallengeInfo.h"
#include "online/ChallengeLayerInfo.h"

WordChallengeServerConfig* WeekChallengeService::Config() {
    ServerConfigComponent* server = GameEntry::ServerConfig();
    return server ? server->WordChallengeServerConfig() : nullptr;
}

bool WeekChallengeService::IsRunning() {
    DataCenterComponent* center = GameEntry::DataCenter();
    return center && center->NetGameMode() == NetGameModeEnum::WeekChallenge && Config();
}

bool WeekChallengeService::IsWordTypeValid(WordChallengeWordType wordType) const {
    if (!IsRunning()) return false;
    std::vector<int> words = GetUnlockWordList();
    return std::ranges::find(words, static_cast<int>(wordType)) != words.end();
}

std::vector<float> WeekChallengeService::GetSingleWordConfig(WordChallengeWordType wordType) const {
    return Config() ? Config()->GetSingleWordConfig(static_cast<int>(wordType)) : std::vector<float>();
}

std::vector<int> WeekChallengeService::GetUnlockWordList() const {
    if (!Config()) return {};
    return Config()->GetUnlockWordGroup(GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel);
}

float WeekChallengeService::GetTypeCurrentLayerAddData(DifficultyAddType type) const {
    if (!Config()) return 0;
    int level = GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel;
    return Config()->GetTypeTargetLayerAddData(static_cast<int>(type), level);
}

ChallengeLayerInfo* WeekChallengeService::GetChallengeDataChallengeLayerInfo() const {
    if (!IsRunning()) return nullptr;
    return Config()->GetTargetLayerInfo(GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel - 1);
}

void WeekChallengeService::Init() { NotBuiltYet(); }
void WeekChallengeService::PassWeekChallengeLevel() { NotBuiltYet(); }
std::pair<std::string, std::string> WeekChallengeService::GetWeekChallengeFlowPath(int diffLv) const {
    return NotBuiltYet();
}
