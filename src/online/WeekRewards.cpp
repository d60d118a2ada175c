/*
 * Keeps which levels have been handed out this week and how the boxes stand, both in memory and in
 * the account's save. Init loads this record or begins a new week, HandOutRewardOf saves each
 * change, and ReadAnew takes the record from the save again once the statistics have been read.
 * When the hub begins in the weekly challenge, FollowWeek looks whether the week is over and, if
 * so, fetches the new configuration before it calls Init.
 */
#include "online/WeekRewards.h"

#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "core/CoroutineComponent.h"
#include "core/Listen.h"
#include "engine/core/JsonRecords.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekChallengeService.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/NetSetting.h"
#include "net/PlayerService.h"
#include "net/ServiceClock.h"
#include "net/TcbUtil.h"
#include "online/ShopService.h"
#include "run/DataCenterComponent.h"
#include "run/GameStatsManager.h"
#include "run/RunEvents.h"
#include "run/SettingDataKey.h"

RECORD(RewardStateInfo, recordWeekChallengeInfoEndtime, rewardStateList, levelsHandedOut);

// Also the test of a saved record: a list of another length is refused by LoadRewards.
static constexpr size_t kBoxes = 5;

std::optional<WeekReward> WeekRewards::RewardOf(int level) const {
    // Layers count from 0, so level 3 reads layer 2.
    const ChallengeLayerInfo* layer = ConfigOfWeek() ? ConfigOfWeek()->GetTargetLayerInfo(level - 1) : nullptr;
    if (!layer || layer->passReward == RewardIdType::None || layer->passRewardCount < 1) return {};
    return ShopService::Instnace()->InExchange({layer->passReward, layer->passRewardCount, ""});
}

void WeekRewards::HandOutRewardOf(int level) {
    if (IsHandedOut(level)) return;
    m_rewardStateInfo.levelsHandedOut.push_back(level);  // first, so that it can't be had twice
    SaveChallengeRewardState();
    // A level without a reward stays marked all the same.
    if (const std::optional<WeekReward> reward = RewardOf(level)) ShopService::Instnace()->Take(*reward);
}

bool WeekRewards::IsHandedOut(int level) const {
    return std::ranges::count(m_rewardStateInfo.levelsHandedOut, level) > 0;
}

void WeekRewards::PassWeekChallengeLevel() {
    constexpr int kLevels = 10;
    WeekChallengeService* challenge = WeekChallengeService::Instnace();
    if (!challenge->RememberPassedLevel()) return;  // its page was filled again
    // The reward comes before the test for the week's end: a level beaten after the end still
    // pays, but opens no further level.
    HandOutRewardOf(challenge->LevelOfFloor());
    if (IsOver()) return;  // it was the old week's level
    const int next = std::min(challenge->LevelOfFloor() + 1, kLevels);
    PlayerService* player = PlayerService::Instnace();
    if (player->GetSelfPlayerWeekChallengeLevel() < next)
        player->SetSelfPlayerWeekChallengeLevel(next, player->WeekChallengePassMaxLevel());  // which opens the boxes
}

// --- The boxes ---

static int64_t Today() {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    // Cuts the time down to whole days, so that two moments of one day give the same value.
    return ServiceClock::Now() / kDay * kDay;
}

bool WeekRewards::IsOver() const {
    const std::string& end = m_rewardStateInfo.recordWeekChallengeInfoEndtime;
    // An empty end means that no week has been recorded yet, which doesn't count as over. The last
    // day still belongs to the week: with an end at noon of day 10, day 10 isn't past it, but day
    // 11 is.
    return !end.empty() && Today() > std::atoll(end.c_str());
}

Routine WeekRewards::FollowWeek() {
    if (!IsOver()) co_return;
    if (NetSetting::HasBackend()) co_await TcbUtil::Login();
    ServerConfigComponent* server = GameEntry::ServerConfig();
    // This has to finish before Init, which takes the new week's end from the configuration.
    co_await GameEntry::Coroutine()->Run(server, server->DownloadWeekChallengeConfig());
    Init();
}

LISTEN(RunEvents::LevelBegun, [](bool isHub) {
    // Only the hub starts this, so the record isn't replaced when any other level begins.
    if (isHub && DataCenterComponent::IsWeekChallenge())
        GameEntry::Coroutine()->Run(WeekRewards::Instnace(), WeekRewards::Instnace()->FollowWeek());
});

void WeekRewards::Init() {
    // LoadRewards runs first because IsOver reads the end time that it loads.
    const bool isSameWeek = LoadRewards() && !IsOver();
    PlayerService* player = PlayerService::Instnace();
    // The online service lets the level fall with its own week. Without one, nobody remembers it.
    const bool isOver = !isSameWeek && !TcbUtil::Wir_GetInitData_Result;
    if (isOver || player->GetSelfPlayerWeekChallengeLevel() < 1) player->SetSelfPlayerWeekChallengeLevel(1);
    if (isSameWeek) return;
    const ChallengeInfo* challenge = ConfigOfWeek() ? ConfigOfWeek()->ChallengeInfo() : nullptr;
    // Without a configuration the record holds for today only.
    m_rewardStateInfo.recordWeekChallengeInfoEndtime =
        std::to_string(challenge ? challenge->challengeEndTime : Today());
    m_rewardStateInfo.rewardStateList.assign(kBoxes, UIWeekChallengeBoxState::Close);
    m_rewardStateInfo.levelsHandedOut.clear();
    SaveChallengeRewardState();
}

void WeekRewards::ReadAnew() {
    // A copy, because LoadRewards overwrites the record and the end is needed again below.
    const std::string end = m_rewardStateInfo.recordWeekChallengeInfoEndtime;
    // Before Init has run there is no end, and the record is left to Init.
    const bool isAfterLogin = !end.empty();
    // If the save has no usable record, or one of a past week, the boxes are closed and no level
    // counts as handed out, under the end known before. This isn't saved until the next change.
    if (isAfterLogin && !(LoadRewards() && !IsOver()))
        m_rewardStateInfo = {end, std::vector(kBoxes, UIWeekChallengeBoxState::Close), {}};
}

LISTEN(RunEvents::StatisticsRead, [] { WeekRewards::Instnace()->ReadAnew(); });

// The boxes belong to the account's save, as the diamonds in them do.
bool WeekRewards::LoadRewards() {
    if (!GameStatsManager::HasInstance()) return false;
    const std::string text = GameStatsManager::Instance()->Belonging(SettingDataKey::WeekChallengeRewardDataSave);
    if (text.empty()) return false;
    // A failed read may leave the record half filled; Init and ReadAnew then replace all of it.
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
