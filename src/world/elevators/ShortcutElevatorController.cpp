/*
 * Runs the hub's elevator from the choice of a destination to the loading of it. WhenStarted lists
 * what may be chosen and hooks up plates and floor if there is something. A plate leads through
 * RequestRotation to the routine RotateRight; stepping on the floor leads through HandleTrigger to
 * TriggerShortcut and LoadShortcut. m_selectedShortcutIndex points into the list, and m_isRotating
 * and m_isDeparting keep a press or a step from starting a second run. Online the host sends
 * events on which the other peer starts the same routines, but the loading stays with the host.
 */
#include "world/elevators/ShortcutElevatorController.h"

#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/MeshRenderer.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "world/elevators/ElevatorController.h"
#include "world/elevators/LevelExit.h"
#include "world/traps/PressurePlate.h"

RECORD(ShortcutDefinition, targetLevelName, requiredFlag, sherpaTextKey, elevatorFloorSpriteName, IsBossRush,
       IsSuperBossRush);
CLASS(ShortcutElevatorController, OrvikBehaviour, definedShortcuts, elevatorFloorSprite, RotateLeftPlate,
      RotateRightPlate, PlayerBlocker, BossRushTriggerZone, RotatorBase, RotatorShells, Elevator, ElevatorFloor);

static GameManager& Game() { return *GameManager::Instance(); }

// --- Where it goes ---

void ShortcutElevatorController::DetermineAvailableShortcuts() {
    availableShortcuts.clear();
    for (const ShortcutDefinition& shortcut : definedShortcuts) {
        // A shortcut whose flag has the default value asks for nothing and counts as unlocked.
        bool isUnlocked =
            shortcut.requiredFlag == TombrelFlags{} || GameStatsManager::Instance()->GetFlag(shortcut.requiredFlag);
        // The boss rush is on offer offline; in multiplayer it also needs IsOpenNetBossRush. Other
        // shortcuts pass here in both modes.
        bool isOffered =
            !shortcut.IsBossRush || !DataCenterComponent::IsMultiplayerMode() || DataCenterComponent::IsOpenNetBossRush;
        if (!shortcut.IsSuperBossRush && isOffered && isUnlocked) availableShortcuts.push_back(shortcut);
    }
    // An empty list gives -1, and Selected() must not be called then.
    m_selectedShortcutIndex = availableShortcuts.empty() ? -1 : 0;
}

// The place to show first, or -1 if the destination last used isn't in the list, perhaps because
// its flag isn't set. RotateRight takes -1 to mean one step on from where it is.
int ShortcutElevatorController::GetCachedAvailableShortcut() const {
    if (DataCenterComponent::IsMultiplayerMode() && DataCenterComponent::IsOpenNetShortcutElevator) return CurrentIndex;
    auto found = std::ranges::find(availableShortcuts, GameManager::Options()->lastUsedShortcutTarget,
                                   &ShortcutDefinition::targetLevelName);
    return found == availableShortcuts.end() ? -1 : static_cast<int>(found - availableShortcuts.begin());
}

void ShortcutElevatorController::UpdateFloorSprite(const ShortcutDefinition& currentDef) {
    const std::string& name = currentDef.elevatorFloorSpriteName;
    elevatorFloorSprite->SetSprite(name.empty() ? "elevator_bottom_001" : name);
}

bool ShortcutElevatorController::NeedsFee() const {
    return (Selected().IsBossRush || Selected().IsSuperBossRush) && !m_bossRushValid;
}

