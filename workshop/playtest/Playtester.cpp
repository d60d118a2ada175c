#include "playtest/Playtester.h"

#include <csignal>

#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "app/GameEntry.h"
#include "combat/guns/Gun.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/Scene.h"
#include "engine/text/Utf8.h"
#include "items/active/PlayerItem.h"
#include "modes/ChallengeManager.h"
#include "modes/ChallengeModifier.h"
#include "modes/NewChallengeManager.h"
#include "net/GameNetPortal.h"
#include "net/RoomDataKey.h"
#include "online/RoomService.h"
#include "online/SDKEntry.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "playtest/PlaytestArsenal.h"
#include "playtest/PlaytestBoxer.h"
#include "playtest/PlaytestChaos.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestDeserter.h"
#include "playtest/PlaytestDuet.h"
#include "playtest/PlaytestEquipment.h"
#include "playtest/PlaytestExplorer.h"
#include "playtest/PlaytestLift.h"
#include "playtest/PlaytestMenus.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestPlug.h"
#include "playtest/PlaytestRange.h"
#include "playtest/PlaytestSecond.h"
#include "playtest/PlaytestSideWays.h"
#include "playtest/PlaytestStroll.h"
#include "playtest/PlaytestTitle.h"
#include "playtest/PlaytestWindows.h"
#include "playtest/PlaytestWitness.h"
#include "run/DataCenterComponent.h"
#include "run/FoyerTombrelDoor.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TrackedStats.h"
#include "showroom/TestAccount.h"
#include "text/TalkDoerLite.h"
#include "ui/DezavazovivController.h"
#include "world/FoyerCharacterSelectFlag.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(AutoPlayer, Object);
CLASS(Playtester, AutoPlayer);

// Without loading it, which takes its time.
static bool Exists(const GameLevelDefinition& floor) {
    return !floor.dungeonPrefabPath.empty() && Pack::Open("dungeons/" + Utf8::LowerCase(floor.dungeonPrefabPath));
}

Playtester::Playtester() = default;
Playtester::~Playtester() = default;

void Playtester::Begin(const std::string& order, int seed) {
    m_order = PlaytestOrder::Parse(order, seed);
    m_clock.Begin();
    m_watch.isTimed = m_order.isTimed;
    if (m_order.isTimed) FrameTimes::Begin();
    m_watch.NoteProgress();
    m_pad = std::make_unique<PlaytestPad>("Playtester", m_order.hands);
    if (m_order.isDoomed)
        m_fate = std::make_unique<PlaytestFate>(m_order.moment, RandomGenerator(seed * 2 + int(m_order.isSecond)));
    if (m_order.isDeserter) m_deserter = std::make_unique<PlaytestDeserter>(seed);
    m_menus = std::make_unique<PlaytestMenus>(m_order);
    m_plug = std::make_unique<PlaytestPlug>(m_order);
    const bool isOneToLeave =  // in the middle of the first floor
        m_order.seconds > 0 || m_order.isHeir || (m_order.isPaired && m_order.isKilled);
    const bool isHurried =
        m_order.gun > 0 || (seed % 3 == 0 && !m_order.isMortal && !m_order.takesSideWays && !isOneToLeave);
    m_explorer = std::make_unique<PlaytestExplorer>(seed, isHurried, m_order.isMortal);
    if (m_order.takesSideWays) m_sideWays = std::make_unique<PlaytestSideWays>();
    m_explorer->sideWays = m_sideWays.get();
    m_explorer->sparesAll = m_order.gun > 0;
    m_stroll = std::make_unique<PlaytestStroll>(seed);
    m_chaos = std::make_unique<PlaytestChaos>(seed);
    if (m_order.isHardy) PlaytestWitness::Begin();
    if (m_order.isOnCouch) m_second = New<PlaytestSecond>(m_order);
    if (m_order.windows > 0) {
        m_title = std::make_unique<PlaytestTitle>(seed);
        const PlaytestCompany company = m_order.isPaired    ? PlaytestCompany::Online
                                        : m_order.isOnCouch ? PlaytestCompany::Couch
                                                            : PlaytestCompany::Nobody;
        m_windows = std::make_unique<PlaytestWindows>(seed, m_order.windows, company);
    }
    if (!m_order.range.empty()) m_range = New<PlaytestRange>(m_order.range == "mouse");
    if (m_order.arsenal > 0 && m_order.isPaired)
        m_arsenal = New<PlaytestDuet>(seed, m_order.arsenal);
    else if (m_order.arsenal > 0)
        m_arsenal = New<PlaytestArsenal>(seed, m_order.arsenal);
}

