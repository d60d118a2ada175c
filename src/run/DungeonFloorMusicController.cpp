/*
 * Decides what music plays as players move between rooms, fights, shops and bosses. A floor has
 * one core theme, and SwitchToState posts events that change its mood. Room changes mostly pass
 * through SwitchToPlace, which waits a little, while fights switch at once; EachFrameLate runs the
 * timers that finish the delayed changes. Bosses, victories and scenes go through Override, which
 * stops the theme and sets m_overrideMusic, and until that is cleared SwitchToState does nothing.
 * Custom room music also stops the theme, but leaves the flag alone, so the next mood brings the
 * theme back.
 */
#include "run/DungeonFloorMusicController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunData.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"

CLASS(DungeonFloorMusicController, Component);

using State = DungeonFloorMusicController::DungeonMusicState;
using LevelState = GameManager::LevelOverrideState;

// Seconds from a cleared room to the calm music.
static constexpr float COOLDOWN_TIMER = 22.5f;
static constexpr float MUSIC_CHANGE_TIMER = 40;  // between two changes that nothing calls for
// So far back that the wait of MUSIC_CHANGE_TIMER counts as over.
static constexpr float kLongAgo = -1000;
// Marks that a room's own music has replaced the theme. It has no entry in kMoods; SwitchToState
// checks for it to know that the theme must be started again.
static constexpr State kCustomMusic{-1};

static LevelState KindOfLevel() { return GameManager::Instance()->CurrentLevelOverrideState(); }
static bool IsInHubOfWinner() {
    return KindOfLevel() == LevelState::FOYER && GameStatsManager::HasInstance() &&
           GameStatsManager::Instance()->AnyPastBeaten();
}

// --- The floor's music ---

void DungeonFloorMusicController::ResetForNewFloor(Dungeon* dungeon) {
    GameManager::Instance()->FlushMusicAudio();
    m_cachedMusicEventCore = dungeon->musicEventName.empty() ? "Play_MUS_Dungeon_Theme_01" : dungeon->musicEventName;
    PlayCoreMusic();
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (KindOfLevel() == LevelState::CHARACTER_PAST && player &&
        player->characterIdentity != PlayableCharacters::Bullet) {
        // Keeps the moods of rooms and fights from being posted over the ending's music.
        m_overrideMusic = true;
        Audio::Post("Play_MUS_Ending_State_01", gameObject());
    } else {
        SwitchToState(State::FLOOR_INTRO);
    }
    if (IsInHubOfWinner()) Audio::Post("Play_MUS_State_Winner", gameObject());
}

void DungeonFloorMusicController::PlayCoreMusic() {
    m_coreMusicEventID = Audio::Post(m_cachedMusicEventCore, gameObject());
}

void DungeonFloorMusicController::RestartCoreMusic() {
    Audio::Post("Stop_MUS_All", gameObject());
    PlayCoreMusic();
}

// An ID of 0 means that no theme is known to play, as after ClearCoreMusicEventID. Entering a room
// then sets the floor's music up again.
void DungeonFloorMusicController::UpdateCoreMusicEvent() {
    ::Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (m_coreMusicEventID == 0 && dungeon) ResetForNewFloor(dungeon);
}

void DungeonFloorMusicController::ClearCoreMusicEventID() {
    m_overrideMusic = m_isVictoryState = false;
    // Lets the first fights of the next floor change sides without a wait.
    m_lastMusicChangeTime = kLongAgo;
    m_coreMusicEventID = 0;
}

// True only in the frame in which the timer passes zero; a timer at or below zero is idle. With
// 0.01 left and a frame of 0.016 it becomes -0.006 and gives true, and the next frame gives false.
static bool RunsOut(float& timer) {
    if (timer <= 0) return false;
    timer -= OrvikTime::DeltaTime();
    return timer <= 0;
}

