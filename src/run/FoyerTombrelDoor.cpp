/*
 * Turns a touch of the door's trigger into a departure. HandleTouch sorts touches by the kind of
 * door and by whether the game is online; once the conditions hold, HandleLoading holds the
 * player, moves him through, fades the picture and asks for the next level. Online, whoever is
 * there first is kept in m_waiting, and EachFrame tries again for him until the partner comes or
 * he walks off. The touch handlers set m_triggered before they start the loading and never clear
 * it, so they let a door depart once.
 */
#include "run/FoyerTombrelDoor.h"

#include "actors/AIAnimator.h"
#include "core/CollisionLayer.h"
#include "core/GameWindows.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/scene/Scene.h"
#include "guikit/qvScrollPanel.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/RelayService.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"

CLASS(FoyerTombrelDoor, OrvikBehaviour, LoadsCustomLevel, LevelNameToLoad, LoadsCharacterSelect,
      ReturnToFoyerFromTutorial, southernDoor);

static GameManager& Game() { return *GameManager::Instance(); }

// --- Somebody touches it ---

void FoyerTombrelDoor::WhenStarted() {
    specRigidbody()->OnEnterTrigger.Add<&FoyerTombrelDoor::HandleEnter>(this);
    specRigidbody()->OnTriggerCollision.Add<&FoyerTombrelDoor::HandleStay>(this);
}

void FoyerTombrelDoor::HandleEnter(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    HandleTouch(body, true);
}

void FoyerTombrelDoor::HandleStay(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    HandleTouch(body, false);
}

void FoyerTombrelDoor::HandleTouch(SpeculativeRigidbody* body, bool isEnter) {
    const bool isOnline = GameNetPortal::IsMultiplayerMode();
    // A door to a named level does nothing in local coop; online, only the one to the tutorial
    // stays shut.
    if (LoadsCustomLevel && (GameManager::IsLocalCoop() || (isOnline && LevelNameToLoad == "tt_tutorial"))) return;
    auto* player = body->GetComponent<PlayerController>();
    if (ReturnToFoyerFromTutorial) {
        if (m_triggered || !player || player != Game().PrimaryPlayer()) return;
        m_triggered = true;
        StartRoutine(HandleLoading(player));
        return;
    }
    if (DataCenterComponent::IsWeekChallenge()) return;
    if (!isOnline)
        HandleTouchAlone(player);
    else if (!southernDoor)
        HandleTouchOnline(player, isEnter);
}

// Whoever says no is asked again once he has stepped off the stairs.
void FoyerTombrelDoor::AskToLeave(PlayerController* player) {
    const bool wasAsked = std::ranges::find(m_asked, Ref(player)) != m_asked.end();
    // While another window is open he isn't noted as asked, so a later touch can still bring the
    // question.
    if (wasAsked || GameWindows::IsOpen(UIWindowId::CommonConfirm)) return;  // one question at a time
    m_asked.emplace_back(player);
    if (!GameWindows::AreThere()) return GameManager::LeaveToModeSelect(true, true, false);
    static constexpr const char* kReason = "asked to leave";
    player->SetInputOverride(kReason);
    GameWindows::AskToLeaveHall([player = Ref(player)] {
        if (player) player->ClearInputOverride(kReason);
    });
}

void FoyerTombrelDoor::HandleTouchAlone(PlayerController* player) {
    if (!player) return;
    if (southernDoor) return AskToLeave(player);
    // The primary player has to go first. A second player who arrives earlier sets nothing off,
    // but his touches go on coming through HandleStay, and the first one after m_triggered is set
    // walks him in.
    if (!m_triggered && player == Game().PrimaryPlayer()) {
        m_triggered = true;
        StartRoutine(HandleLoading(player));
    } else if (GameManager::IsLocalCoop() && player == Game().SecondaryPlayer() && m_triggered && !m_coopTriggered) {
        m_coopTriggered = true;
        StartRoutine(HandleCoopAnimation(player));
    }
}

void FoyerTombrelDoor::HandleTouchOnline(PlayerController* player, bool isEnter) {
    if (m_triggered) return;
    const NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr;
    // Either count is enough, so a partner who is in the room but not yet among the net's players
    // is waited for as well. Whoever is alone passes at once.
    const bool areTwo =
        (net && net->GetAllPlayerCount() == 2) || RelayService::Instnace()->GetCurrentRoomPlayerCount() == 2;
    if (areTwo && !AreBothHere(player, isEnter)) {
        m_waiting = player;
        return;
    }
    m_triggered = true;
    StartRoutine(LoadWithPrimaryPlayer());
}