void Playtester::NoteError(const std::string& text) {
    if (m_arsenal) return m_arsenal->Note(text);  // and on to the next gun
    if (m_error.empty() && !m_order.isHardy) m_error = text;
}

static constexpr int kFramesPerSecond = 60;

// For a session to begin, where the other one may have failed.
static bool MayWait() {
    constexpr int kLongest = 36000;
    return PlaytestClock::Now() < kLongest;
}

// A run that goes on ends once more, as soon as he has looked around.
bool Playtester::IsLeaving(const PlaytestSight& sight) {
    return m_order.isContinued ? m_order.isKilled && m_estate.HasTold() : m_plug->IsPulled(sight);
}

bool Playtester::Leave(const PlaytestSight& sight) {
    m_estate.Update(sight);  // the last frame may have ended a fight
    m_pad->BeginFrame();
    m_pad->EndFrame();
    if (m_plug->GoesByMenu() && !m_plug->GoThroughMenu()) return true;
    m_estate.TellLast();
    Log::Message("Playtest: left: {0}", m_plug->GoesByMenu() ? "by the menu" : "at once");
    if (m_plug->GoesByMenu()) return false;
    std::fflush(nullptr);
    std::raise(SIGKILL);
    return false;
}

bool Playtester::Advance() {
    return m_clock.CatchUp([this] { return LookAndPress(); });
}

bool Playtester::LookAndPress() {
    PlaytestSight sight = PlaytestSight::Look();
    if (IsLeaving(sight)) return Leave(sight);
    if (sight.hero && sight.floor != m_floor) ArriveOnFloor(sight);
    m_ledger.Update(sight);
    if (m_order.isKilled) m_estate.Update(sight);
    if (!m_error.empty()) Fail(m_error, sight);
    const int progress = m_explorer->Progress() + (m_second ? m_second->Progress() : 0);
    const bool goesOn = std::exchange(m_progress, progress) != progress;
    // The latter two lead nowhere.
    if (goesOn || TimeTubeCreditsController::IsTimeTubing || m_order.isChaos || m_order.isShow) m_watch.NoteProgress();
    if (!m_floor && MayWait()) m_watch.NoteProgress();
    if (std::string fault = m_watch.Check(sight); !m_hasEnded && !fault.empty())
        Fail(fault + " (" + m_explorer->Doing() + ")", sight);
    if (m_hasEnded || IsRunOver(sight)) return IsReporting();
    // The account may be loaded anew until somebody is chosen.
    if (!m_order.hero.empty() && !sight.hero && GameStatsManager::HasInstance()) TestAccount::FindAllHeroes();
    if (m_sideWays && !sight.hero && GameStatsManager::HasInstance()) TestAccount::HuntTheRat();
    if (m_second && !sight.hero && GameStatsManager::HasInstance()) TestAccount::PlayForTwo();
    if (m_fate && sight.hero) m_fate->Strike(sight);
    if (m_deserter && sight.hero) m_deserter->Leave(sight);
    m_pad->BeginFrame();
    if (m_windows && !m_order.isPaired)
        TryWindows(sight);
    else if (m_windows && LooksAtWindow(sight))
        m_watch.NoteProgress();
    else if (IsInChaos())
        m_chaos->Play(*m_pad);
    else if (BeginsAgain())
        CloseRun();
    else if (PlaysScene(sight))
        WatchScene();
    else if (((m_sideWays && m_sideWays->IsReadingMap()) || !m_menus->Handle(sight, *m_pad)) && sight.hero)
        Play(sight);
    m_pad->EndFrame();
    const bool looksRound = sight.hero && m_order.isContinued && !m_estate.HasTold();
    if (m_second && !looksRound) m_second->Play();
    return !m_hasEnded;
}

