/*
 * Keeps the lengths of the day's runs in the player preferences and sends analytics events about
 * them. GameBattleTimeStatistics_Init has to come first: until it has filled s_today, runs are
 * logged but not counted. Each run then joins the list of its mode, the totals choose the bands to
 * tell of, and the record is stored again.
 */
#include "online/GameBattleTimeInfo.h"

#include <numeric>

#include "engine/core/JsonRecords.h"
#include "engine/platform/DateTime.h"
#include "net/GameNetPortal.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "run/PlayerPrefs.h"

RECORD(GameBattleTime, allBattleTime, isSend5, isSend10, isSend120, isSend120Up);
RECORD(GameBattleTimeInfo, gameBattleTime, gameBattleTimeOnLine, isSend5, isSend10, isSend120, isSend120Up);

float GameBattleTime::GetTotalMinutes() const {
    // Summed in whole seconds and only then divided: runs of 90 and 60 give 150 seconds, or 2.5
    // minutes.
    return static_cast<float>(std::accumulate(allBattleTime.begin(), allBattleTime.end(), 0)) / 60;
}

float GameBattleTime::Average() const {
    return allBattleTime.empty() ? 0 : GetTotalMinutes() / static_cast<float>(allBattleTime.size());
}

namespace {
constexpr const char *kRecord = "GameBattleTimeStatistics_1", *kDay = "GameBattleTimeStatisticsTime_1";

std::optional<GameBattleTimeInfo> s_today;

void Store() {
    PlayerPrefs::SetString(kRecord, WriteJson(*s_today));
    PlayerPrefs::Save();
}

bool Load() {
    GameBattleTimeInfo stored;
    try {
        ReadJson(PlayerPrefs::GetString(kRecord), stored);
    } catch (const DataError&) {
        return false;
    }
    // Replaced only after the whole record has been read, so a failure halfway leaves s_today as
    // it was.
    s_today = std::move(stored);
    return true;
}

// Each band is told of once a day.
template <class Bands>
void TellBand(const std::string& event, float minutes, Bands& bands) {
    const auto tell = [&event](bool& isSent, const char* band) {
        if (!std::exchange(isSent, true)) SDKEntry::TrackEvent(event + band, "");
    };
    // Only the band of the present total is told of. A first run of 12 minutes sends 120 and skips
    // 5 and 10; exactly 5 minutes counts as 10.
    if (minutes < 5) return tell(bands.isSend5, "5");
    if (minutes < 10) return tell(bands.isSend10, "10");
    if (minutes < 120) return tell(bands.isSend120, "120");
    tell(bands.isSend120Up, "120Up");
}
}  // namespace

void SDKEntry::GameBattleTimeStatistics_Init() {
    const std::string today = DateTime::Now().ToText("%Y-%m-%d");
    // A record of today that can't be read is replaced by an empty one, like that of another day.
    if (PlayerPrefs::GetString(kDay) == today && Load()) return;
    PlayerPrefs::SetString(kDay, today);
    s_today.emplace();
    Store();
}

void SDKEntry::GameBattleTimeStatistics(int timerSeconds) {
    Log::Message("游戏时长统计:{0}", timerSeconds);
    if (!s_today) return;
    const bool isOnline = GameNetPortal::IsMultiplayerMode();
    const std::string mode = isOnline ? "OnlineDuration" : "SingleDuration";
    GameBattleTime& runs = isOnline ? s_today->gameBattleTimeOnLine : s_today->gameBattleTime;
    runs.allBattleTime.push_back(timerSeconds);
    Log::Message("游戏时长统计:{0},{1}", mode, runs.GetTotalMinutes());
    TellBand("#" + mode, runs.GetTotalMinutes(), runs);
    TellBand("#SumGame", s_today->GetTotalTime(), *s_today);
    // Stored after the bands, so that their flags survive a restart and no event is repeated.
    Store();
}

void SDKEntry::TrackAverageDuration() {
    if (!s_today) return;
    TrackEvent("#GameAverageDuration", WriteJson(AverageDuration{s_today->gameBattleTime.Average()}));
    TrackEvent("#GameAverageDurationOnLine", WriteJson(AverageDurationOnLine{s_today->gameBattleTimeOnLine.Average()}));
}