// Now and then, so that whoever stands there alone knows why, and the other one where he is awaited.
bool FoyerTombrelDoor::IsTimeToTellAgain(float pause) {
    // Both callers share this counter: one asks while the own player is away from the door, the
    // other while he stands at it. With a pause of 6 and frames of half a second, the twelfth call
    // returns true and the count starts over.
    m_secondsWaited += Time::DeltaTime();
    if (m_secondsWaited < pause) return false;
    m_secondsWaited = 0;
    return true;
}

bool FoyerTombrelDoor::IsReachedBy(const PlayerController& player) const {
    const SpeculativeRigidbody &area = *specRigidbody(), &body = *player.specRigidbody();
    return OrvikMathCollege::DistBetweenRectangles(area.UnitBottomLeft(), area.UnitDimensions(), body.UnitBottomLeft(),
                                                   body.UnitDimensions()) == 0;
}

// Whoever is elsewhere learns that he is awaited: the partner's copy touches nothing.
void FoyerTombrelDoor::WatchForPartner() {
    if (LoadsCustomLevel || southernDoor || ReturnToFoyerFromTutorial || DataCenterComponent::IsWeekChallenge() ||
        !GameNetPortal::IsMultiplayerMode())
        return;
    const PlayerController *partner = Game().SecondaryPlayer(), *own = OwnPlayer();
    constexpr float kPause = 15;
    const bool isThere = partner && IsReachedBy(*partner);
    const bool isAwaited = isThere && own && !IsReachedBy(*own);
    // When the partner has just arrived, the first test is true and the notice comes at once,
    // without the counter. After that it has to wait until 15 seconds have been counted.
    if (isAwaited && (!m_isPartnerHere || IsTimeToTellAgain(kPause))) GameWindows::ShowNotice("#T_WAITS_AT_GATE");
    m_isPartnerHere = isThere;
}

// Who waits for his partner may stand still, and so touches nothing anew.
void FoyerTombrelDoor::EachFrame() {
    std::erase_if(m_asked, [this](const PlayerController* player) {
        return !player ||
               !specRigidbody()->ContainsPoint(player->specRigidbody()->UnitBottomCenter(), CollisionMask::All, true);
    });
    constexpr float kPause = 6;
    // Runs before the retry below, as AreBothHere reads m_isPartnerHere on a vice client.
    WatchForPartner();
    if (!m_waiting) return;
    if (IsReachedBy(*m_waiting))
        HandleTouchOnline(m_waiting, m_waiting == OwnPlayer() && IsTimeToTellAgain(kPause));
    else
        m_waiting = nullptr;
}

bool FoyerTombrelDoor::AreBothHere(PlayerController* player, bool isEnter) const {
    constexpr float kTogether = 2.3f;
    auto tell = [isEnter](const char* key) {
        if (isEnter) GameWindows::ShowNotice(key);
        return false;
    };
    // The host needs two in the room, two players in the net, and their centres less than 2.3
    // apart: (4, 1) and (6, 2) are about 2.24 apart and pass, (4, 1) and (6.5, 1) are 2.5 apart
    // and don't. A vice client never gets true here. As tell returns false, it gives the notice
    // and the refusal in one.
    if (!GameNetPortal::IsViceClient()) {
        if (RelayService::Instnace()->GetCurrentRoomPlayerCount() != 2) return false;
        const auto* players = GameNetPortal::Instance()->NetProcessMgr->GetAllPlayers();
        if (!players || players->size() != 2) return player && player == OwnPlayer() && tell("#T_NEW_FLY_TIPS_13");
        const Vector2 first = (*players)[0]->specRigidbody()->UnitCenter();
        if (Vector2::Distance(first, (*players)[1]->specRigidbody()->UnitCenter()) < kTogether) return true;
    } else if (m_isPartnerHere) {
        return false;  // the host leads on
    }
    return tell("#T_NEW_FLY_TIPS_18");
}

Routine FoyerTombrelDoor::LoadWithPrimaryPlayer() {
    // The primary player is led through, whoever touched the door. The loading isn't awaited and
    // goes on after this routine has ended.
    StartRoutine(HandleLoading(Game().PrimaryPlayer()));
    co_await NextFrame();
}

// --- The way through ---

void FoyerTombrelDoor::Hold(PlayerController& player) {
    player.specRigidbody()->Velocity = {};
    HoldUntilNextFloor(player);
    player.ToggleShadowVisiblity(false);
}

// Until the picture is dark; players come down again by themselves.
static Routine StandBeforeGate(Ref<PlayerController> player) {
    // The walk takes 0.6 seconds and the fade 0.5, so 1.2 keeps the height a little longer than
    // the 1.1 that pass until the picture is black.
    constexpr float kHeight = 5, kDuration = 1.2f;
    co_await During(kDuration, [&] {
        if (player) player->sprite()->HeightOffGround = kHeight;
        return player != nullptr;
    });
}