void Playtester::Rest() {
    m_clock.CatchUp([this] {
        m_pad->BeginFrame();
        m_pad->EndFrame();
        return true;
    });
    m_watch.NoteProgress();
}

// Shots at the end of a run and fist fights take their time, but not for ever.
void Playtester::WatchScene() {
    constexpr int kLongest = 600 * kFramesPerSecond;
    if (++m_framesInScenes < kLongest) m_watch.NoteProgress();
}

// It takes some questions and answers until the service knows what has been achieved.
bool Playtester::IsReporting() {
    constexpr int kLongEnough = 900;
    return SDKEntry::HasService() && GameManager::HasInstance() && GameManager::Instance()->IsGameOver &&
           ++m_framesReporting < kLongEnough;
}

// Now and then he comes to his senses, and so to more of the game. Hardly anybody finds the hub's gate by chance.
bool Playtester::IsInChaos() const {
    constexpr int kMood = 360;  // frames
    if (!m_order.isChaos) return false;
    bool isInHub = GameManager::HasInstance() && GameManager::Instance()->IsFoyer();
    return isInHub ? m_order.seed % 3 == 0 : PlaytestClock::Now() / kMood % 3 != 2;
}

static bool IsArmed(const PlayerController& hero) { return hero.CurrentGun() || Is<PlayerSpaceshipController>(&hero); }

// A word of the weekly challenge has a number, and lasts for the floor; a challenge begins with each fight.
static void BeginChallenge(const std::string& name) {
    if (const int word = std::atoi(name.c_str())) return NewChallengeManager::Instance()->TriggerNewChallenges({word});
    ChallengeManager::SetChallengeModeType(ChallengeModeType::ChallengeMode);
    ChallengeDataEntry entry;
    entry.challenge = OrvikResources::Load("Challenges/" + name)->GetComponent<ChallengeModifier>();
    ChallengeManager::Instance()->PossibleChallenges = {entry};
    ChallengeManager::Instance()->BossChallenges.clear();
}

void Playtester::Play(const PlaytestSight& sight) {
    if (m_order.isContinued && !m_estate.TellFirst(sight)) return;
    if (!m_order.challenge.empty() && sight.room && !GameManager::Instance()->IsFoyer() &&
        std::exchange(m_challengedFloor, m_floor) != m_floor)
        BeginChallenge(m_order.challenge);
    KeepAllAlive(sight);
    if (m_order.gun && !GameManager::Instance()->IsFoyer()) HoldGun(*sight.hero);
    m_fighter.SetSparesBlanks(m_sideWays && m_sideWays->SparesBlanks());
    if (GameManager::Instance()->IsFoyer())
        LeaveHub(sight);
    else if (m_arsenal)
        TryArsenal(sight);
    else if (m_range)
        TryRange(sight);
    else if (m_ark.Open(sight, *m_pad, m_way) || m_fighter.FightPartner(sight, *m_pad))
        m_watch.NoteProgress();
    else if (GetsNowhere())
        Wander(sight);
    else if (!sight.enemies.empty() && IsArmed(*sight.hero) && m_fighter.IsWorthwhile(sight))
        m_fighter.Fight(sight, *m_pad, m_way);
    else if (PlaytestStroll::IsInPast())
        Stroll(sight);
    else if (m_sideWays && (m_sideWays->Hurry(sight, *m_pad, m_way) ||
                            (m_explorer->IsLeaving() && m_sideWays->Go(sight, *m_pad, m_way))))
        m_watch.NoteProgress();
    else if (FollowPartner(sight) || m_explorer->Explore(sight, *m_pad, m_way) || m_order.isShow)
        m_framesLost = 0;
    else
        BeLost(sight);
    if (sight.hero->IsOnFire()) m_pad->Tap(InputControlType::Action2);  // which puts it out
}