void DungeonFloorMusicController::EachFrameLate() {
    // A waiting change of place goes first: the cooldown after a fight stands still until
    // m_placeTimer is idle.
    if (RunsOut(m_placeTimer))
        SwitchToState(m_place);
    else if (m_placeTimer <= 0 && RunsOut(m_cooldownTimerRemaining))
        SwitchToState(State::CALM);
    RunsOut(m_changedToArcadeTimer);
    if (ShouldPulseLightFX()) FollowBoss();
}

// --- Its moods ---

struct Mood {
    State state;
    const char* event;
    bool isFight = false;
};
// The fights' loops are marked because the other moods call StopWaiting when they begin. A state
// without an entry is remembered, but posts nothing.
static constexpr Mood kMoods[] = {
    {State::FLOOR_INTRO, "Play_MUS_Dungeon_State_Intro"},
    {State::ACTIVE_SIDE_A, "Play_MUS_Dungeon_State_LoopA", true},
    {State::ACTIVE_SIDE_B, "Play_MUS_Dungeon_State_LoopB", true},
    {State::ACTIVE_SIDE_C, "Play_MUS_Dungeon_State_LoopC", true},
    {State::ACTIVE_SIDE_D, "Play_MUS_Dungeon_State_LoopD", true},
    {State::CALM, "Play_MUS_Dungeon_State_Drone"},
    {State::SHOP, "Play_MUS_Dungeon_State_Shop"},
    {State::SECRET, "Play_MUS_Dungeon_State_Secret"},
    {State::ARCADE, "Play_MUS_Dungeon_State_Revaderizi"},
    {State::FOYER_ELEVATOR, "Play_MUS_State_Elevator"},
    {State::FOYER_SORCERESS, "Play_MUS_State_Sorceress"},
};

void DungeonFloorMusicController::SwitchToState(State targetState) {
    if (m_overrideMusic) return;
    // The arcade asks for its music again and again, and calm must not cut in between.
    if (targetState == State::CALM && m_currentState == State::ARCADE && m_changedToArcadeTimer > 0) return;
    // Custom music has stopped the theme, so it must play again before a mood is posted for it.
    if (m_currentState == kCustomMusic) RestartCoreMusic();
    m_currentState = targetState;
    auto mood = std::ranges::find(kMoods, targetState, &Mood::state);
    if (mood == std::end(kMoods)) return;
    if (!mood->isFight) StopWaiting();
    bool isWinner = targetState == State::CALM && IsInHubOfWinner();
    Audio::Post(isWinner ? "Play_MUS_Dungeon_State_Winner" : mood->event, gameObject());
    if (targetState == State::ARCADE) Audio::Post("Play_MUS_Revaderizi_State_Drone", gameObject());
}

void DungeonFloorMusicController::SwitchToActiveMusic(std::optional<State> excludedState) {
    // Some runs have others on their first floor.
    bool isFirstFloor = RunFloor::Current().IsFirst() && KindOfLevel() != LevelState::TUTORIAL;
    // Taken from the run's own number instead of a new draw: 5 % 4 is 1 and gives sides C and D,
    // while 6 % 4 is 2 and gives A and B.
    bool hasOthers = isFirstFloor && GameManager::Instance()->RandomIntForCurrentRun % 4 == 1;
    State one = hasOthers ? State::ACTIVE_SIDE_C : State::ACTIVE_SIDE_A;
    State other = hasOthers ? State::ACTIVE_SIDE_D : State::ACTIVE_SIDE_B;
    if (!isFirstFloor) m_lastMusicChangeTime = Time::UnscaledTime();
    // Excluding one side forces the other: without A it is B, and without B it is A. With nothing
    // excluded, chance decides.
    bool isOther = excludedState == one || (excludedState != other && Random::Value() < 0.5f);
    SwitchToState(isOther ? other : one);
}

// --- What happens in the rooms ---

static bool HasFight(const RoomHandler& room) { return room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear); }

