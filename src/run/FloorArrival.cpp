/*
 * Records how players came to a floor and puts that back when the floor is made again. ResumeFrom
 * leaves a saved arrival waiting; Begin takes it and restores it, or else records a new one. Run,
 * shops, statics and plan are put back at once. The account is not: an ArrivalMoment swaps its
 * older state in while the floor is made, and swaps the present one back at the end. In a session
 * just the statics and the figures are kept.
 */
#include "run/FloorArrival.h"

#include <sstream>

#include "core/CommonTool.h"
#include "engine/scene/FrameLoop.h"
#include "items/shops/BaseShopController.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/ReturnToSession.h"
#include "run/RunData.h"
#include "run/TombrelFlags.h"

CLASS(FloorArrival, Object, playerOne, playerTwo, run, shops, statics, flowPath, isFirstOfShortcut, flags,
      runsWithoutPrisoner, thingsMet, roomsMet, knowsAllMet, thingsMetSince, roomsMetSince, magnificence, figures,
      plan);

namespace {
// The first waits between ResumeFrom and Begin; the second is the arrival at the present floor.
Ref<FloorArrival> s_resumed, s_ofThisFloor;

int& RunsWithoutPrisoner() { return GameStatsManager::Instance()->NumberRunsValidCellWithoutSpawn; }

using Encounters = Dictionary<std::string, EncounteredObjectData>;

// How often, how lately, and what.
std::string Write(const Encounters& encounters) {
    // The guid stands last, so that Read can take the whole rest of the line for it.
    std::string text;
    for (const auto& [guid, data] : encounters)
        text += Format("{0} {1} {2}\n", data.encounterCount, data.differentiator, guid);
    return text;
}

Encounters Read(const std::string& text) {
    Encounters encounters;
    std::istringstream lines(text);
    std::string guid;
    // Skips the one space before the guid, which would otherwise become part of it: "3 1 abc"
    // gives count 3, differentiator 1 and "abc". Reading ends at the first line that doesn't fit.
    for (EncounteredObjectData data;
         lines >> data.encounterCount >> data.differentiator && lines.ignore() && std::getline(lines, guid);)
        encounters[guid] = data;
    return encounters;
}

Encounters Undo(Encounters now, const Encounters& changed) {
    // Puts the earlier data over the present: with a at 5 and b at 2 now, and a at 3 in changed,
    // the result has a at 3 and b at 2. It works on a copy, so the account stays as it is.
    for (const auto& [guid, data] : changed) now[guid] = data;
    return now;
}
}  // namespace

FloorArrival* FloorArrival::OfThisFloor() { return GameNetPortal::IsMultiplayerMode() ? nullptr : s_ofThisFloor.Get(); }
FloorArrival* FloorArrival::InSession() { return GameNetPortal::IsMultiplayerMode() ? s_ofThisFloor.Get() : nullptr; }

bool FloorArrival::IsOfSession() {
    // The mark outlasts the session, so a floor laid out in one still counts as such when the
    // players are offline again.
    return GameNetPortal::IsMultiplayerMode() || (s_ofThisFloor && s_ofThisFloor->m_isOfSession);
}

Ref<MidGameStaticShopData> FloorArrival::AskKeepers() { return BaseShopController::GetStaticShopDataForMidGameSave(); }

void FloorArrival::Forget() { s_ofThisFloor = nullptr; }

void FloorArrival::ResumeFrom(const MidGameSaveData& save) {
    s_resumed = save.FindArrival();
    // A save without an arrival has nothing for Begin to restore, so it brings its changes back
    // itself.
    if (!s_resumed) save.RestoreWhatHasHappened();
}

std::string FloorArrival::Begin(const std::string& injectedFlowPath) {
    // A static, so that the handler is added once, however many floors begin.
    [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<&FloorArrival::Forget>(), true);
    // Taken out, so that the floor after this one starts with an arrival of its own.
    s_ofThisFloor = std::exchange(s_resumed, nullptr);
    // Comes before Take, which asks the keepers what they know; the shops of a resumed arrival
    // replace it in Restore.
    if (const Ref<MidGameStaticShopData> known = ReturnToSession::KnownToKeepers())
        BaseShopController::LoadFromMidGameSave(known);
    if (const Ref<FloorArrival> kept = GameNetPortal::IsMultiplayerMode() ? ReturnToSession::HowHeCame() : nullptr) {
        s_ofThisFloor = kept;
        s_ofThisFloor->RestoreInSession();
        return injectedFlowPath;
    }
    if (s_ofThisFloor) {
        s_ofThisFloor->Restore();
    } else {
        s_ofThisFloor = New<FloorArrival>();
        s_ofThisFloor->Take(injectedFlowPath);
    }
    // A resumed arrival answers with the path it was recorded with, not the one passed in; a new
    // one has just stored the latter.
    return s_ofThisFloor->flowPath;
}

void FloorArrival::Take(const std::string& injectedFlowPath) {
    GameManager& game = *GameManager::Instance();
    flowPath = injectedFlowPath;
    m_isOfSession = GameNetPortal::IsMultiplayerMode();
    if (m_isOfSession) statics = RunStatic::TakeAll();
    // In a session or the foyer the rest keeps its defaults; runsWithoutPrisoner stays -1, by
    // which Restore can tell.
    if (m_isOfSession || game.IsFoyer() || !GameStatsManager::HasInstance()) return;
    if (PlayerController* player = game.PrimaryPlayer()) playerOne = New<MidGamePlayerData>(player);
    if (PlayerController* player = game.SecondaryPlayer()) playerTwo = New<MidGamePlayerData>(player);
    // A copy, as the run goes on changing while the arrival must not. Restore copies again for the
    // same reason.
    run = CommonTool::Clone(game.RunData.Get());
    shops = AskKeepers();
    statics = RunStatic::TakeAll();
    plan = RunPlan::Take();
    magnificence = TakeMagnificence();
    isFirstOfShortcut = game.IsLoadingFirstShortcutFloor;
    flags = GameStatsManager::Instance()->FlagsSet();
    runsWithoutPrisoner = RunsWithoutPrisoner();
    thingsMet = Write(GameStatsManager::Instance()->m_encounteredTrackables);
    roomsMet = Write(GameStatsManager::Instance()->m_encounteredRooms);
    knowsAllMet = true;
}

