/*
 * Carries the players from this floor to whatever follows it. Each frame the distance of the
 * closest player decides whether the car drops; the triggers on its floor then report who enters,
 * stays or leaves, and these reports drive the questions, calls and waits before a departure. A
 * departure itself only closes the doors, and the loading starts in WhenDoorsAreClosed.
 * m_isArrived ties the steps together: Ready from the drop on, Complete once the car is told to
 * leave. Online the host loads the next level, while the vice client only summons its partner and
 * follows.
 */
#include "world/elevators/ElevatorDepartureController.h"

#include "core/GameWindows.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Book.h"
#include "core/shown/FloorMap.h"
#include "core/shown/HeroNotice.h"
#include "core/shown/WorldLabels.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/NetUtil.h"
#include "net/PlayerEvent.h"
#include "net/PlayerStateNbe.h"
#include "net/WorldEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "world/elevators/LevelExit.h"

CLASS(ElevatorDepartureController, ElevatorController, ceilingAnimator, facewallAnimator, ReturnToFoyerWithNewInstance,
      UsesOverrideTargetFloor, OverrideTargetFloor);

static GameManager& Game() { return *GameManager::Instance(); }

void ElevatorDepartureController::ConfigureOnPlacement(RoomHandler* room) {
    ElevatorController::ConfigureOnPlacement(room);
    // Six rows of shaft and the two of wall above it.
    ForShaftCells(8, [](CellData& cell) { cell.isOccupied = true; });
    PlaceCryoButton(room);
}

// Expects at least two prior and four post sprites and a set elevatorFloor, as it uses them
// without a check.
void ElevatorDepartureController::WhenStarted() {
    UseCutoutShader(priorSprites[1]);
    UseCutoutShader(postSprites[2]);
    constexpr float kPixel = 0.0625f;
    postSprites[1]->HeightOffGround -= kPixel;
    postSprites[3]->HeightOffGround -= kPixel;
    postSprites[1]->UpdateZDepth();

    // The trigger grows downwards only: the offset falls by as much as the height rises, so the
    // top edge stays. With offset 0 and height 32 it spanned 0 to 32; now it has offset -8 and
    // height 40 and spans -8 to 32.
    if (auto* floor = elevatorFloor->GetComponent<SpeculativeRigidbody>()) {
        constexpr int kFurtherDown = 8;
        floor->PrimaryPixelCollider()->ManualOffsetY -= kFurtherDown;
        floor->PrimaryPixelCollider()->ManualHeight += kFurtherDown;
        floor->ForceRegenerate();
        floor->Reinitialize();
        // Boarding is noticed through these handlers alone. The staying one matters as much as the
        // entering one, because the waits further down count time from contact to contact.
        floor->OnEnterTrigger.Add<&ElevatorDepartureController::HandleEntered>(this);
        floor->OnTriggerCollision.Add<&ElevatorDepartureController::HandleStaying>(this);
        floor->OnExitTrigger.Add<&ElevatorDepartureController::HandleLeft>(this);
    }
    // Starts full, so the first contact can ask at once instead of after three seconds.
    timer = kQuestionInterval;
    ShowBeforeLanding(true);
}

// --- It arrives ---

void ElevatorDepartureController::EachFrame() {
    constexpr float kNear = 8;
    Vector2 spawn = XY(spawnTransform->Position());
    const PlayerController* player = Game().GetActivePlayerClosestToPoint(spawn, true);
    // Strictly nearer than eight units: at 7.9 the car drops, at 8 it does not yet.
    if (player && !m_isArrived && Vector2::Distance(spawn, player->CenterPosition()) < kNear) DoArrival();
    m_cryoOption.Show(bool(m_isCryoArrived), bool(m_isArrived));
}

void ElevatorDepartureController::DoArrival() {
    constexpr float kDropTime = 0.1f;
    // Set before the drop starts, not after it; otherwise the next frame would start a second one.
    m_isArrived = Tribool::Ready();
    // Also when everybody is fetched away meanwhile and the room sleeps.
    Routines::Start(Game().Dungeon(), this, Drop(kDropTime));
}

// Adds the ceiling and the front wall to the props of the base class. Both are optional, so a null
// one is left out and callers get no null from here.
std::vector<spkSpriteAnimator*> ElevatorDepartureController::ShaftProps() const {
    std::vector<spkSpriteAnimator*> props = ElevatorController::ShaftProps();
    for (spkSpriteAnimator* prop : {ceilingAnimator.Get(), facewallAnimator.Get()})
        if (prop) props.push_back(prop);
    return props;
}

