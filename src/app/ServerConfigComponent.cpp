#include "app/ServerConfigComponent.h"

#include "app/CommonTool.h"
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureLogin.h"
#include "app/WordChallengeServerConfig.h"
#include "engine/content/TextAsset.h"
#include "online/ChallengeInfo.h"

CLASS(ServerConfigComponent, ComponentBase, m_TestConfigJson);

static std::string StampOfDay(int daysFromNow) {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    DateTime day = DateTime::FromUnix(DateTime::UnixMilliseconds() + daysFromNow * kDay, false);
    return std::to_string(CommonTool::DataTimeConvertToTimeStampOnlyYYYYMMDD(day));
}

Routine ServerConfigComponent::DownloadWeekChallengeConfig() {
    co_await GameEntry::Coroutine()->Run(DownloadServerConfig());
}

Routine ServerConfigComponent::DownloadServerConfig() {
    m_wordChallengeServerConfig = New<::WordChallengeServerConfig>();
    ProcedureLogin::challengeIsSucceed = true;
    UseLocalConfig();
    TomorrowDateTime = StampOfDay(1);
    co_await NextFrame();
}

void ServerConfigComponent::UseLocalConfig() {
    if (m_TestConfigJson) m_wordChallengeServerConfig = ::WordChallengeServerConfig::FromJson(m_TestConfigJson->Text());
}

void ServerConfigComponent::CheckChallengeInfoHaveChange() {
    if (!ToDayChallengeInfo || !TomorrowChallengeInfo) return;
    std::string today = StampOfDay(0);
    if (today != TodayDateTime && today == TomorrowDateTime)
        m_wordChallengeServerConfig->SetChallengeInfo(TomorrowChallengeInfo);
}