void ShortcutElevatorController::WhenStarted() {
    DetermineAvailableShortcuts();
    // With nothing to choose, no plate, floor or zone is hooked up, so their handlers can use
    // Selected() without checking for an empty list.
    if (availableShortcuts.empty()) return;
    RotateLeftPlate->OnPressurePlateDepressed.Add<&ShortcutElevatorController::HandleLeftPressed>(this);
    RotateRightPlate->OnPressurePlateDepressed.Add<&ShortcutElevatorController::HandleRightPressed>(this);
    auto* floor = ElevatorFloor->GetComponent<SpeculativeRigidbody>();
    if (DataCenterComponent::IsMultiplayerMode()) {
        RotateLeftPlate->ignoreViceClient = RotateRightPlate->ignoreViceClient = true;
        // NetworkInit can be reached in three ways: by the network spawn, by a second player
        // joining, or at once if a session or local co-op already runs. It lets the first of them
        // through.
        ClientBaseNbe::onNetworkSpawned.Add<&ShortcutElevatorController::NetworkInit>(this);
        PlayerSignals::OnSecondJoined.Add<&ShortcutElevatorController::NetworkInit>(this);  // who needs no session
        if (GameNetPortal::IsMultiplayerMode() || GameManager::IsLocalCoop()) NetworkInit();
        floor->OnEnterTrigger.Add<&ShortcutElevatorController::HandleTrigger>(this);
        floor->OnTriggerCollision.Add<&ShortcutElevatorController::HandleTwoInside>(this);
    } else {
        // Offline the car begins with a turn to the destination last used. That turn also switches
        // on ElevatorFloor, without which HandleTrigger lets nobody leave.
        StartRoutine(
            RotateRight("bullet_elevator_turn", "bullet_elevator_bullet_turn", 1, GetCachedAvailableShortcut()));
        floor->OnTriggerCollision.Add<&ShortcutElevatorController::HandleTrigger>(this);
    }
    if (BossRushTriggerZone)
        BossRushTriggerZone->OnEnterTrigger.Add<&ShortcutElevatorController::HandleBossRushZone>(this);
}

void ShortcutElevatorController::WhenDestroyed() {
    ClientBaseNbe::onNetworkSpawned.Remove<&ShortcutElevatorController::NetworkInit>(this);
    StopAllRoutines();
    OrvikBehaviour::WhenDestroyed();
}

void ShortcutElevatorController::NetworkInit() {
    if (std::exchange(networkInited, true)) return;
    Log::Message("[电梯房]联机模式初始化");
    // There is no opening turn here as there is offline, so car and floor are shown directly and
    // the blocker is lifted.
    ElevatorFloor->SetEnabled(true);
    Elevator->GetComponent<MeshRenderer>()->SetEnabled(true);
    PlayerBlocker->SetEnabled(false);
    Elevator->Play("bullet_elevator_arrive");
    // CurrentIndex is static and may have been set by the host's message before this elevator
    // existed.
    NetworkSyncIndex(CurrentIndex);
}

// Both peers may have unlocked different ones; a place beyond this one's list changes nothing.
void ShortcutElevatorController::NetworkSyncIndex(int index) {
    // With three shortcuts, 0 to 2 are taken; 3 and -1 leave selection and sprite as they are.
    if (index < 0 || index >= std::ssize(availableShortcuts)) return;
    m_selectedShortcutIndex = CurrentIndex = index;
    UpdateFloorSprite(Selected());
}

static const WorldEvent<int> s_index("ShortcutElevatorSync", EventPath::FromHost, [](int index) {
    // Kept even if no elevator stands here yet: NetworkInit reads it later.
    ShortcutElevatorController::CurrentIndex = index;
    if (auto* elevator = FindFirst<ShortcutElevatorController>(true)) elevator->NetworkSyncIndex(index);
});
void ShortcutElevatorController::TellIndex(uint64_t clientId) { s_index.TellOnly(clientId, CurrentIndex); }

// --- It turns ---

void ShortcutElevatorController::HandleLeftPressed(PressurePlate*) { RequestRotation(false); }
void ShortcutElevatorController::HandleRightPressed(PressurePlate*) { RequestRotation(true); }

// Presses come in here for both directions. The vice client is turned away, since it turns when
// NetworkRotate tells it to.
void ShortcutElevatorController::RequestRotation(bool isRight) {
    if (GameNetPortal::IsViceClient() || !IsPlatformFree()) return;
    if (m_isRotating) {
        // One press is remembered during a turn, and a later one replaces it: left and then right
        // leaves just right. RotateRight takes it up when it ends.
        m_queuedRotationRight = isRight;
        m_queuedRotationLeft = !isRight;
    } else if (isRight) {
        // The last -1 means no particular destination, so the step of 1 or -1 before it decides.
        StartRoutine(RotateRight("bullet_elevator_turn", "bullet_elevator_bullet_turn", 1, -1));
    } else {
        StartRoutine(RotateRight("bullet_elevator_turn_reverse", "bullet_elevator_bullet_turn_reverse", -1, -1));
    }
}