// Online the partner fights elsewhere, too.
static bool IsAnybodyHereIn(const RoomHandler& room) {
    return std::ranges::any_of(PlayersHere(), [&](const auto* player) { return player->CurrentRoom() == &room; });
}

static bool IsOneOf(State state, std::initializer_list<State> states) {
    return std::ranges::find(states, state) != states.end();
}

static bool IsFight(State state) {
    return IsOneOf(state, {State::ACTIVE_SIDE_A, State::ACTIVE_SIDE_B, State::ACTIVE_SIDE_C, State::ACTIVE_SIDE_D});
}

// The order is the priority. The theme must be right first; then a room's own music beats
// everything, the hub is calm whatever is in it, and a shop counts before a fight.
void DungeonFloorMusicController::NotifyEnteredNewRoom(RoomHandler* room) {
    UpdateCoreMusicEvent();
    if (RunFloor::Current().Has(FloorTrait::Offices)) PlayOfficeMusic(*room);
    if (PlayMusicOfRoom(*room)) return;
    if (KindOfLevel() == LevelState::FOYER) {
        SwitchToState(State::CALM);
    } else if (room->IsShop && !RunFloor::Current().Has(FloorTrait::Blacksmith)) {
        m_lastMusicChangeTime = Time::UnscaledTime();
        // The victory music has to end here, so the shop's music follows at once instead of after
        // the usual wait.
        if (m_isVictoryState) {
            EndVictoryMusic();
            SwitchToState(State::SHOP);
        } else {
            SwitchToPlace(State::SHOP);
        }
    } else if (HasFight(*room)) {
        EnterFight();
    } else if (room->WasEverSecretRoom()) {
        SwitchToPlace(State::SECRET);
    } else {
        SwitchToPlace(State::CALM);
    }
}

// Waits before it changes, so that passing through a place doesn't disturb the music. Whoever
// enters a shop from a fight's music and leaves after 1 second never hears the shop's, as its 2
// seconds were not over. Whoever leaves a shop that is already heard and returns within 4 seconds
// hears it go on.
void DungeonFloorMusicController::SwitchToPlace(State place) {
    constexpr float kStays = 2, kIsGone = 4;  // seconds
    const bool isLeaving = place == State::CALM;
    if (isLeaving && m_changedToArcadeTimer > 0) return;
    const bool isAtPlace = IsOneOf(m_currentState, {kCustomMusic, State::SHOP, State::SECRET, State::ARCADE,
                                                    State::FOYER_ELEVATOR, State::FOYER_SORCERESS});
    // The music already fits, so a change that still waits is called off. Leaving needs no change
    // unless the music belongs to a place.
    if (isLeaving ? !isAtPlace : m_currentState == place) {
        m_placeTimer = -1;
    } else if (m_placeTimer <= 0 || m_place != place) {
        m_place = place;
        m_placeTimer = isLeaving ? kIsGone : kStays;
    }
}

// Some of its rooms lie in space.
void DungeonFloorMusicController::PlayOfficeMusic(const RoomHandler& room) {
    bool isSpace = room.RoomVisualSubtype == 7 || room.RoomVisualSubtype == 8;
    const char* wanted = isSpace ? "Play_MUS_Space_Theme_01" : "Play_MUS_Office_Theme_01";
    // Moving between rooms of the same kind must not start the theme from its beginning.
    if (m_cachedMusicEventCore == wanted) return;
    // The new theme has no mood yet. With this state the next fight picks a side at once, and
    // SwitchToState doesn't restart the theme a second time after custom music.
    m_currentState = State::FLOOR_INTRO;
    m_cachedMusicEventCore = wanted;
    RestartCoreMusic();
}