// A parapet may stand in a doorway until it goes by itself.
void Playtester::BeLost(const PlaytestSight& sight) {
    constexpr int kLongestParapet = 1800;
    for (RoomHandler* room : sight.floor->rooms) Pathfinder::Instance()->TryRecalculateRoomClearances(room);
    if (++m_framesLost > kLongestParapet) Fail("the floor can't be left", sight);
}

// Like anybody who is at a loss, he walks about for a moment before he tries again.
bool Playtester::GetsNowhere() const {
    constexpr int kPatience = 1200, kPause = 600, kMoment = 150;
    const int frames = m_watch.FramesWithoutProgress();
    return frames >= kPatience && frames % kPause < kMoment;
}

// Shots clear his way, as of the statue that a boss has become.
void Playtester::Wander(const PlaytestSight& sight) {
    constexpr int kStep = 30, kPull = 15;
    constexpr float kTurn = 2.4f;  // about 140 degrees
    const int frames = m_watch.FramesWithoutProgress();
    const float angle = kTurn * static_cast<float>(frames / kStep);
    const Vector2 way = {Mathf::Cos(angle), Mathf::Sin(angle)};
    m_pad->Walk(way);
    if (!sight.room || sight.room->IsShop) return;  // whose keeper takes it badly
    m_pad->Aim(way);
    if (frames % kStep < kPull) m_pad->Hold(InputControlType::RightBumper);
}

void Playtester::TryArsenal(const PlaytestSight& sight) {
    m_watch.NoteProgress();
    if (m_arsenal->Try(sight, *m_pad)) return;
    if (sight.partner && !GameNetPortal::IsViceClient()) return;  // who may have more to try
    std::string faulty;
    for (const std::string& thing : m_arsenal->Faulty()) faulty += (faulty.empty() ? "" : ", ") + thing;
    if (faulty.empty())
        End(m_arsenal->Summary());
    else
        Fail("there was trouble with " + faulty, sight);
}

// What wants hands of its own: the last shot, the rat's boxing match.
bool Playtester::PlaysScene(const PlaytestSight& sight) {
    return sight.hero && (m_ending.Play(sight, *m_pad) || m_ark.Shoot(sight, *m_pad) || PlaytestBoxer::Box(*m_pad));
}

void Playtester::TryRange(const PlaytestSight& sight) {
    m_watch.NoteProgress();
    if (!m_range->Shoot(sight, *m_pad)) End("all shots of the " + sight.hero->CurrentGun()->gunName);
}

// Between two of them he plays on with his partner, who is elsewhere.
bool Playtester::LooksAtWindow(const PlaytestSight& sight) {
    if (!m_windows->Try(sight, *m_pad)) EndWindows(sight);
    return m_windows->IsAtWork();
}

void Playtester::EndWindows(const PlaytestSight& sight) {
    m_windows->Fault().empty() ? End(m_windows->Summary()) : Fail(m_windows->Fault(), sight);
}

// Until he is in the game again, he answers menus as ever.
void Playtester::TryWindows(const PlaytestSight& sight) {
    if (m_windows->IsAtWork() || PlaytestTitle::IsShown()) m_watch.NoteProgress();
    if (PlaytestTitle::IsShown() && m_title->Try(*m_pad)) return;
    if (!m_title->Fault().empty()) return Fail(m_title->Fault(), sight);
    // The hall may have been loaded anew, where a hero has to be chosen.
    if (!sight.hero && m_menus->Handle(sight, *m_pad)) return;
    if (!m_windows->IsAtWork()) {
        if (BeginsAgain()) return CloseRun();
        if (PlaysScene(sight)) return WatchScene();
        if (m_menus->Handle(sight, *m_pad)) return;
    }
    // The last boss's end is a shot, and no step.
    if (m_windows->WantsGameBack() && !DezavazovivController::ShowsEndOfRun() && PlaysScene(sight)) return WatchScene();
    if (sight.hero && m_second && !GameManager::IsLocalCoop()) return InviteSecond(sight);
    KeepAllAlive(sight);
    if (!m_windows->Try(sight, *m_pad)) EndWindows(sight);
}

