/*
 * Opens one window of the game after another, lets something happen while it is open, and checks
 * that the hero can walk again afterwards. The constructor pairs each entry of kThings with each
 * moment that suits the company, shuffles the pairs and keeps some of them. Try then runs once a
 * frame and takes each pair through Rests, perhaps Prepares, then Looks, Presses and Walks, with
 * m_frame counting the frames in the current state. Only Walks ends a trial, either by moving
 * m_trial on or by leaving a fault.
 */
#include "playtest/PlaytestWindows.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/GameWindows.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "guikit/qvButton.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestMoments.h"
#include "playtest/PlaytestPad.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

static GameManager& Game() { return *GameManager::Instance(); }

// --- What is opened ---

template <UIWindowId Id>
static void OpenWindow(PlayerController&) {
    GameEntry::UI()->OpenWindow(Id);
}

// The pointer to a member lets one helper serve all buttons of the pause menu. The game is paused
// first, so the button is clicked with its menu up.
static void OpenInMenu(Ref<qvButton> PauseMenuController::* button) {
    Game().Pause();
    (MenuPages::PauseMenu()->*button)->SimulateClick();
}

// Waits in unscaled time, so the sign also goes away while the game is paused. Both calls must
// name the same "playtest".
static FreeRoutine WaitAMoment() {
    UIExtension::OpenWaitingWindow(GameEntry::UI(), "playtest");
    co_await UnscaledSeconds(3);
    UIExtension::CloseWaitingWindow(GameEntry::UI(), "playtest");
}

// A trial keeps only the index into this table. The entries are plain function pointers, so their
// lambdas can't capture anything.
struct OpenedThing {
    const char* name;
    void (*open)(PlayerController& hero);
};
static constexpr OpenedThing kThings[] = {
    {"the menu", [](PlayerController&) { Game().Pause(); }},
    {"the book", [](PlayerController&) { MenuPages::OpenBook(); }},
    {"the options", [](PlayerController&) { OpenInMenu(&PauseMenuController::OptionsButton); }},
    {"the video options", [](PlayerController&) { OpenInMenu(&PauseMenuController::VideoButton); }},
    {"'Really leave?'", [](PlayerController&) { OpenInMenu(&PauseMenuController::ExitToMainMenuButton); }},
    {"'Quit?'", [](PlayerController&) { OpenInMenu(&PauseMenuController::QuitGameButton); }},
    {"the choice of a language in the menu",
     [](PlayerController&) { OpenInMenu(&PauseMenuController::LanguageButton); }},
    {"the map", [](PlayerController&) { Minimap::Instance()->ToggleMinimap(true, true); }},
    {"a talk's answers",
     [](PlayerController& hero) {
         GameUIRoot::Instance()->DisplayPlayerConversationOptions(&hero, {std::string("Yes"), std::string("No")});
     }},
    {"a lesson", [](PlayerController&) { GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, 5}); }},
    {"the lessons",
     [](PlayerController&) {
         const std::function<void()> back = [] { Game().Pause(); };
         GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {false, 0, back});
     }},
    {"the lesson of the keys",
     [](PlayerController& hero) { Game().StartRoutine(GameUIRoot::Instance(), KeysLesson::Teach(&hero)); }},
    {"the bag", &OpenWindow<UIWindowId::Bag>},
    {"the touch controls", &OpenWindow<UIWindowId::GameInputModeSelect>},
    {"the wardrobe", &OpenWindow<UIWindowId::Wardrobe>},
    {"a question",
     [](PlayerController&) { UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), "?", "Own", [] {}, [] {}); }},
    {"somebody's question", [](PlayerController&) { UIExtension::AskWhenCalm("?", "News", [] {}, [] {}); }},
    {"two questions",
     [](PlayerController&) {
         UIExtension::AskWhenCalm("?", "First", [] {}, [] {});
         UIExtension::AskWhenCalm("?", "Second", [] {}, [] {});
     }},
    {"'Play on alone?'",  // which the game itself may ask two programs
     [](PlayerController&) {
         // In multiplayer nothing opens here, and the trial goes on with the moment alone.
         if (!GameNetPortal::IsMultiplayerMode())
             UIExtension::OpenConnectConfirmWindow(GameEntry::UI(), "?", "Alone", [] {}, [] {});
     }},
    {"the waiting sign", [](PlayerController&) { Game().StartRoutine(WaitAMoment()); }},
};

