#pragma once
#include "core/ComponentBase.h"

class ChallengeInfo;
class TextAsset;
class WordChallengeServerConfig;
struct GetOneChallengeResponse;

// What the server sets for the weekly challenge, from login on.
class ServerConfigComponent : public ComponentBase {
public:
    Ref<TextAsset> m_TestConfigJson;
    ::WordChallengeServerConfig* WordChallengeServerConfig() const { return m_wordChallengeServerConfig; }

    Routine DownloadWeekChallengeConfig();
    Routine DownloadServerConfig();
    void UseLocalConfig();
    // Goes over to tomorrow's challenge once it is tomorrow.
    void CheckChallengeInfoHaveChange();

    // Dates as milliseconds of Unix time.
    std::string TodayDateTime;
    std::string TomorrowDateTime;
    Ref<ChallengeInfo> ToDayChallengeInfo;
    Ref<ChallengeInfo> TomorrowChallengeInfo;

private:
    Routine ChooseWeek(int64_t day, Ref<ChallengeInfo>* info);
    static void TakeWords(const GetOneChallengeResponse& answer, ChallengeInfo& info);

    Ref<::WordChallengeServerConfig> m_wordChallengeServerConfig;
};