void Playtester::Stroll(const PlaytestSight& sight) {
    if (!m_explorer->UseThings(sight, *m_pad, m_way) && m_stroll->Go(sight, *m_pad, m_way)) m_watch.NoteProgress();
}

void Playtester::ArriveOnFloor(const PlaytestSight& sight) {
    if (m_deserter) m_deserter->TellFloor();
    m_floor = sight.floor;
    m_framesInScenes = 0;
    sight.hero->OnUsedPlayerItem.Remove<&Playtester::HandleItemUsed>(this);
    sight.hero->OnUsedPlayerItem.Add<&Playtester::HandleItemUsed>(this);
    m_ledger.Close();
    m_way.Forget();
    m_explorer->BeginFloor();
    if (m_sideWays) m_sideWays->BeginFloor();
    if (std::exchange(m_isRunClosed, false)) {
        m_floorsBefore = m_watch.Floors();
        m_ending = {};
        Log::Message("Playtest: {0} s run {1} begins", PlaytestClock::Now() / kFramesPerSecond, ++m_run);
    }
    if (GameManager::Instance()->IsFoyer()) return;
    if (m_order.gun)
        PlaytestEquipment::GiveOnly(*sight.hero, m_order.gun);
    else if (m_watch.Floors() == m_floorsBefore && !m_order.isContinued)
        Equip(*sight.hero);
    m_watch.BeginFloor(sight);
    if (m_fate) m_fate->BeginFloor();
}

// A past begins with what its hero has there. One who begins later has missed the first boss, whose seal some side ways
// ask for. Two pay the rat's key at once.
void Playtester::Equip(PlayerController& hero) const {
    if (PlaytestStroll::IsInPast()) return;
    PlaytestEquipment::GiveForFloor(hero, GameManager::Instance()->CurrentFloor());
    if (m_order.takesSideWays && !m_order.from.empty()) PlaytestEquipment::GiveSeal(hero);
    if (m_order.takesSideWays && m_order.isPaired) PlaytestEquipment::GiveFortune(hero);
}

// The one that he is to try, which shall not run dry.
void Playtester::HoldGun(PlayerController& hero) const {
    if (!hero.CurrentGun()) PlaytestEquipment::GiveOnly(hero, m_order.gun);
    if (Gun* gun = hero.CurrentGun(); gun && gun->CurrentAmmo() == 0) gun->GainAmmo(gun->AdjustedMaxAmmo());
}

void Playtester::HandleItemUsed(PlayerController* hero, PlayerItem* item) { m_watch.NoteItem(item->PickupObjectId); }

// Hits count, but never kill. Who lives on armour alone never wears the last of it.
void Playtester::KeepAlive(PlayerController& hero) const {
    constexpr float kLastHealth = 0.5f, kLastArmor = 2;
    HealthHaver& health = *hero.healthHaver();
    if (m_order.isMortal || GameManager::Instance()->IsFoyer()) return;
    if (!hero.ForceZeroHealthState)
        health.minimumHealth = GameManager::PVP_ENABLED ? 0 : kLastHealth;
    else if (health.IsAlive() && health.Armor() < kLastArmor)
        health.SetArmor(kLastArmor);
}

void Playtester::KeepAllAlive(const PlaytestSight& sight) const {
    if (sight.hero) KeepAlive(*sight.hero);
    if (m_second && GameManager::Instance()->SecondaryPlayer()) KeepAlive(*GameManager::Instance()->SecondaryPlayer());
}