// --- What happens meanwhile ---

static RoomHandler* FindFight(const PlaytestSight& sight, bool isBoss) {
    using Category = PrototypeDungeonRoomRoomCategory;
    // The room he is in doesn't count, nor one whose enemies are gone. The comparison with isBoss
    // works both ways: false leaves boss rooms out instead of taking any room.
    for (RoomHandler* room : sight.floor->rooms)
        if (room != sight.room && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear) &&
            (room->area->PrototypeRoomCategory == Category::BOSS) == isBoss)
            return room;
    return nullptr;
}

// Which can't happen while time stands still.
static void LeaveFloor() {
    if (Time::TimeScale() == 0) return;
    if (Game().IsFoyer()) Game().InjectedLevelName = "tt_castle";
    Game().DelayedLoadNextLevel(0.5f);
}

// Where there is none any more, the next floor has some.
static bool GoToFight(const PlaytestSight& sight, bool isBoss) {
    // True means that he now stands in the room. After false the caller has to ask again later,
    // since a change of floor may be under way.
    RoomHandler* room = FindFight(sight, isBoss);
    if (!room) {
        LeaveFloor();
        return false;
    }
    sight.hero->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
    return true;
}

static AIActor* FindBoss(const PlaytestSight& sight) {
    const auto boss =
        std::ranges::find_if(sight.enemies, [](const AIActor* enemy) { return enemy->healthHaver()->IsBoss(); });
    return boss == sight.enemies.end() ? nullptr : *boss;
}

static void Kill(HealthHaver& health) {
    constexpr float kEnough = 1e6f;
    // Both fields are set before the damage, so that they already hold when it is dealt.
    health.minimumHealth = 0;
    health.NextShotKills = true;
    health.ApplyDamage(kEnough, {}, "playtest");
}

// Null outside local coop, so each use has to check it.
static PlayerController* Partner() { return GameManager::IsLocalCoop() ? Game().SecondaryPlayer() : nullptr; }

// Behind shut doors, two fight where they are.
static bool MayFightElsewhere(const PlaytestSight& sight) {
    // Alone, or in no room, he may always go. With a partner on the couch, a sealed room keeps
    // both where they are.
    return !Partner() || !sight.room || !sight.room->IsSealed();
}

// The door that shuts behind him fetches the other one.
static void LetPartnerFight(const PlaytestSight& sight) {
    RoomHandler* room = MayFightElsewhere(sight) ? FindFight(sight, false) : nullptr;
    if (room && Partner()) Partner()->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
}

struct StrongerMoment {
    const char* name;
    void (*happen)(const PlaytestSight& sight);
    std::optional<PlaytestCompany> company;  // which it needs; without one, any but a partner who decides himself
};
static constexpr StrongerMoment kMoments[] = {
    {"a fight begins",
     [](const PlaytestSight& sight) {
         if (MayFightElsewhere(sight)) GoToFight(sight, false);
     }},
    {"he falls", [](const PlaytestSight& sight) { Kill(*sight.hero->healthHaver()); }},
    {"his partner fetches him",
     [](const PlaytestSight& sight) { Game().MainPlayerWarpBossRoomPoint(sight.hero->transform()->Position(), true); }},
    {"the boss dies",
     [](const PlaytestSight& sight) {
         if (AIActor* boss = FindBoss(sight)) Kill(*boss->healthHaver());
     }},
    {"the floor ends", [](const PlaytestSight&) { LeaveFloor(); }},
    {"his partner falls",
     [](const PlaytestSight&) {
         if (Partner()) Kill(*Partner()->healthHaver());
     },
     PlaytestCompany::Couch},
    {"his partner begins a fight", &LetPartnerFight, PlaytestCompany::Couch},
    {"his partner has gone on", [](const PlaytestSight&) {}, PlaytestCompany::Online},
};
// The index of "the boss dies" in kMoments, counted from 0. It has to change when a row is put in
// or taken out before that one, because Begin prepares a boss by this number.
static constexpr size_t kBossDies = 3;

