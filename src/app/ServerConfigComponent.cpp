/*
 * Builds the weekly challenges of today and tomorrow from the local configuration, and lets the
 * online service replace their words where there is a backend. Both are made in one download, so
 * that a later floor of the week only has to compare dates and put tomorrow's in place. Others
 * reach the configuration through the answer to ConfigOfWeek, which is null without this
 * component.
 */
#include "app/ServerConfigComponent.h"

#include "app/GameEntry.h"
#include "app/ProcedureLogin.h"
#include "cloud/ChallengeWeek.h"
#include "cloud/ServiceRecords.h"
#include "core/CommonTool.h"
#include "core/CoroutineComponent.h"
#include "core/Listen.h"
#include "engine/content/TextAsset.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekChallengeService.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/GameCommonService.h"
#include "net/NetSetting.h"
#include "net/ServiceClock.h"
#include "run/DataCenterComponent.h"

CLASS(ServerConfigComponent, ComponentBase, m_TestConfigJson);
LISTEN(DataCenterComponent::OnWeekFloorBegins, [] {
    if (GameEntry::ServerConfig()) GameEntry::ServerConfig()->CheckChallengeInfoHaveChange();
});

ANSWER(ConfigOfWeek, [] {
    const ServerConfigComponent* server = GameEntry::ServerConfig();
    return server ? server->WordChallengeServerConfig() : nullptr;
});

static constexpr int64_t kDay = 24 * 60 * 60 * 1000;
// The division drops the hours, so the result is the start of a day: at 100,000,000 ms, Day(0) is
// 86,400,000 and Day(1) is 172,800,000.
static int64_t Day(int daysFromNow) { return (ServiceClock::Now() / kDay + daysFromNow) * kDay; }

Routine ServerConfigComponent::DownloadWeekChallengeConfig() {
    co_await GameEntry::Coroutine()->Run(this, DownloadServerConfig());
}

Routine ServerConfigComponent::DownloadServerConfig() {
    m_wordChallengeServerConfig = New<::WordChallengeServerConfig>();
    ProcedureLogin::challengeIsSucceed = true;
    // Must come before both calls of ChooseWeek, which copy the challenge of this configuration
    // and leave their result alone when it has none.
    UseLocalConfig();
    TodayDateTime = std::to_string(Day(0));
    TomorrowDateTime = std::to_string(Day(1));
    co_await ChooseWeek(Day(0), &ToDayChallengeInfo);
    co_await ChooseWeek(Day(1), &TomorrowChallengeInfo);
    if (ToDayChallengeInfo) m_wordChallengeServerConfig->SetChallengeInfo(ToDayChallengeInfo);
    co_await NextFrame();
}

void ServerConfigComponent::UseLocalConfig() {
    if (m_TestConfigJson) m_wordChallengeServerConfig = ::WordChallengeServerConfig::FromJson(m_TestConfigJson->Text());
}

// Of each character's second look in turn, the levels of a week give fragments.
static RewardIdType LookOf(const ChallengeWeek& week) {
    using enum RewardIdType;
    static constexpr std::array kLooks = {士兵皮肤2,   飞行员皮肤2, 囚犯皮肤2, Guide皮肤2,
                                          机器人皮肤2, 子弹皮肤2,   枪手皮肤2};
    // The remainder starts the row again after seven weeks: week 9 gives index 2, the third look.
    return kLooks[week.number % kLooks.size()];
}

// The local configuration with the words of that day's week, which the online service chooses where there is one.
Routine ServerConfigComponent::ChooseWeek(int64_t day, Ref<ChallengeInfo>* info) {
    if (!m_wordChallengeServerConfig->ChallengeInfo()) co_return;
    // Today and tomorrow start from the same challenge, so each changes a copy of it.
    const Ref<ChallengeInfo> chosen = CommonTool::Clone(m_wordChallengeServerConfig->ChallengeInfo());
    const ChallengeWeek week = ChallengeWeek::At(day);
    chosen->challengeStartTime = week.start;
    chosen->challengeEndTime = week.lastDay;
    chosen->wordIdList = week.Words();
    for (Ref<ChallengeLayerInfo>& level : chosen->allLayerInfo) {
        // The levels are copied one by one, too, or the new reward would also reach the
        // configuration's own.
        level = CommonTool::Clone(level.Get());
        // Levels without a reward stay without one.
        if (level->passReward > RewardIdType::None) level->passReward = LookOf(week);
    }
    if (NetSetting::HasBackend())
        co_await GameCommonService::CallFun<GetOneChallengeResponse>(
            "GetOneChallenge", GetOneChallengeData{std::to_string(day)},
            [chosen](const GetOneChallengeResponse& answer) { TakeWords(answer, *chosen); }, {});
    *info = chosen;
}

void ServerConfigComponent::TakeWords(const GetOneChallengeResponse& answer, ChallengeInfo& info) {
    constexpr int kSuccess = 100;
    constexpr size_t kWords = 4;
    std::vector<int> words;
    if (answer.code == kSuccess) ReadJson(answer.eventdata, words);
    const auto isKnown = [&info](int word) {
        return info.wordParmDic.Contains(static_cast<WordChallengeWordType>(word));
    };
    // All or nothing: unless there are exactly four words and the challenge has parameters for
    // each, the week's own words stay. A failed answer leaves the list empty and so ends here as
    // well.
    if (words.size() == kWords && std::ranges::all_of(words, isKnown)) info.wordIdList = words;
}

void ServerConfigComponent::CheckChallengeInfoHaveChange() {
    if (!ToDayChallengeInfo || !TomorrowChallengeInfo) return;
    const std::string today = std::to_string(Day(0));
    // Compares with the dates noted at the download, so nothing changes as long as the day is the
    // same.
    if (today != TodayDateTime && today == TomorrowDateTime)
        m_wordChallengeServerConfig->SetChallengeInfo(TomorrowChallengeInfo);
}