void ElevatorDepartureController::WhenCarMoves() {
    if (facewallAnimator) facewallAnimator->Sprite()->UpdateZDepth();
}

float ElevatorDepartureController::GetDistanceToPlayer(const SpeculativeRigidbody* playerRigidbody) const {
    Vector2 min = Vector2Extensions::max, max = Vector2Extensions::min;
    if (const SpeculativeRigidbody* body = specRigidbody()) {
        PixelBox box = body->Box();
        min = PixelCollider::FromCollisionVector(box.min);
        // The box names its last pixel, not the edge behind it, hence the one added. Pixels 0 to
        // 15 thus count as 16, a full unit, and not as 15 sixteenths.
        max = PixelCollider::FromCollisionVector(box.max + IntVector2::One());
    }
    return OrvikMathCollege::DistBetweenRectangles(min, max - min, playerRigidbody->UnitBottomLeft(),
                                                   playerRigidbody->UnitDimensions());
}

// --- Players step into it ---

void ElevatorDepartureController::HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    OnElevatorTriggerEnter(Contact::Entered, body);
}
void ElevatorDepartureController::HandleStaying(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    OnElevatorTriggerEnter(Contact::Staying, body);
}
void ElevatorDepartureController::HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
    // Only the local player's own step outside takes back the answer, so the host is asked again
    // on return. The summons and the label below end whichever body leaves.
    if (body && body->GetComponent<PlayerController>() == OwnPlayer()) m_goesOnWithWeek = false;
    NetUtil::StopSummon();
    StopCalling();
}

// Takes both entering and staying contacts, and ignores bodies that are not players. In a week
// challenge the host's answer comes first; from then on contacts go straight to TryDeparture. The
// cryo car has no such question and no call for the partner.
void ElevatorDepartureController::OnElevatorTriggerEnter(Contact contact, SpeculativeRigidbody* body) {
    auto* player = body ? body->GetComponent<PlayerController>() : nullptr;
    if (!player) return;
    if (m_isArrived) {
        if (DataCenterComponent::IsWeekChallenge() && !m_goesOnWithWeek)
            AskHostInWeekChallenge(contact, player);
        else
            TryDeparture(contact, player);
    } else if (IsCryoCarThere() && IsEverybodyInside()) {
        if (!WaitsForLostThings()) DoCryoDeparture();
    }
}

void ElevatorDepartureController::AskHostInWeekChallenge(Contact contact, PlayerController* player) {
    if (GameNetPortal::IsViceClient() || player != OwnPlayer()) return;
    // Advances only on contacts of the host's own player, since the line above turns the others
    // away; two players standing here don't make it run twice as fast.
    timer += Time::DeltaTime();
    if (!GameWindows::AreThere() || GameWindows::IsOpen(UIWindowId::CommonConfirm) || timer < kQuestionInterval) return;
    timer = 0;
    // The question may stay open longer than the elevator exists, so the answers check this
    // reference before they touch a member.
    Ref self = this;
    auto answer = [self](const std::function<void()>& act) {
        return [self, act] {
            if (!self) return;
            // Contacts may have gone on counting while the question was open. Starting from 0 here
            // gives three full seconds after the answer before the next question.
            self->timer = 0;
            act();
        };
    };
    using GameWindows::TextOf;
    GameWindows::Ask({.title = TextOf("#T_TIPS"),
                      .content = TextOf("#T_COMPLETE_LEVEL_TIPS"),
                      .confirm = answer([self, contact, rider = Ref(player)] {
                          // Set before the attempt, because lost things may hold the departure
                          // back; later contacts then try again without another question.
                          self->m_goesOnWithWeek = true;
                          self->TryDeparture(contact, rider);
                      }),
                      .cancel = answer([self] { self->DoRenturnMainMenu(); }),
                      .confirmText = TextOf("#T_CONTINUE_NEXT_LEVEL"),
                      .cancelText = TextOf("#T_BACK_LOBBY")});
}

// Online an empty or absent player list counts as not complete. Alone it is true without a look at
// the floor, as the contact that led here was made by the only player.
bool ElevatorDepartureController::IsEverybodyInside() const {
    const SpeculativeRigidbody& floor = *elevatorFloor->GetComponent<SpeculativeRigidbody>();
    if (GameNetPortal::IsMultiplayerMode()) {
        const auto* players = GameNetPortal::Instance()->NetProcessMgr->GetAllPlayers();
        return players && !players->empty() && HoldsAll(floor, *players);
    }
    return !GameManager::IsLocalCoop() || HoldsAll(floor, Game().AllPlayers());
}