// Couch gets the rows without a company and its own two. Online gets only "his partner has gone
// on", which does nothing itself because the partner has moved on during the look. Moments past
// the table suit everyone.
static bool MayHappen(size_t moment, PlaytestCompany company) {
    if (moment >= std::size(kMoments)) return true;
    return kMoments[moment].company ? kMoments[moment].company == company : company != PlaytestCompany::Online;
}

// After them come those that may happen anywhere.
static size_t CountMoments() { return std::size(kMoments) + PlaytestMoment::Anywhere().size(); }
// One running number covers both lists: with 8 rows in kMoments, 7 is the last of them and 9 is
// entry 1 of Anywhere().
static const char* NameOf(size_t moment) {
    return moment < std::size(kMoments) ? kMoments[moment].name
                                        : PlaytestMoment::Anywhere()[moment - std::size(kMoments)].name;
}
static void LetHappen(size_t moment, const PlaytestSight& sight, PlaytestPad& pad) {
    moment < std::size(kMoments) ? kMoments[moment].happen(sight)
                                 : PlaytestMoment::Anywhere()[moment - std::size(kMoments)].happen(pad);
}

// --- One after the other ---

PlaytestWindows::PlaytestWindows(int seed, int count, PlaytestCompany company) : m_company(company), m_random(seed) {
    // Each company has at least one moment that may happen, so the list isn't empty and size() - 1
    // below can't wrap around.
    for (size_t thing = 0; thing < std::size(kThings); ++thing)
        for (size_t moment = 0; moment < CountMoments(); ++moment)
            if (MayHappen(moment, company)) m_trials.push_back({thing, moment});
    // Swaps each place from the back with one at or before it, so the seed alone settles the
    // order. The upper bound is i + 1 so that a trial may also stay where it is.
    for (size_t i = m_trials.size() - 1; i > 0; --i)
        std::swap(m_trials[i], m_trials[m_random.Next(0, static_cast<int>(i) + 1)]);
    // Cut only after the shuffle, so a small count still gets a mixture and not just the first
    // thing with all its moments. A count above the number of trials changes nothing.
    m_trials.resize(std::min(m_trials.size(), static_cast<size_t>(count)));
}

// Needs a current trial, so it must not be called once m_trial has reached the end of the list.
std::string PlaytestWindows::Name() const {
    return Format("{0} when {1}", kThings[m_trials[m_trial].thing].name, NameOf(m_trials[m_trial].moment));
}

// m_trial moves on only after a success, so it is also the number of trials passed.
std::string PlaytestWindows::Summary() const { return Format("got the game back {0} times", m_trial); }

// Every change of state goes through here, so that the count starts anew. Try adds one before it
// looks, so the first frame in a state is 1.
void PlaytestWindows::Enter(State state) {
    m_state = state;
    m_frame = 0;
    if (state == State::Looks) m_look = TimeToLook();
}

// A partner elsewhere needs his time to get on.
int PlaytestWindows::TimeToLook() {
    // Online the look differs from trial to trial, so the moment meets the partner at different
    // points of his way. The numbers come from the generator that did the shuffle.
    constexpr int kMoment = 40, kLongest = 900;
    return m_company == PlaytestCompany::Online ? m_random.Next(kMoment, kLongest) : kMoment;
}

// As a ghost, too, while his partner lives.
static bool IsFree(const PlaytestSight& sight) {
    return sight.hero && sight.hero->AcceptingAnyInput() &&
           (sight.hero->healthHaver()->IsAlive() || sight.hero->IsGhost) && !Game().IsPaused() &&
           !Game().IsLoadingLevel();
}

// A roll does.
static bool PutsOutFire(const PlaytestSight& sight, PlaytestPad& pad) {
    if (!sight.hero->IsOnFire()) return false;
    pad.Walk({1, 0});
    pad.Tap(InputControlType::Action2);
    return true;
}

