/*
 * Opens and closes a session and ages the record of what was met. The stats of a run lie in two
 * parts, made and dropped together: the session part gathers what is not yet in the character's
 * stats, and the saved part holds what was moved on earlier in the run.
 * MoveSessionStatsToSavedSessionStats shifts the first into the second, and EndSession adds the
 * rest to the character.
 */
#include "combat/guns/Gun.h"
#include "net/GameNetPortal.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunStatic.h"

// A run goes on in its own mode, whatever was chosen in the hall meanwhile. A guest's account keeps what he has chosen.
template <bool (*IsOn)()>
static float ModeOfRun() {
    // The switch travels as a number: on reads as 1 and off as 0, and SetModeOfRun takes anything
    // but 0 as on.
    return IsOn();
}
template <bool GameStatsManager::* Mode>
static void SetModeOfRun(float value) {
    if (!GameNetPortal::IsViceClient()) GameStatsManager::Instance()->*Mode = value != 0;
}
static const RunStatic s_rainbowRun("RainbowRun()", &ModeOfRun<&HostsChoices::HasRainbowRun>,
                                    &SetModeOfRun<&GameStatsManager::rainbowRunToggled>);
static const RunStatic s_turboMode("TurboMode()", &ModeOfRun<&HostsChoices::HasTurboMode>,
                                   &SetModeOfRun<&GameStatsManager::isTurboMode>);

bool GameStatsManager::IsInSession() const { return static_cast<bool>(m_sessionStats); }

bool GameStatsManager::IsInSessionOf(PlayableCharacters character) const {
    return m_sessionStats && character == m_sessionCharacter;
}

void GameStatsManager::BeginNewSession(PlayerController* player) {
    m_sessionCharacter = player->characterIdentity;
    m_sessionSynergies.Clear();
    // A session that is already open keeps its stats, so a second call loses none of them.
    if (!m_sessionStats) {
        m_sessionStats = New<GameStats>();
        m_savedSessionStats = New<GameStats>();
    }
    // The entry must exist by the time the stats are moved or the session ends, as both look it up
    // without creating it.
    MakeStatsOf(m_sessionCharacter);

    for (int id : player->startingGunIds) {
        const auto* gun = As<Gun>(PickupObjectDatabase::GetById(id));
        const EncounterTrackable* trackable = gun ? gun->encounterTrackable() : nullptr;
        if (!trackable || QueryEncounterableDifferentiator(trackable) >= 1) continue;
        HandleEncounteredObject(trackable);
        // The encounter may just have raised this to 2. At 1 a starting gun sinks to 0 in
        // EndSession and is counted again next time.
        SetEncounterableDifferentiator(trackable, 1);
    }
    // A run that goes on keeps its modes. For a new one, whoever offered them may be gone.
    const DataCenterComponent* center = DataCenterComponent::Instance();
    if (center && center->IsNeedApplySingleContinueGameSave) return;
    if (isTurboMode && !GetFlag(TombrelFlags::TONIC_ACTIVE_IN_FOYER)) isTurboMode = false;
    if (rainbowRunToggled && !GetFlag(TombrelFlags::ZEVORA_ACTIVE_IN_FOYER)) rainbowRunToggled = false;
}

// Uses both parts unchecked, so callers test for a session first, and has to run before the stats
// are moved or dropped. With 30 kills in the session part and 120 saved, the run counts as 150.
void GameStatsManager::NoteEnemiesKilled() {
    float killed = m_sessionStats->GetStatValue(TrackedStats::ENEMIES_KILLED) +
                   m_savedSessionStats->GetStatValue(TrackedStats::ENEMIES_KILLED);
    m_sessionStats->SetMax(TrackedMaximums::MOST_ENEMIES_KILLED, killed);
}

GameStats* GameStatsManager::MoveSessionStatsToSavedSessionStats() {
    if (!m_sessionStats) return nullptr;
    NoteEnemiesKilled();
    // The stats are added to both places and only then cleared. Without the clearing, EndSession
    // would add them to the character a second time.
    if (GameStats* stats = StatsOf(m_sessionCharacter)) stats->AddStats(*m_sessionStats);
    m_savedSessionStats->AddStats(*m_sessionStats);
    m_sessionStats->ClearAllState();
    return m_savedSessionStats;
}

// Goes to the saved part alone: GetSessionStatValue sees it, while the totals over all characters
// do not change.
void GameStatsManager::AssignMidGameSavedSessionStats(const GameStats* stats) {
    if (m_sessionStats && stats) m_savedSessionStats->AddStats(*stats);
}

void GameStatsManager::EndSession(bool recordSessionStats, bool decrementDifferentiator) {
    if (!m_sessionStats) return;
    // Only the session part is added, as moved stats reached the character at the time of the
    // move.
    if (recordSessionStats) {
        NoteEnemiesKilled();
        if (GameStats* stats = StatsOf(m_sessionCharacter))
            stats->AddStats(*m_sessionStats);
        else
            Log::Warning("Character stats for {0} were not found; session stats are being thrown away.",
                         ToText(m_sessionCharacter));
    }
    // Dropped together, because other methods test only the session part before they use the saved
    // one.
    m_sessionStats = m_savedSessionStats = nullptr;
    m_singleProcessedEncounterTrackables.Clear();

    using enum GameManagerLevelOverrideState;
    GameManagerLevelOverrideState state =
        GameManager::HasInstance() ? GameManager::Instance()->CurrentLevelOverrideState() : NONE;
    if (!decrementDifferentiator || state == FOYER || state == TUTORIAL) return;
    // One step down, with at most 3 left: 10 becomes 3, 3 becomes 2, 1 becomes 0. Whatever is not
    // met again is thus at 0 after four such endings at the latest.
    for (auto* encounters : {&m_encounteredTrackables, &m_encounteredRooms})
        for (auto [guid, data] : *encounters)
            if (data.differentiator >= 1) data.differentiator = std::min(data.differentiator - 1, 3);
    // Flows have no such cap and sink by one each time.
    for (auto [name, counter] : m_encounteredFlows)
        if (counter > 0) --counter;
}