// Nobody may stand on the platform when it starts to turn. A player blocks it if they are in the
// elevator's room and their lower edge is above the bottom of RotatorBase; those below that line,
// or in another room, don't count.
bool ShortcutElevatorController::IsPlatformFree() const {
    if (Game().IsSelectingCharacter) return true;
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    float edge = RotatorBase->Sprite()->WorldBottomCenter().y;
    return std::ranges::none_of(Game().GetAllPlayersByMode(), [&](const Ref<PlayerController>& player) {
        return player && player->CurrentRoom() == room && player->specRigidbody()->UnitBottom() > edge;
    });
}

// The host turns it for both.
static const WorldEvent<std::string, std::string, int, int> s_rotate("ShortcutElevatorRotateSync", EventPath::FromHost,
                                                                     &ShortcutElevatorController::NetworkRotate);
void ShortcutElevatorController::NetworkRotate(const std::string& rotateAnim, const std::string& rotateAnimShells,
                                               int change, int specificAvailableToUse) {
    // Steps other than 1 and -1 are dropped. RotateRight adds the count just once before its
    // modulo, so a larger step back could give a negative index.
    if (GameNetPortal::IsViceClient() && (change == 1 || change == -1))
        StartRoutine(RotateRight(rotateAnim, rotateAnimShells, change, specificAvailableToUse));
}

// The strings are taken by value because the routine outlives its caller's arguments: they are
// read again after it has been suspended.
Routine ShortcutElevatorController::RotateRight(std::string rotateAnim, std::string rotateAnimShells, int change,
                                                int specificAvailableToUse) {
    // The modulo below would divide by zero with an empty list.
    if (availableShortcuts.empty()) co_return;
    // Told before the first wait, so that the other peer can start its turn while this one is
    // still beginning.
    s_rotate.Tell(rotateAnim, rotateAnimShells, change, specificAvailableToUse);
    // Set before the first wait as well, so that presses from now on are queued instead of
    // starting another turn.
    m_isRotating = true;
    PlayerBlocker->SetEnabled(true);
    co_await PlayCar("bullet_elevator_no_thanks", false);

    auto* car = Elevator->GetComponent<MeshRenderer>();
    // The car stays hidden while the base turns, and the floor sprite is changed before it is
    // shown again.
    car->SetEnabled(false);
    int count = static_cast<int>(availableShortcuts.size());
    bool isSpecific = specificAvailableToUse >= 0 && specificAvailableToUse < count;
    // Adding the count keeps a step back from going below zero. Of three, 0 to the left gives (0 +
    // 3 - 1) % 3 = 2, and 2 to the right gives (2 + 3 + 1) % 3 = 0. A specific index outside the
    // list is treated like -1.
    Select(isSpecific ? specificAvailableToUse : (m_selectedShortcutIndex + count + change) % count);
    RotatorBase->Play(rotateAnim);
    RotatorShells->Play(rotateAnimShells);
    while (RotatorBase->IsPlaying(rotateAnim)) co_await NextFrame();

    UpdateFloorSprite(Selected());
    SetSherpaText(Selected().sherpaTextKey);
    car->SetEnabled(true);
    co_await PlayCar("bullet_elevator_arrive", true);
    PlayerBlocker->SetEnabled(false);
    // Cleared before the queue is looked at; otherwise RequestRotation would just queue the press
    // again, with no turn left to take it up. It also checks the platform anew, so a queued press
    // is lost if somebody has stepped on meanwhile.
    m_isRotating = false;
    if (std::exchange(m_queuedRotationLeft, false))
        RequestRotation(false);
    else if (std::exchange(m_queuedRotationRight, false))
        RequestRotation(true);
}

// Offline the choice is kept by level name, which still fits when newly unlocked shortcuts shift
// the indices. Online the index itself is kept, for TellIndex and NetworkInit.
void ShortcutElevatorController::Select(int index) {
    m_selectedShortcutIndex = index;
    if (DataCenterComponent::IsMultiplayerMode())
        CurrentIndex = index;
    else
        GameManager::Options()->lastUsedShortcutTarget = Selected().targetLevelName;
}