// False means that it is over: either all trials are done, or m_fault says which one failed.
bool PlaytestWindows::Try(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kMoment = 40, kPressing = 600, kPatience = 900;
    const int calm = m_company == PlaytestCompany::Online ? 240 : 60;  // in which he plays on with his partner
    if (m_trial == m_trials.size()) return false;
    ++m_frame;
    switch (m_state) {
        case State::Rests:
            // The calm must be unbroken: one frame without control, or on fire, starts it again.
            // IsFree has to come first, since it makes sure that there is a hero before
            // PutsOutFire uses him.
            if (!IsFree(sight) || PutsOutFire(sight, pad)) m_frame = 0;
            if (m_frame > calm) Begin(sight);
            break;
        case State::Prepares:  // the boss's introduction
            Press(pad);
            // The introduction may still hold him, so the thing is opened only when he can move
            // and the boss is among the enemies in sight.
            if (m_frame > calm && IsFree(sight) && FindBoss(sight)) {
                kThings[m_trials[m_trial].thing].open(*sight.hero);
                Enter(State::Looks);
            }
            break;
        case State::Looks:
            if (m_frame < m_look) break;
            // Without a hero the moment is left out, but the trial still has to give the game
            // back.
            if (sight.hero) LetHappen(m_trials[m_trial].moment, sight, pad);
            Enter(State::Presses);
            break;
        case State::Presses:
            // With a press every 50 frames, the first comes at frame 50 and the last at 600,
            // before he tries to walk.
            if (m_frame > kMoment) Press(pad);
            if (m_frame > kPressing) Enter(State::Walks);
            break;
        case State::Walks:
            if (HasGameBack(sight, pad)) {
                // Logged before m_trial moves on, because Name() tells of the current trial.
                Log::Message("Playtest: {0} s {1}: he has the game back", PlaytestClock::Now() / 60, Name());
                ++m_trial;
                Settle(sight);
                Enter(State::Rests);
            } else if (m_frame > kPatience) {
                m_fault = "he never got the game back from " + Name();
                return false;
            }
            break;
    }
    return true;
}

void PlaytestWindows::Begin(const PlaytestSight& sight) {
    if (m_trials[m_trial].moment == kBossDies && !FindBoss(sight)) {
        // When no boss is left on this floor, he leaves it and rests. The trial stays the same, so
        // Begin tries it again after the next calm.
        const bool isThere = GoToFight(sight, true);
        return Enter(isThere ? State::Prepares : State::Rests);
    }
    kThings[m_trials[m_trial].thing].open(*sight.hero);
    Enter(State::Looks);
}

// A few, as of somebody who wants to go on: more often back than forth. A map is closed by its own button.
void PlaytestWindows::Press(PlaytestPad& pad) const {
    constexpr int kPace = 50;
    if (m_frame % kPace != 0) return;
    if (GameWindows::IsOpen(UIWindowId::ConnectConfirm))
        return pad.Tap(InputControlType::Action1);  // and not back to the title
    if (Minimap::IsOpen()) return pad.Tap(InputControlType::LeftTrigger);
    // At frames 50 and 100 he goes back, at 150 forth, then the same again from 200.
    pad.Tap(m_frame / kPace % 3 == 0 ? InputControlType::Action1 : InputControlType::Action2);
}

// He goes where the stick leads him, in one direction or another.
bool PlaytestWindows::HasGameBack(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kStep = 30;
    constexpr float kWay = 0.5f;
    static constexpr Vector2 kDirections[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
    // Asked before IsFree: at the end of the run he may not walk any more, yet the trial counts as
    // passed.
    if (DezavazovivController::ShowsEndOfRun()) return true;
    if (!IsFree(sight)) {
        // Frames spent loading don't use up his patience.
        if (Game().IsLoadingLevel()) m_frame = 0;
        // Clears the start, so that he is measured from where he stands when he is next free.
        m_start = {};
        Press(pad);
        return false;
    }
    // The start is renewed on the same frame as the direction changes: up from frame 30, left from
    // 60, down from 90, right again from 120. So a wall on one side costs only one turn.
    if (m_frame % kStep == 0 || m_start == Vector2()) m_start = sight.feet;
    pad.Walk(kDirections[m_frame / kStep % std::size(kDirections)]);
    return Vector2::Distance(m_start, sight.feet) > kWay;
}

// So that the next one begins as the first one did.
void PlaytestWindows::Settle(const PlaytestSight& sight) {
    // Online nothing is put right here; the longer calm in Rests has to do.
    if (m_company == PlaytestCompany::Online) return;
    for (AIActor* enemy : sight.enemies) Kill(*enemy->healthHaver());
    // Only on the couch can one have stayed a ghost while the other played on, and the next trial
    // needs both alive.
    if (m_company == PlaytestCompany::Couch)
        for (PlayerController* player : Game().AllPlayers())
            if (player->IsGhost) player->ResurrectFromBossKill();
}
