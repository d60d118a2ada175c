/*
 * Gathers a player's score from one of two places: the session stats and his own kill count for a
 * local player, or the score last stored by HearOf for a remote one.
 */
#include "player/RunScore.h"

#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

RECORD(RunScore, foes, coins, felled);

RunScore RunScore::Of(const PlayerController& player) {
    if (player.IsRemotePlayer()) return PlayerShots::ToldScoreOf(const_cast<PlayerController&>(player));
    // Without a stats manager the score is all zeros.
    if (!GameStatsManager::HasInstance()) return {};
    auto counted = [](TrackedStats stat) {
        return static_cast<int>(GameStatsManager::Instance()->GetSessionStatValue(stat));
    };
    return {counted(TrackedStats::ENEMIES_KILLED), counted(TrackedStats::TOTAL_MONEY_COLLECTED), player.KillsThisRun()};
}

void RunScore::HearOf(PlayerController& partner, const RunScore& told) { PlayerShots::ToldScoreOf(partner) = told; }

// Only foes and coins go back into session stats; Of reads felled from the player himself.
void RunScore::GiveBack() const {
    const auto stats = New<GameStats>();
    stats->SetStat(TrackedStats::ENEMIES_KILLED, static_cast<float>(foes));
    stats->SetStat(TrackedStats::TOTAL_MONEY_COLLECTED, static_cast<float>(coins));
    GameStatsManager::Instance()->AssignMidGameSavedSessionStats(stats.Get());
}
