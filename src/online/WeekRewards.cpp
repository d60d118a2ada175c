#include "online/WeekRewards.h"

#include "engine/content/JsonRecords.h"
#include "engine/platform/DateTime.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekChallengeService.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/PlayerService.h"
#include "net/TcbUtil.h"
#include "online/ShopService.h"
#include "run/GameStatsManager.h"
#include "run/SettingDataKey.h"

RECORD(RewardStateInfo, recordWeekChallengeInfoEndtime, rewardStateList, levelsHandedOut);

static constexpr size_t kBoxes = 5;

std::optional<WeekReward> WeekRewards::RewardOf(int level) const {
    const ChallengeLayerInfo* layer = ConfigOfWeek() ? ConfigOfWeek()->GetTargetLayerInfo(level - 1) : nullptr;
    if (!layer || layer->passReward == RewardIdType::None || layer->passRewardCount < 1) return {};
    return ShopService::Instnace()->InExchange({layer->passReward, layer->passRewardCount, ""});
}

void WeekRewards::HandOutRewardOf(int level) {
    if (IsHandedOut(level)) return;
    m_rewardStateInfo.levelsHandedOut.push_back(level);  // first, so that it can't be had twice
    SaveChallengeRewardState();
    if (const std::optional<WeekReward> reward = RewardOf(level)) ShopService::Instnace()->Take(*reward);
}

bool WeekRewards::IsHandedOut(int level) const {
    return std::ranges::count(m_rewardStateInfo.levelsHandedOut, level) > 0;
}

void WeekRewards::PassWeekChallengeLevel() {
    constexpr int kLevels = 10;
    WeekChallengeService* challenge = WeekChallengeService::Instnace();
    if (!challenge->RememberPassedLevel()) return;  // its page was filled again
    HandOutRewardOf(challenge->LevelOfFloor());
    const int next = std::min(challenge->LevelOfFloor() + 1, kLevels);
    PlayerService* player = PlayerService::Instnace();
    if (player->GetSelfPlayerWeekChallengeLevel() < next)
        player->SetSelfPlayerWeekChallengeLevel(next, player->WeekChallengePassMaxLevel());  // which opens the boxes
}

// --- The boxes ---

void WeekRewards::Init() {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    const int64_t today = DateTime::UnixMilliseconds() / kDay * kDay;
    const bool isSameWeek =
        LoadRewards() && today <= std::atoll(m_rewardStateInfo.recordWeekChallengeInfoEndtime.c_str());
    PlayerService* player = PlayerService::Instnace();
    // The online service lets the level fall with its own week. Without one, nobody remembers it.
    const bool isOver = !isSameWeek && !TcbUtil::Wir_GetInitData_Result;
    if (isOver || player->GetSelfPlayerWeekChallengeLevel() < 1) player->SetSelfPlayerWeekChallengeLevel(1);
    if (isSameWeek) return;
    const ChallengeInfo* challenge = ConfigOfWeek() ? ConfigOfWeek()->ChallengeInfo() : nullptr;
    m_rewardStateInfo.recordWeekChallengeInfoEndtime = std::to_string(challenge ? challenge->challengeEndTime : today);
    m_rewardStateInfo.rewardStateList.assign(kBoxes, UIWeekChallengeBoxState::Close);
    m_rewardStateInfo.levelsHandedOut.clear();
    SaveChallengeRewardState();
}

// The boxes belong to the account's save, as the diamonds in them do.
bool WeekRewards::LoadRewards() {
    if (!GameStatsManager::HasInstance()) return false;
    const std::string text = GameStatsManager::Instance()->Belonging(SettingDataKey::WeekChallengeRewardDataSave);
    if (text.empty()) return false;
    try {
        ReadJson(text, m_rewardStateInfo);
    } catch (const DataError& error) {
        Log::Warning("The boxes of the weekly challenge are lost: {0}", error.text);
        return false;
    }
    return m_rewardStateInfo.rewardStateList.size() == kBoxes;
}

void WeekRewards::SaveChallengeRewardState() {
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->SetBelonging(SettingDataKey::WeekChallengeRewardDataSave,
                                                   WriteJson(m_rewardStateInfo));
}