Routine FoyerTombrelDoor::WalkIn(Ref<PlayerController> player) {
    constexpr float kDuration = 0.6f;
    player->QueueSpecificAnimation("doorway");
    StartRoutine(StandBeforeGate(player));
    const Ref<SpeculativeRigidbody> body = player->specRigidbody();
    body->CollideWithTileMap = body->CollideWithOthers = false;
    // To the far end: up into a gate, or down the stairs.
    const SpeculativeRigidbody& area = *specRigidbody();
    const Vector2 feet = body->UnitBottomCenter();
    // Feet below the middle go to the top edge, others to the bottom. With an area from y 10 to
    // 12, centred on x 5, and feet at (4.5, 10), the way is (0.5, 2), covered in 0.6 seconds at
    // about (0.83, 3.33) per second.
    const Vector2 way = (feet.y < area.UnitCenter().y ? area.UnitTopCenter() : area.UnitBottomCenter()) - feet;
    co_await During(kDuration, [&] {
        if (body) body->Velocity = way / kDuration;
        return body != nullptr;
    });
    if (!body) co_return;
    body->Velocity = {};
    body->CollideWithTileMap = body->CollideWithOthers = true;
}

Routine FoyerTombrelDoor::HandleCoopAnimation(Ref<PlayerController> player) {
    Hold(*player);
    if (southernDoor)
        player->spriteAnimator()->Stop();
    else
        co_await WalkIn(player);
}

Routine FoyerTombrelDoor::HandleLoading(Ref<PlayerController> player) {
    constexpr float kFadeTime = 0.5f;
    GameManager::ToggleUICamera(false);
    OnDeparting();
    m_departure.Open(this, OverlayPlace::Game, {.presses = false});
    Game().SetCurrentGameMode(GameManager::GameMode::NORMAL);
    Hold(*player);
    // Hold has to come before this, as it would clear the speed that is set here. On the way back
    // nobody waits for the walk, so the fade begins while he is still moving.
    if (ReturnToFoyerFromTutorial)
        player->specRigidbody()->Velocity = Vector2::Down() * player->stats->MovementSpeed();
    else if (southernDoor)
        player->spriteAnimator()->Stop();
    else
        co_await WalkIn(player);

    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(kFadeTime);
    // The load is asked for with a delay of 0.75 seconds and the fade takes 0.5, so guns and
    // shaders change back behind a black picture, with about 0.25 seconds to spare.
    LoadLevel();
    co_await Seconds(kFadeTime);
    // The way back from the tutorial ends here: OnDeparting was raised, but neither
    // OnDepartedFoyer nor OnDeparted follows.
    if (ReturnToFoyerFromTutorial) co_return;
    Foyer::Instance()->OnDepartedFoyer();
    OnDeparted();
}

void FoyerTombrelDoor::LoadLevel() const {
    constexpr float kDelay = 0.75f;
    // The first case that holds wins. In a week challenge the door's own settings don't count, and
    // LevelNameToLoad is read only if neither flag before it is set.
    if (DataCenterComponent::IsWeekChallenge()) {
        Game().DelayLoadWeekChallengeNextLevel(kDelay);
    } else if (ReturnToFoyerFromTutorial) {
        // Both are static and so reach the next hall, which then starts with neither intro nor
        // main menu.
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        Game().DelayedReturnToFoyer(kDelay);
    } else if (LoadsCharacterSelect) {
        GameManager::RequestDisconnectIfDoublePlayer();
        Game().DelayedLoadMainMenu(kDelay);
    } else if (LoadsCustomLevel) {
        Game().DelayedLoadCustomLevel(kDelay, LevelNameToLoad);
    } else {
        Game().DelayedLoadNextLevel(kDelay);
    }
}

// --- The guards ---

void FoyerTombrelDoor::StartGameAni() {
    const DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    if (!dataCenter || dataCenter->NetGameMode() != NetGameModeEnum::DoubleStory) return;
    for (TalkDoerLite* guard : FindAll<TalkDoerLite>(true)) {
        if (guard->npcFlag == TalkDoerLite::NPC_FLAG::FoyerDoorNpcRight_DoubleStory)
            guard->aiAnimator()->PlayUntilFinished("guard_right_return");
        if (guard->npcFlag == TalkDoerLite::NPC_FLAG::FoyerDoorNpcLeft_DoubleStory)
            guard->aiAnimator()->PlayUntilFinished("guard_left_return");
    }
}