bool Playtester::FollowPartner(const PlaytestSight& sight) {
    // Doors open only for two who stand before them together, but two don't fit into one place.
    static constexpr Vector2 kBeside[] = {{0, 0}, {0, 0.9f}, {0, -0.9f}, {0.9f, 0}, {-0.9f, 0}};
    constexpr float kNear = 1.5f, kThere = 0.2f;
    constexpr int kStay = 45;
    if (!sight.partner) return false;
    const bool isGuest = GameNetPortal::IsViceClient();  // until the host leaves
    m_isGuest = m_isGuest || isGuest;
    const bool isLed = sight.hero->IsGhost != sight.partner->IsGhost ? sight.hero->IsGhost : isGuest;
    if (!isLed) return false;
    // What they find is there for both. He fetches it also from the next room, or would go to and fro in the doorway.
    const bool isWithPartner = sight.partner->CurrentRoom() == sight.room;
    const bool isFree = !sight.hero->IsGhost && (isWithPartner || m_explorer->IsOnErrand());
    if (isFree && m_explorer->UseThings(sight, *m_pad, m_way)) return true;
    m_way.Search(sight);
    const Vector2 place = sight.partner->specRigidbody()->UnitCenter();
    if (Vector2::Distance(place, sight.feet) < kNear) m_watch.NoteProgress();
    if (m_explorer->IsAtExit(place, m_way))
        m_explorer->Leave(sight, *m_pad, m_way);
    else if (m_way.NearestCell(place, kNear) || !m_explorer->LeaveWing(sight, *m_pad, m_way))
        m_way.Walk(sight, *m_pad, place + kBeside[PlaytestClock::Now() / kStay % std::size(kBeside)], kThere);
    return true;
}

// Through the gate, which leads to the floor that was asked for; chaos rules on all of them.
void Playtester::LeaveHub(const PlaytestSight& sight) {
    GameManager& game = *GameManager::Instance();
    if (m_second && !GameManager::IsLocalCoop()) return InviteSecond(sight);
    if (!m_order.takesLift) game.InjectedLevelName = m_order.from;
    game.InjectedFlowPath = m_order.flow;
    GameManager::IsCoopPast = m_order.from == "fs_coop";
    if (m_order.isChaos && m_order.from.empty()) {
        const GameLevelDefinition& floor = *game.dungeonFloors[m_order.seed % game.dungeonFloors.size()];
        if (Exists(floor)) game.InjectedLevelName = floor.dungeonSceneName;
    }
    // A host alone would go without his guest, if his room has a place for one.
    const bool isForOne = RoomService::Instnace()->GetCurrentRoomInfoByKey(RoomDataKey::MaxPlayers) == "1";
    constexpr int kKnock = 60;
    if (GameNetPortal::IsMultiplayerMode() && !sight.partner && !isForOne) {
        if (MayWait()) m_watch.NoteProgress();
        return;
    }
    if (m_order.takesLift) return PlaytestLift::Ride(sight, *m_pad, m_way, m_order.from);
    const DataCenterComponent* center = GameEntry::DataCenter();
    const bool isChallenge = center && center->NetGameMode() == NetGameModeEnum::WeekChallenge;
    if (isChallenge && PlaytestClock::Now() % kKnock == 0) return m_pad->Tap(InputControlType::Action1);
    for (const FoyerTombrelDoor* gate : FindAll<FoyerTombrelDoor>())
        if (!gate->southernDoor && !gate->LoadsCustomLevel)
            m_way.Walk(sight, *m_pad, gate->specRigidbody()->UnitCenter());
}

// The acolyte waits in the hub for two.
void Playtester::InviteSecond(const PlaytestSight& sight) {
    constexpr int kPressTime = 15;
    constexpr uint8_t kStatisticsOfTwo = 2;
    if (GameStatsManager::netMode != kStatisticsOfTwo) GameStatsManager::Load(kStatisticsOfTwo);  // as the menu does
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    m_way.Search(sight);
    for (const FoyerCharacterSelectFlag* figure : FindAll<FoyerCharacterSelectFlag>()) {
        auto* acolyte = figure->IsCoopCharacter ? figure->GetComponent<TalkDoerLite>() : nullptr;
        const std::optional<Vector2> place = acolyte ? m_way.PlaceToUse(sight, *acolyte) : std::nullopt;
        if (place && m_way.Walk(sight, *m_pad, *place) && PlaytestClock::Now() % kPressTime == 0)
            m_pad->Tap(InputControlType::Action1);
    }
}