void ElevatorDepartureController::TryDeparture(Contact contact, PlayerController* player) {
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    if (isOnline) {
        // Comes before the return for the vice client, so that either peer can call the other one.
        SummonPartner(contact, player);
        if (GameNetPortal::IsViceClient()) return;  // the host takes everybody along
    }
    const auto* players = isOnline ? GameNetPortal::Instance()->NetProcessMgr->GetAllPlayers() : nullptr;
    // In an online week challenge the host's yes is enough: nobody is checked for standing on the
    // floor, as long as there is a player list with somebody in it.
    bool isDecided = isOnline && DataCenterComponent::IsWeekChallenge() && players && !players->empty();
    if (isDecided || IsEverybodyInside()) {
        if (!WaitsForLostThings()) DoDeparture();
        return;
    }
    constexpr float kPatience = 1;
    const PlayerController* partner = GameManager::IsLocalCoop() ? Game().GetOtherPlayer(player) : nullptr;
    if (!partner) return;
    // Entering starts the count anew, staying adds the frame's time. After more than a second the
    // missing partner is called.
    netPlayerTimer = contact == Contact::Entered ? 0 : netPlayerTimer + Time::DeltaTime();
    if (netPlayerTimer > kPatience) CallFor(*partner);
}

static void TellOfLostThings() {
    constexpr float kStay = 3;
    GameWindows::Tell({.text = GameWindows::TextOf("#T_THINGS_LIE_BEHIND"), .stayTime = kStay});
}
static const WorldEvent<> s_lostThings("LostThings", EventPath::ToOthers, &TellOfLostThings);

// Both are told once, in time to turn back.
bool ElevatorDepartureController::WaitsForLostThings() {
    // There is no timer behind this: it answers for the moment, and the next floor contact has to
    // ask again. The first call that finds things lying sets the time, and later ones don't look
    // at the floor again, so picking things up doesn't shorten the wait. Found at 40 seconds, they
    // hold the car until the first contact from 43 on. With nothing lying about it returns false
    // at once.
    constexpr float kTimeToTurnBack = 3;
    if (!m_leavesAt && LostThings::LieOnFloor()) {
        m_leavesAt = Time::TimeSinceLevelLoad() + kTimeToTurnBack;
        TellOfLostThings();
        // This event goes to the others only, hence the direct call before it for the local
        // screen.
        s_lostThings.Tell();
    }
    return m_leavesAt && Time::TimeSinceLevelLoad() < *m_leavesAt;
}

// Above its door.
void ElevatorDepartureController::CallFor(const PlayerController& partner) {
    constexpr Vector3 kOverDoor(-2.75f, 3.5f);
    WorldLabels* labels = WorldLabels::Instance();
    // Each staying contact past the first second comes here, so a label that already hangs is left
    // alone.
    if (labels && !labels->TransformHasDefaultLabel(spawnTransform))
        labels->RegisterDefaultLabel(spawnTransform, kOverDoor, HeroNotice::Text("#T_WAITING_FOR", partner));
}
void ElevatorDepartureController::StopCalling() {
    if (WorldLabels* labels = WorldLabels::Instance()) labels->DeregisterDefaultLabel(spawnTransform);
}

// Whoever waits here for a second calls the other player, once.
void ElevatorDepartureController::SummonPartner(Contact contact, PlayerController* player) {
    constexpr float kPatience = 1, kAtElevator = 1;
    const PlayerController* local = OwnPlayer();
    // Without this, contacts of both players would drive the one timer.
    if (GameNetPortal::IsHostClient() ? player != local : player == Game().SecondaryPlayer()) return;
    const PlayerController* partner = Game().GetOtherPlayer(local);
    // A partner less than a unit from the elevator's box is as good as here and needs no call.
    if (!partner || GetDistanceToPlayer(partner->specRigidbody()) < kAtElevator) return;
    // Stepping in anew clears the flag as well, so leaving and coming back permits another call.
    if (contact == Contact::Entered) {
        netPlayerTimer = 0;
        netPlayerTimerIsSendTag = false;
        return;
    }
    netPlayerTimer += Time::DeltaTime();
    if (netPlayerTimer < kPatience || netPlayerTimerIsSendTag || !local) return;
    // Keeps the result and not simply true: if the summons returns false, the next contact tries
    // again.
    netPlayerTimerIsSendTag = NetUtil::Summon("#T_NEW_FLY_TIPS_19", local->transform()->Position());
}

// --- It leaves ---

void ElevatorDepartureController::DoDeparture() {
    // Has to be reset, as the car may have left empty before, for the cryo elevator, and come back
    // since.
    m_depatureIsPlayerless = false;
    m_isArrived = Tribool::Complete();
    StopCalling();
    if (FloorMap* map = FloorMap::Instance()) map->PreventAllTeleports = true;
    LevelExit::StopPlayers(Game().AllPlayers());
    CloseDoors();
}

