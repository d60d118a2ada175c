/*
 * Changes and reads the numeric statistics. New values go into the session's stats and need an
 * open session, while totals add the session to what is stored for the characters.
 * RegisterStatChange and SetStat then check achievements and inform the platform. The saved part
 * of the session stays out of those totals, since moved stats are in the character's own already.
 */
#include "engine/math/Mathf.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"

GameStats* GameStatsManager::StatsOf(PlayableCharacters character) const {
    // Creates nothing: null means that the character has no stats yet, so callers must check.
    const Ref<GameStats>* stats = m_characterStats.Find(character);
    return stats ? stats->Get() : nullptr;
}

GameStats* GameStatsManager::MakeStatsOf(PlayableCharacters character) {
    // A reference to the slot, so that a new object is stored in the dictionary itself.
    Ref<GameStats>& stats = m_characterStats[character];
    if (!stats) stats = New<GameStats>();
    return stats;
}

// --- Changes ---

void GameStatsManager::RegisterStatChange(TrackedStats stat, float value) {
    constexpr float kMaxChange = 10000;
    if (!m_sessionStats) return Log::Warning("No session stats active and we're registering a stat change!");
    // Written as a negation to turn NaN away too, since comparing with NaN gives false. 10000 and
    // -10000 pass, 10001 does not.
    if (!(std::abs(value) <= kMaxChange)) return;
    // Must be read before the increment, as the platform is first set to the old total.
    float previous = GetPlayerStatValue(stat);
    m_sessionStats->IncrementStat(stat, value);
    HandleStatAchievements(stat);
    HandleIncrementPlatformStat(stat, previous, value);
    if (Platform()) Platform()->SendEvent(PlatformInterface::GetTrackedStatEventString(stat), 1);
    if (stat == TrackedStats::META_CURRENCY) FlagToSaveMetaCurrency();
}

void GameStatsManager::SetStat(TrackedStats stat, float value) {
    if (!m_sessionStats || !std::isfinite(value)) return;
    if (stat == TrackedStats::META_CURRENCY) value = std::max(value, 0.0f);
    // Replaces the session part only. With 40 stored for the characters, setting 5 gives a total
    // of 45, and that total is what the platform receives.
    m_sessionStats->SetStat(stat, value);
    HandleStatAchievements(stat);
    HandleSetPlatformStat(stat, GetPlayerStatValue(stat));
}

void GameStatsManager::UpdateMaximum(TrackedMaximums stat, float value) {
    if (m_sessionStats && std::isfinite(value)) m_sessionStats->SetMax(stat, value);
}

// Clears each place that the sums draw on, as a value left in one would show up again. The
// platform is not told.
void GameStatsManager::ClearStatValueGlobal(TrackedStats stat) {
    if (m_sessionStats) m_sessionStats->SetStat(stat, 0);
    if (m_savedSessionStats) m_savedSessionStats->SetStat(stat, 0);
    for (auto [character, stats] : m_characterStats)
        if (stats) stats->SetStat(stat, 0);
}

void GameStatsManager::ClearAllStatsGlobal() {
    if (m_sessionStats) m_sessionStats->ClearAllState();
    if (m_savedSessionStats) m_savedSessionStats->ClearAllState();
    for (auto [character, stats] : m_characterStats)
        if (stats) stats->ClearAllState();
}

// --- Values ---

float GameStatsManager::GetPlayerStatValue(TrackedStats stat) const {
    float total = m_sessionStats ? m_sessionStats->GetStatValue(stat) : 0;
    for (auto [character, stats] : m_characterStats)
        if (stats) total += stats->GetStatValue(stat);
    // The session part can be negative after spending, so the limit applies to the sum and not to
    // its parts: 30 stored and -10 in the session give 20.
    return stat == TrackedStats::META_CURRENCY ? std::max(total, 0.0f) : total;
}

float GameStatsManager::GetSessionStatValue(TrackedStats stat) const {
    // The saved part needs no test, as it exists whenever the session part does.
    return m_sessionStats ? m_sessionStats->GetStatValue(stat) + m_savedSessionStats->GetStatValue(stat) : 0;
}

float GameStatsManager::GetCharacterStatValue(TrackedStats stat) const {
    return GetCharacterStatValue(GetCurrentCharacter(), stat);
}

float GameStatsManager::GetCharacterStatValue(PlayableCharacters character, TrackedStats stat) const {
    const GameStats* stats = StatsOf(character);
    float value = stats ? stats->GetStatValue(stat) : 0;
    return IsInSessionOf(character) ? value + m_sessionStats->GetStatValue(stat) : value;
}

float GameStatsManager::GetPlayerMaximum(TrackedMaximums stat) const {
    float maximum = 0;
    // The saved part can be included here, since reading the same maximum twice does no harm,
    // unlike adding a value twice.
    for (const GameStats* stats : {m_sessionStats.Get(), m_savedSessionStats.Get()})
        if (stats) maximum = std::max(maximum, stats->GetMaximumValue(stat));
    for (auto [character, stats] : m_characterStats)
        if (stats) maximum = std::max(maximum, stats->GetMaximumValue(stat));
    return maximum;
}

float GameStatsManager::NewPlayerEnemyCullFactor() const {
    if (GetFlag(TombrelFlags::BOSSKILLED_VIVODI)) return 0;
    float timesReached = Mathf::Round(GetPlayerStatValue(TrackedStats::TIMES_REACHED_FORGE));
    // Falls by 0.02 for each time the forge was reached: 0.1 at none, 0.04 at three and 0 from
    // five on.
    return Mathf::Clamp(timesReached * -0.02f + 0.1f, 0.0f, 0.1f);
}

PlayableCharacters GameStatsManager::GetCurrentCharacter() const {
    // A present player takes precedence. The session's character is the answer when there is no
    // GameManager or no primary player.
    PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    return player ? player->characterIdentity : m_sessionCharacter;
}