// The floor of the car comes or goes on the way.
Routine ShortcutElevatorController::PlayCar(std::string clip, bool showsFloor) {
    constexpr float kFloorTime = 0.5f;
    Elevator->Play(clip);
    for (float elapsed = 0; Elevator->IsPlaying(clip); co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        if (elapsed > kFloorTime) ElevatorFloor->SetEnabled(showsFloor);
    }
    // Makes sure of the floor's state even if the clip is over within half a second.
    ElevatorFloor->SetEnabled(showsFloor);
}

// --- The guide beside it ---

void ShortcutElevatorController::TellGuides(const std::function<void(TalkDoerLite& guide)>& tell) {
    const PlayerController* player = LeadingPlayer();
    if (!player || (Game().IsFoyer() && Foyer::DoMainMenu()) || Game().IsSelectingCharacter) return;
    // The loop runs over a copy, so the list may change while the guides react.
    for (const Ref<TalkDoerLite>& guide : std::vector(StaticReferenceManager::AllNpcs))
        if (guide && guide->ParentRoom() == player->CurrentRoom()) tell(*guide);
}

void ShortcutElevatorController::SetSherpaText(const std::string& key) const {
    TellGuides([&key](TalkDoerLite& guide) {
        // The text goes into the scripts that have the variable before the event is sent, so a
        // script that reads it on the event finds the new key.
        for (const ScriptrailFsm* script : guide.scriptrailFsms())
            if (auto* text = script ? script->FindVariable<std::string>("CurrentShortcutText") : nullptr) *text = key;
        guide.SendScriptrailEvent("rotatoPotato");
    });
}

static const WorldEvent<> s_noFee("BossrushNoCurrencyTriggerSync", EventPath::FromHost,
                                  [] { GameWindows::ShowNotice("#T_NEW_WINDOW_TIPS_30"); });

// Announces the boss rush to whoever nears it and warns if the fee can't be met. Nothing is paid
// here; once SetBossRushPaymentValid has been called, the zone stays silent. Online the host alone
// reacts, and not to the vice client's player.
void ShortcutElevatorController::HandleBossRushZone(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    constexpr float kFee = 3;
    const auto* player = body->GetComponent<PlayerController>();
    bool isOnline = DataCenterComponent::IsMultiplayerMode();
    if (!player || (isOnline && (player->IsViceClient() || GameNetPortal::IsViceClient()))) return;
    if (!Selected().IsBossRush || m_bossRushValid) return;
    TellGuides([](TalkDoerLite& guide) { guide.SendScriptrailEvent("announceBossRush"); });
    // Exactly 3 is enough; 2 brings the notice.
    bool isPoor = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY) < kFee;
    if (isPoor) s_noFee.Tell();
}

// --- It leaves ---

void ShortcutElevatorController::HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source,
                                               CollisionData*) {
    const auto* player = body->GetComponent<PlayerController>();
    // The floor is off while the car is away, so nobody leaves on a missing car. An unpaid boss
    // rush holds the car too, and m_isDeparting keeps a second step from starting a second
    // departure.
    if (!player || m_isDeparting || !ElevatorFloor->IsEnabled() || NeedsFee()) return;
    if (IsEverybodyInside(*player, *source)) StartRoutine(TriggerShortcut());
}

// Two on one device have both come in before one of them stands still.
void ShortcutElevatorController::HandleTwoInside(SpeculativeRigidbody* body, SpeculativeRigidbody* source,
                                                 CollisionData* collision) {
    if (GameManager::IsLocalCoop()) HandleTrigger(body, source, collision);
}

// Online they stand together, and the host decides.
bool ShortcutElevatorController::IsEverybodyInside(const PlayerController& player,
                                                   const SpeculativeRigidbody& floor) const {
    constexpr float kTogether = 2.3f;
    // Local co-op comes first because WhenStarted takes it through the multiplayer setup too, yet
    // it has no session to ask about.
    if (GameManager::IsLocalCoop()) return ElevatorController::HoldsAll(floor, Game().AllPlayers());
    if (!DataCenterComponent::IsMultiplayerMode()) return true;
    // A host whose room doesn't hold two people may leave alone.
    if (RelayService::Instnace()->GetCurrentRoomPlayerCount() != 2) return true;
    const GameNetPortal* portal = GameNetPortal::Instance();
    const auto* players = portal && portal->NetProcessMgr ? portal->NetProcessMgr->GetAllPlayers() : nullptr;
    // The room counts two, but both players aren't here yet, so the car waits.
    if (!players || players->size() != 2) {
        if (player.IsPrimaryPlayer()) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_13");
        return false;
    }
    auto center = [players](int i) { return (*players)[i]->specRigidbody()->UnitCenter(); };
    // Centres 2 units apart are close enough; 2.3 are not and bring the notice. When they are
    // close, the vice client still gets false: its departure starts with the host's event.
    if (Vector2::Distance(center(0), center(1)) < kTogether) return GameNetPortal::IsHostClient();
    GameWindows::ShowNotice("#T_NEW_FLY_TIPS_18");
    return false;
}