// --- The end ---

static bool HasNextFloor() {
    const GameManager& game = *GameManager::Instance();
    return game.NextLevelIndex() < std::ssize(game.dungeonFloors) && Exists(*game.dungeonFloors[game.NextLevelIndex()]);
}

static bool IsBookOpen() {
    const DezavazovivController* book = DezavazovivController::Instance();
    return book && book->IsOpen();
}

// The book closes each past, but also opens for those who have died in it.
static bool IsStoryTold() {
    return IsBookOpen() && GameStatsManager::Instance()->GetSessionStatValue(TrackedStats::TIMES_KILLED_PAST) > 0;
}

// By the button of the page that tells of the death.
bool Playtester::BeginsAgain() const {
    return (m_windows || m_run < m_order.runs) && GameManager::HasInstance() && GameManager::Instance()->IsGameOver;
}

void Playtester::CloseRun() {
    constexpr int kPause = 120;
    m_isRunClosed = true;
    if (PlaytestClock::Now() % kPause == 0) m_pad->Tap(InputControlType::Action1);
}

bool Playtester::IsRunOver(const PlaytestSight& sight) {
    if (m_order.seconds > 0 && PlaytestClock::Now() >= m_order.seconds * kFramesPerSecond) End("time is up");
    if (m_hasEnded || m_order.isChaos || m_order.isShow || m_windows || m_order.killedAfter > 0 || BeginsAgain())
        return m_hasEnded;
    const bool hasFinished = sight.hero && sight.floor == m_floor && m_explorer->HasFinished();
    if (m_order.isContinued && !m_order.isPaired && sight.hero && GameManager::Instance()->IsFoyer())
        End("in the hub, since no run was saved");
    else if (PlaytestStroll::IsInPast() && IsStoryTold())
        End("the past is over");
    else if (m_ark.HasOpened() && IsBookOpen())
        End("won, and nobody has a past");
    else if (GameManager::HasInstance() && GameManager::Instance()->IsGameOver)
        End(m_ending.HasAimed() || (sight.hero && sight.hero->healthHaver()->IsAlive()) ? "won"
                                                                                        : "died " + m_watch.LastHit());
    else if (hasFinished && m_order.floors > 0 && m_watch.Floors() - m_floorsBefore >= m_order.floors)
        End("as many floors as asked for");
    else if (hasFinished && !HasNextFloor())
        End("no further floor");
    else if (m_isGuest && !m_order.isHeir && !GameNetPortal::IsViceClient())
        End("the host has left");
    return m_hasEnded;
}

void Playtester::End(const std::string& how) {
    m_watch.CloseFloor();
    m_ledger.Close();
    Log::Message("Playtest: ended: {0}{2}{3}{4}: {1}", m_watch.Summary(), how, m_sideWays ? m_sideWays->Summary() : "",
                 m_second ? m_second->Summary() : "", m_pad->Summary());
    m_hasEnded = true;
}

void Playtester::Fail(const std::string& what, const PlaytestSight& sight) {
    if (m_hasEnded) return;
    m_hasEnded = true;
    Log::Message("Playtest: failed: {0}{3}: {1}, {2}, in frame {4} of seed {5}", m_watch.Summary(), what,
                 PlaytestWatch::Place(sight), m_sideWays ? m_sideWays->Summary() : "", Time::FrameCount(),
                 m_order.seed);
    if (sight.hero) Log::Message("{0}{1}{2}", m_way.Sketch(sight), sight.Describe(), m_explorer->Missed(sight, m_way));
    if (m_second) Log::Message("{0}", m_second->Describe());
    if (m_error.empty()) Log::Error("The playtest failed: {0}", what);
}