// The players stay on this floor, so unlike DoDeparture it neither stops them nor blocks the
// teleports. The flag tells WhenDoorsAreClosed to load nothing.
void ElevatorDepartureController::DoPlayerlessDeparture() {
    m_depatureIsPlayerless = true;
    m_isArrived = Tribool::Complete();
    CloseDoors();
}

void ElevatorDepartureController::WhenDoorsAreClosed() {
    Shake(departureShake, kDepartureShakeDelay);
    if (!m_depatureIsPlayerless) {
        for (PlayerController* player : Game().GetAllPlayersByMode())
            if (player) player->PrepareForSceneTransition();
        // As long as the delay in LoadToNextLevel, so the picture is black when the level changes.
        LevelExit::FadeOut(0.5f);
        Log::Message("电梯传送");
        LoadToNextLevel();
    }
    // Follows the loading calls without harm, since those are delayed by half a second; an empty
    // car needs it too.
    SendCarAway();
}

// The first case that fits wins: the foyer goes before the week challenge, that before the boss
// rush, and the override counts only in what is left.
void ElevatorDepartureController::LoadToNextLevel() {
    constexpr float kDelay = 0.5f;
    if (GameNetPortal::IsViceClient()) return;  // the host's level reaches it through the network
    if (ReturnToFoyerWithNewInstance) {
        Game().DelayedReturnToFoyer(kDelay);
    } else if (DataCenterComponent::IsWeekChallenge()) {
        Audio::Post("Stop_MUS_All", gameObject());
        Game().DelayLoadWeekChallengeNextLevel(kDelay);
    } else if (CommonUtil::IsBossRushMode(Game().CurrentGameMode())) {
        Game().DelayedLoadBossrushFloor(kDelay);
    } else {
        const RunFloor& target = RunFloor::Of(OverrideTargetFloor);
        // A target without a depth above 0 is passed over, and the ordinary next level loads.
        if (UsesOverrideTargetFloor && target.Depth() > 0)
            Game().DelayedLoadCustomLevel(kDelay, target.dungeonSceneName);
        else
            Game().DelayedLoadNextLevel(kDelay);
        Audio::Post("Stop_MUS_All", gameObject());
    }
}

// --- Back to the hall ---

static const PlayerEvent<bool> s_return(
    {3977858907, 3429447269},
    [](bool isStart) {
        // False only clears the flag; the elevator is looked up for a start alone.
        PlayerStateNbe::isStartReturn = isStart;
        auto* elevator = isStart ? FindFirst<ElevatorDepartureController>(true) : nullptr;
        if (elevator) elevator->NetReturnMain();
    },
    EventPath::ToAll);

void ElevatorDepartureController::DoRenturnMainMenu() {
    if (Book::IsMoving()) return;
    if (GameNetPortal::IsMultiplayerMode()) {
        if (PlayerStateNbe::isStartReturn) return;
        // Set before the event goes out, so a second choice made meanwhile ends at the check
        // above.
        PlayerStateNbe::isStartReturn = true;
        s_return.Tell(true);
    }
    RememberCharacterForHall();
    // Runs on the game manager and touches no member, so it doesn't depend on this elevator
    // lasting.
    Routines::Start(&Game(), ReturnToHall());
}

// Only prepares the data; the routine that loads the hall is started by DoRenturnMainMenu.
void ElevatorDepartureController::NetReturnMain() { RememberCharacterForHall(); }

void ElevatorDepartureController::RememberCharacterForHall() {
    DataCenterComponent* center = DataCenterComponent::Instance();
    center->IsPassLevelNeedMovePlayerToDoorFront = true;
    // Without a primary player the path cached earlier stays.
    if (const PlayerController* player = Game().PrimaryPlayer())
        center->CachePlayerPrefab = player->CharacterPrefabPath;
    Game().DeleteMidGameData();
}

FreeRoutine ElevatorDepartureController::ReturnToHall() {
    if (Pixelator* picture = Pixelator::Instance()) {
        picture->ClearCachedFrame();
        picture->DoFinalNonFadedLayer = false;
        GameManager::ToggleUICamera(false);
        // Not waited for: the load below follows the book and one more frame, not the 0.4 seconds.
        picture->FadeToBlack(0.4f);
    }
    co_await Book::PutAway();
    co_await NextFrame();
    Log::Message("离开电梯，回大厅");
    Game().LoadCharacterSelect(true, false);
}