void ShortcutElevatorController::NetworkTriggerShortcut() {
    if (GameNetPortal::IsViceClient()) StartRoutine(TriggerShortcut());
}

static const WorldEvent<> s_trigger("ShortcutElevatorTriggerSync", EventPath::FromHost,
                                    &ShortcutElevatorController::NetworkTriggerShortcut);

// Stops the players, sends the car off, readies them for the change of scene and fades out. Both
// peers run it, but the vice client ends with the fade.
Routine ShortcutElevatorController::TriggerShortcut() {
    constexpr float kPrepareTime = 0.5f;
    const std::string depart = "bullet_elevator_depart";
    m_isDeparting = true;
    CommonUtil::CloseUIs();
    m_departure.Open(this, OverlayPlace::Game, {.presses = false});
    s_trigger.Tell();
    std::vector<Ref<PlayerController>> players = Game().GetAllPlayersByMode();
    // The dead and the empty places are left out of the stopping. The preparation further down
    // asks for the players afresh and includes the dead.
    std::erase_if(players,
                  [](const Ref<PlayerController>& player) { return !player || player->healthHaver()->IsDead(); });
    LevelExit::StopPlayers(players);
    RotatorShells->Sprite()->SetSprite("elevator_chamber_bullet_empty_idle_001");
    Elevator->Play(depart);
    bool isPrepared = false;
    for (float elapsed = 0; Elevator->IsPlaying(depart); co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        // Lets the rest of the loop run once, in the first frame past half a second. The time must
        // be tested first: the exchange sets the flag, and in the other order the first frame
        // would use it up.
        if (elapsed <= kPrepareTime || std::exchange(isPrepared, true)) continue;
        ElevatorFloor->SetEnabled(false);
        if (Foyer::Instance()) Foyer::Instance()->OnDepartedFoyer();
        for (PlayerController* player : Game().GetAllPlayersByMode())
            if (player) player->PrepareForSceneTransition();
    }
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(0.5f);
    if (!GameNetPortal::IsViceClient()) LoadShortcut();
}

void ShortcutElevatorController::LoadShortcut() {
    // As long as the fade that TriggerShortcut has just begun, so the picture can be dark when
    // loading starts.
    constexpr float kDelay = 0.5f;
    const ShortcutDefinition& shortcut = Selected();
    if (shortcut.IsBossRush || shortcut.IsSuperBossRush) {
        Game().SetCurrentGameMode(shortcut.IsSuperBossRush ? GameManager::GameMode::SUPERBOSSRUSH
                                                           : GameManager::GameMode::BOSSRUSH);
        Game().SetNextLevelIndex(1);
        Game().DelayedLoadBossrushFloor(kDelay);
        return;
    }
    // The flag that unlocks a shortcut also tells its floor number: three of them give 2, 3 and 4,
    // and other flags, or none, give 1.
    auto floorOf = [](TombrelFlags flag) {
        switch (flag) {
            case TombrelFlags::SHERPA_UNLOCK2_COMPLETE: return 2;
            case TombrelFlags::SHERPA_UNLOCK3_COMPLETE: return 3;
            case TombrelFlags::SHERPA_UNLOCK4_COMPLETE: return 4;
            default: return 1;
        }
    };
    // A boss rush has returned above, so it isn't counted as an attempt here.
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::NUMBER_ATTEMPTS, 1);
    // Mode, floor and the first-floor mark are set before the load is requested, so they are in
    // place when the delay runs out.
    Game().SetCurrentGameMode(GameManager::GameMode::SHORTCUT);
    Game().LastShortcutFloorLoaded = floorOf(shortcut.requiredFlag);
    Game().IsLoadingFirstShortcutFloor = true;
    Game().DelayedLoadCustomLevel(kDelay, shortcut.targetLevelName);
}
