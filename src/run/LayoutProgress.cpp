/*
 * Lets a resumed floor be laid out under the conditions that held when it was first made. GoOnWith
 * stores the saved progress, and the next LayoutMoment takes it, puts the old conditions in place
 * and restores the present ones when it ends. Each LayoutMoment also records its conditions, from
 * which OfThisFloor later works out what to save.
 */
#include "run/LayoutProgress.h"

#include "dungeon/flow/MetaInjectionData.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

RECORD(LayoutProgress, newFlags, masteryTokens, runsWithoutPrisoner, hadPrisoner, hasPrisoner);

namespace {
std::optional<LayoutProgress> s_resumed;

// Under which the floor was laid out.
struct Conditions {
    HashSet<TombrelFlags> flags;
    // Stays -1 until a floor has been laid out, which a saved progress reads as leaving the value
    // alone.
    int masteryTokens = -1;
    int runsWithoutPrisoner = -1;
    bool hadPrisoner = false;
} s_conditions;

bool& HasPrisoner() { return MetaInjectionData::CellGeneratedForCurrentBlueprint; }
int& RunsWithoutPrisoner() { return GameStatsManager::Instance()->NumberRunsValidCellWithoutSpawn; }

int MasteryTokens() {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return player ? player->MasteryTokensCollectedThisRun() : 0;
}
void SetMasteryTokens(int count) {
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->SetMasteryTokensCollectedThisRun(count);
}
}  // namespace
WORLD_STATIC(s_resumed);
WORLD_STATIC(s_conditions);

LayoutProgress LayoutProgress::OfThisFloor() {
    LayoutProgress progress = {.newFlags = {},
                               .masteryTokens = s_conditions.masteryTokens,
                               .runsWithoutPrisoner = s_conditions.runsWithoutPrisoner,
                               .hadPrisoner = s_conditions.hadPrisoner,
                               .hasPrisoner = HasPrisoner()};
    // If A and B counted at the layout and A, B and C are set now, only C is new. Flags that were
    // hidden for a resumed floor are missing from the conditions too, so they are new again when
    // the run is saved once more.
    for (TombrelFlags flag : GameStatsManager::Instance()->FlagsSet())
        if (!s_conditions.flags.Contains(flag)) progress.newFlags.Add(flag);
    return progress;
}

// That floor isn't laid out yet, so no flags are hidden and both counts keep their default of -1.
LayoutProgress LayoutProgress::OfNextFloor() {
    return {.newFlags = {}, .hadPrisoner = HasPrisoner(), .hasPrisoner = HasPrisoner()};
}

void LayoutProgress::GoOnWith(const LayoutProgress& saved) { s_resumed = saved; }

// The exchange empties s_resumed, so saved progress applies to one layout only.
LayoutMoment::LayoutMoment() : m_saved(std::exchange(s_resumed, {})) {
    if (!GameStatsManager::HasInstance()) return;
    GameStatsManager& stats = *GameStatsManager::Instance();
    m_masteryTokens = MasteryTokens();
    m_runsWithoutPrisoner = RunsWithoutPrisoner();
    if (m_saved) {
        stats.HideFlags(m_saved->newFlags);
        if (m_saved->masteryTokens >= 0) SetMasteryTokens(m_saved->masteryTokens);
        if (m_saved->runsWithoutPrisoner >= 0) RunsWithoutPrisoner() = m_saved->runsWithoutPrisoner;
        HasPrisoner() = m_saved->hadPrisoner;
    }
    // Taken after the saved values are in place, so a resumed floor records its old conditions and
    // not today's.
    s_conditions = {{}, MasteryTokens(), RunsWithoutPrisoner(), HasPrisoner()};
    for (TombrelFlags flag : stats.FlagsSet())
        if (stats.GetFlag(flag)) s_conditions.flags.Add(flag);
}

LayoutMoment::~LayoutMoment() {
    if (!m_saved || !GameStatsManager::HasInstance()) return;
    // An empty set hides nothing any more.
    GameStatsManager::Instance()->HideFlags({});
    RunsWithoutPrisoner() = m_runsWithoutPrisoner;
    // Laying out started from hadPrisoner; what holds afterwards is the saved result, whatever the
    // new layout did to the value.
    HasPrisoner() = m_saved->hasPrisoner;
    if (GameManager::HasInstance()) SetMasteryTokens(m_masteryTokens);  // else the game was left meanwhile
}