// True when the room decides for itself, and the caller then leaves the music alone. A custom
// event goes before a custom state; if the event is empty, the state may still apply.
bool DungeonFloorMusicController::PlayMusicOfRoom(const RoomHandler& room) {
    const RuntimePrototypeRoomData* data = room.area->runtimePrototypeData;
    if (!data) return false;
    if (data->UsesCustomMusic && !data->CustomMusicEvent.empty()) {
        SwitchToCustomMusic(data->CustomMusicEvent, gameObject(), data->UsesCustomSwitch, data->CustomMusicSwitch);
        return true;
    }
    if (!data->UsesCustomMusicState) return false;
    StopWaiting();
    SwitchToState(data->CustomMusicState);
    return true;
}

// Coming from quiet music, a fight picks a side at once. If fight music still plays, it goes on
// unless the last change is over 40 seconds old and chance agrees; then the current side is
// excluded, so A gives way to B.
void DungeonFloorMusicController::EnterFight() {
    StopWaiting();
    if (m_isVictoryState) {
        EndVictoryMusic();
        SwitchToActiveMusic({});
    } else if (IsOneOf(m_currentState,
                       {kCustomMusic, State::FLOOR_INTRO, State::CALM, State::SHOP, State::SECRET, State::ARCADE})) {
        SwitchToActiveMusic({});
    } else if (IsFight(m_currentState) && Time::UnscaledTime() - m_lastMusicChangeTime > MUSIC_CHANGE_TIMER &&
               Random::Value() > 0.5f) {
        m_lastMusicChangeTime = Time::UnscaledTime();
        SwitchToActiveMusic(m_currentState);
    }
}

void DungeonFloorMusicController::NotifyRoomSuddenlyHasEnemies(RoomHandler* room) {
    if (!HasFight(*room) || !IsAnybodyHereIn(*room)) return;
    StopWaiting();
    // Custom music isn't listed here, unlike in EnterFight, so it goes on when enemies appear in
    // the midst of it.
    if (IsOneOf(m_currentState, {State::FLOOR_INTRO, State::CALM, State::SHOP, State::SECRET, State::ARCADE}))
        SwitchToActiveMusic({});
}

// Whoever has left a fight hears its end; whoever is in a shop or in a fight of his own hears that.
void DungeonFloorMusicController::NotifyRoomEnemiesCleared(const RoomHandler& room) {
    const bool isOtherFight = std::ranges::any_of(PlayersHere(), [](const PlayerController* player) {
        return player->CurrentRoom() && HasFight(*player->CurrentRoom());
    });
    // Nobody needs to be in the cleared room if fight music plays and no player is in a fight any
    // more. The calm music follows through EachFrameLate.
    if (IsAnybodyHereIn(room) || (IsFight(m_currentState) && !isOtherFight)) m_cooldownTimerRemaining = COOLDOWN_TIMER;
}

// --- Bosses and scenes take over ---

// One gets to know a boss by his first bars, and need not hear them again each time in a run.
static void BeginWithFirstBars(const std::string& musicEvent, const GameObject* source) {
    // The list belongs to the run's data, so a theme is rewound only at its first hearing in a
    // run.
    std::vector<std::string>& heard = GameManager::Instance()->RunData->ThemesHeard;
    if (std::ranges::count(heard, musicEvent) > 0) return;
    heard.push_back(musicEvent);
    Audio::Rewind(musicEvent, source);
}

// Everything is stopped before the new event is posted, or the stop could hit that as well. The
// boss's highest health and his wounded state are reset, so that nothing of an earlier fight
// shapes the new music.
uint32_t DungeonFloorMusicController::Override(const std::string& musicEvent, GameObject* source) {
    StopWaiting();
    BeginWithFirstBars(musicEvent, source);
    Audio::Post("Stop_MUS_All", gameObject());
    const uint32_t id = Audio::Post(musicEvent, source);
    m_overrideMusic = true;
    m_mostBossHealth = 0;
    Audio::SetParameter("BOSS_Wounded", 0);
    return id;
}