// The players have their things already.
void FloorArrival::Restore() {
    // Only an arrival that recorded the account can bring it back; -1 means that it didn't.
    m_isResumed = runsWithoutPrisoner >= 0;
    // Works out once what was met on arrival, from what the account knows now and the earlier
    // counts of whatever was met since. Those counts are used up by it.
    if (!std::exchange(knowsAllMet, true)) {
        thingsMet =
            Write(Undo(GameStatsManager::Instance()->m_encounteredTrackables, std::exchange(thingsMetSince, {})));
        roomsMet = Write(Undo(GameStatsManager::Instance()->m_encounteredRooms, std::exchange(roomsMetSince, {})));
    }
    GameManager& game = *GameManager::Instance();
    if (run) game.RunData = CommonTool::Clone(run.Get());
    if (shops) BaseShopController::LoadFromMidGameSave(shops);
    RunStatic::RestoreAll(statics);
    plan.Restore();
    RestoreMagnificence(magnificence);
    game.IsLoadingFirstShortcutFloor = isFirstOfShortcut;
}

void FloorArrival::RestoreInSession() {
    m_isOfSession = m_isResumed = true;
    RunStatic::RestoreAll(statics);
}

std::vector<float> FloorArrival::TakeMagnificence() {
    std::vector<float> magnificence;
    // A missing player gets a 0, so that the places still match the players when this is put back.
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        magnificence.push_back(player && player->stats ? player->stats->Magnificence() : 0);
    return magnificence;
}

void FloorArrival::RestoreMagnificence(const std::vector<float>& magnificence) {
    const auto& players = GameManager::Instance()->AllPlayers();
    // The number of players may differ from the recorded one; whoever has no counterpart is left
    // alone.
    for (size_t i = 0; i < std::min<size_t>(players.size(), magnificence.size()); ++i)
        if (PlayerStats* stats = players[i] ? players[i]->stats.Get() : nullptr)
            stats->AddFloorMagnificence(magnificence[i] - stats->Magnificence());
}

float FloorArrival::AsOnArrival(const std::string& name, float value) {
    // Outside an ArrivalMoment the present figure holds and nothing is recorded.
    FloorArrival* arrival = ArrivalMoment::s_count > 0 ? s_ofThisFloor.Get() : nullptr;
    if (!arrival) return value;
    const float* known = arrival->figures.Find(name);
    // If 4 was recorded and the account has 7 by now, a resumed floor gets 4. A floor made for the
    // first time gets the present figure, and the first one asked for stays on record.
    if (known && arrival->m_isResumed) return *known;
    if (!known) arrival->figures[name] = value;
    return value;
}

float FloorArrival::AsHeroesCame(const std::string& name, float value) {
    return InSession() ? AsOnArrival(name, value) : value;
}

ArrivalMoment::ArrivalMoment() {
    const FloorArrival* arrival = FloorArrival::OfThisFloor();
    // Counted before anything else is checked, so that the destructor's count fits even if nothing
    // is swapped. Only the outermost moment swaps; an inner one would take the older state for the
    // present one.
    if (s_count++ > 0 || !arrival || !arrival->IsResumed() || !GameStatsManager::HasInstance()) return;
    GameStatsManager& stats = *GameStatsManager::Instance();
    s_now = Account{stats.m_flags, RunsWithoutPrisoner(), stats.m_encounteredTrackables, stats.m_encounteredRooms};
    stats.m_flags = arrival->flags;
    RunsWithoutPrisoner() = arrival->runsWithoutPrisoner;
    stats.m_encounteredTrackables = Read(arrival->thingsMet);
    stats.m_encounteredRooms = Read(arrival->roomsMet);
}

// True just between a swap and its end; a moment on a floor that isn't resumed hides nothing.
bool ArrivalMoment::HidesSomething() { return s_now.has_value(); }

ArrivalMoment::~ArrivalMoment() {
    // Whichever moment ends last restores the account, not necessarily the one that swapped it.
    if (--s_count > 0) return;
    std::optional<Account> now = std::exchange(s_now, std::nullopt);
    if (!now || !GameStatsManager::HasInstance()) return;
    GameStatsManager& stats = *GameStatsManager::Instance();
    // Flags set while the floor was made are kept: with A on arrival, A and B in the account and C
    // set meanwhile, the account ends with A, B and C.
    const HashSet<TombrelFlags> flags = std::exchange(stats.m_flags, std::move(now->flags));
    for (TombrelFlags flag : flags)
        if (const FloorArrival* arrival = FloorArrival::OfThisFloor(); arrival && !arrival->flags.Contains(flag))
            stats.m_flags.Add(flag);
    // Unlike the flags, these go back exactly to what they were; what the making of the floor
    // changed in them is dropped.
    RunsWithoutPrisoner() = now->runsWithoutPrisoner;
    stats.m_encounteredTrackables = std::move(now->thingsMet);
    stats.m_encounteredRooms = std::move(now->roomsMet);
}
