/*
 * Keeps passed levels in the player's prefs until the ranking has them. A passed level goes
 * through Remember to Add, which stores it and starts Send; that reports the stored list from the
 * front and takes off what is done. The list is read anew around each wait, since Add or another
 * login can change it meanwhile.
 */
#include "online/PassedLevels.h"

#include "cloud/ChallengeWeek.h"
#include "core/Listen.h"
#include "engine/core/JsonRecords.h"
#include "engine/scene/WorldStatic.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "net/ServiceClock.h"
#include "online/GameSaveService.h"
#include "online/RankService.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "run/PlayerPrefs.h"
#include "run/RunEvents.h"
#include "run/SettingDataKey.h"

RECORD(PassedLevel, week, level, seconds, partner);

static int ThisWeek() { return ChallengeWeek::At(ServiceClock::Now()).number; }

// Of the account that plays.
static std::string Key() { return PlayerService::KeyOf(SettingDataKey::PassedLevels); }

std::vector<PassedLevel> PassedLevels::Load() {
    std::vector<PassedLevel> levels;
    try {
        ReadJson(PlayerPrefs::GetString(Key(), "[]"), levels);
    } catch (const DataError& error) {
        Log::Warning("The scores that wait are lost: {0}", error.text);
    }
    // Drops other weeks from what is returned; the stored text changes with the next Save.
    std::erase_if(levels, [](const PassedLevel& passed) { return passed.week != ThisWeek(); });
    return levels;
}

void PassedLevels::Save(const std::vector<PassedLevel>& levels) {
    PlayerPrefs::SetString(Key(), WriteJson(levels));
    PlayerPrefs::Save();
}

// Stored before it is sent, so a failed report loses nothing. If Send already runs, its loop finds
// the new entry at its next Load.
void PassedLevels::Add(int level, float seconds, const std::string& partner) {
    std::vector<PassedLevel> levels = Load();
    levels.push_back({ThisWeek(), level, seconds, partner});
    Save(levels);
    Send();
}

// Whose partner has left meanwhile hasn't done it alone.
static bool s_wasBegunByTwo = false;
WORLD_STATIC(s_wasBegunByTwo);
LISTEN(RunEvents::LevelBegun, [](bool) { s_wasBegunByTwo = TeamService::Instnace()->GetCurTeamPlayerCount() > 1; });

static void Remember(int level, float seconds) {
    if (!SDKEntry::HasService()) return;
    const std::optional<PlayerData> partner = PlayerService::Instnace()->GetOtherPlayerData();
    // Alone now but begun by two counts for neither board. Of two, only the one who isn't the vice
    // client reports, and only with a known partner.
    if (TeamService::Instnace()->GetCurTeamPlayerCount() < 2) {
        if (!s_wasBegunByTwo) PassedLevels::Instnace()->Add(level, seconds, "");
    } else if (GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsViceClient() && partner) {
        PassedLevels::Instnace()->Add(level, seconds, partner->ObjectId);
    }
}
LISTEN(PlayerService::OnWeekLevelPassed, &Remember);

static Task<> Report(PassedLevel passed) {
    const double score = RankService::ScoreOf(passed.level, passed.seconds);
    return passed.partner.empty() ? RankService::Instnace()->UpdateScore(RankService::Single, score)
                                  : RankService::Instnace()->UpdateScoreForDouble(score, passed.partner);
}

// One after the other, for whoever plays; what the service refuses for good is forgotten.
Task<> PassedLevels::Send() {
    static constexpr float kPause = 20;
    // Without a service the exchange isn't reached, so the flag stays free for a later call.
    if (!SDKEntry::HasService() || std::exchange(m_isSending, true)) co_return;
    const Ref<PassedLevels> self = this;
    for (std::vector<PassedLevel> levels = Load(); !levels.empty(); levels = Load()) {
        const std::string account = PlayerService::SelfPlayerObjectId();
        const PassedLevel reported = levels.front();
        // C++ allows no co_await in a catch block, so the pause has to wait until after it.
        bool isForLater = false;
        try {
            co_await Report(reported);
        } catch (const ServiceSilent&) {
            isForLater = true;
        } catch (const std::exception& error) {
            Log::Warning("上传排行榜失败:{0}", error.what());
        }
        if (isForLater) {
            co_await UnscaledSeconds(kPause);
        } else if (PlayerService::SelfPlayerObjectId() == account) {
            levels = Load();  // with what has come meanwhile
            // Takes off equal entries too, so a level stored twice is reported once.
            std::erase(levels, reported);
            Save(levels);
        }
    }
    m_isSending = false;
}