void DungeonFloorMusicController::SwitchToBossMusic(const std::string& bossMusicString, GameObject* source) {
    // If the victory flag stayed set, the next fight or shop would call EndVictoryMusic and cut
    // the boss's music off.
    if (m_isVictoryState) EndVictoryMusic();
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (KindOfLevel() == LevelState::CHARACTER_PAST && player &&
        player->characterIdentity == PlayableCharacters::Convict)
        return;
    // Two who fight together both ask for it, and so does an entrance that is skipped and then ends.
    if (bossMusicString == m_bossMusic && Audio::IsPlaying(m_bossMusicId)) return;
    m_bossMusic = bossMusicString;
    m_bossMusicId = Override(bossMusicString, source);
}

// His music has a full end for when he is half beaten. Whoever rises again begins anew.
void DungeonFloorMusicController::FollowBoss() {
    const PlayerController* player = PlayerInAction();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    float health = 0;
    if (room)
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss())
                health += enemy->healthHaver()->GetCurrentHealth();
    // The highest sum of health seen is the measure, so further bosses raise it. From 1000, a
    // health of 499 counts as wounded and 500 doesn't. At 0 the measure is forgotten, and whoever
    // rises again is measured afresh.
    m_mostBossHealth = health == 0 ? 0 : std::max(m_mostBossHealth, health);
    Audio::SetParameter("BOSS_Wounded", health < m_mostBossHealth / 2 ? 1 : 0);
}

void DungeonFloorMusicController::EndBossMusic() {
    SwitchToVictoryMusic();
    // Override has just set the flag, so it is cleared only after the call. The victory music
    // plays on, but the next mood may now replace it.
    m_overrideMusic = false;
}

void DungeonFloorMusicController::EndBossMusicNoVictory() {
    Audio::Post("Stop_MUS_Boss_Theme", gameObject());
    PlayCoreMusic();
    // Must come before SwitchToState, which would otherwise return without posting the calm mood.
    m_overrideMusic = false;
    SwitchToState(State::CALM);
}

void DungeonFloorMusicController::SwitchToVictoryMusic() {
    Override("Play_MUS_Victory_Theme_01", gameObject());
    m_isVictoryState = true;
}

// Starts the theme without a mood; the caller picks what follows, be it a shop, a fight or a boss.
void DungeonFloorMusicController::EndVictoryMusic() {
    m_overrideMusic = m_isVictoryState = false;
    RestartCoreMusic();
}

void DungeonFloorMusicController::SwitchToVivodiTwo() { Override("Play_MUS_Boss_Theme_Vivodi_02", gameObject()); }

void DungeonFloorMusicController::SwitchToEndTimesMusic() {
    Override("Play_MUS_Space_Intro_01", gameObject());
    // Otherwise the next fight or shop would take this for victory music and end it.
    m_isVictoryState = false;
}

void DungeonFloorMusicController::SwitchToArcadeMusic() {
    // Each call holds calm off for a tenth of a second, so it must be repeated for as long as the
    // arcade is to be heard.
    m_changedToArcadeTimer = 0.1f;
    if (m_currentState == State::ARCADE)
        SwitchToState(State::ARCADE);  // a game is over
    else
        SwitchToPlace(State::ARCADE);
}

void DungeonFloorMusicController::StartArcadeGame() {
    if (m_currentState != State::ARCADE) SwitchToState(State::ARCADE);
    // Comes after SwitchToState, which posts the arcade's drone and would otherwise replace the
    // game's music.
    Audio::Post("Play_MUS_Revaderizi_state_Game", gameObject());
}

// Does nothing while a boss or scene has taken over. Unlike Override it leaves m_overrideMusic
// unset, so the next room or fight can end this music.
void DungeonFloorMusicController::SwitchToCustomMusic(const std::string& customMusicEvent, GameObject* source,
                                                      bool useSwitch, const std::string& switchEvent) {
    if (m_overrideMusic) return;
    StopWaiting();
    Audio::Post("Stop_MUS_All", gameObject());
    Audio::Post(customMusicEvent, source);
    if (useSwitch) Audio::Post(switchEvent, source);
    m_currentState = kCustomMusic;
}
