/*
 * Directs a story level from the opening talk through the boss fight to a getaway by car. Begin
 * waits for the floor, hooks the crowd's panic event, and then runs the opening and the watch on
 * the club door one after the other. That door or a panic can start the fight; both go through
 * HandleBossStart, where m_hasStartedBossSequence lets the first one pass. OnBossKilled starts the
 * way out: the passengers get in, the car drives off and the credits roll. These steps are
 * coroutines that await each other, or are started alongside where they overlap.
 */
#include "world/pasts/ConvictPastController.h"

#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/KnownActions.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/breakables/MinorBreakable.h"
#include "world/pasts/NightclubCrowdController.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(ConvictPastController, PastDirector, InstantBossFight, InitialTalkDoer, ZarodTalkDoer, ZarodBossTalkDoer,
      crowdController, HmonSoldiers, DeskAnimator, DeskAnimatorPoof, PhantomEndTalkDoer, Car, CarHeadlightsRenderer,
      ExitDoorRigidbody, MainDoorBlocker);

static constexpr const char* kReason = "past";
static constexpr Vector2 kDown(0, -1);

// Null without a local co-op game, so callers have to test it.
static PlayerController* Partner() {
    return GameManager::IsLocalCoop() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
}
static CameraController* TheCamera() { return GameManager::Instance()->MainCameraController(); }

static void PutAt(SpeculativeRigidbody* body, Vector2 place) {
    body->transform()->SetPosition(ToVector3ZUp(place));
    // Comes after the transform has moved, so that the body takes up the new place.
    body->Reinitialize();
}

// --- The private room ---

Routine ConvictPastController::Begin() {
    co_await PastStage::FloorReady();
    CarHeadlightsRenderer->renderer()->SetEnabled(false);
    // Hooked before the opening, as a panic may come at any time from here on. WhenDestroyed takes
    // it off again.
    crowdController->OnPanic.Add<&ConvictPastController::HandlePrematurePanic>(this);
    if (InstantBossFight) {
        BeginAtOnce();
        co_return;
    }
    if (const HealthHaver* boss = PastStage::WaitingBoss()) PastStage::HideUntilFight(boss->gameObject());
    for (PlayerController* player : {Hero(), Partner()})
        if (player) player->SetInputOverride(kReason);
    Hero()->ForceIdleFacePoint(kDown, true);
    PrepareSoldiers();
    co_await TellOpening();
    co_await WaitForBossDoor();
}

void ConvictPastController::WhenDestroyed() {
    // The crowd may be gone first when the level is torn down. If it isn't, it must not keep a
    // handler of a destroyed object.
    if (crowdController) crowdController->OnPanic.Remove<&ConvictPastController::HandlePrematurePanic>(this);
}

// Takes the place of the opening, the door and the boss's talk: the hero is put down at a fixed
// spot and the fights begin in the same call.
void ConvictPastController::BeginAtOnce() {
    constexpr Vector2 kPlace(31, 27);
    PutAt(Hero()->specRigidbody(), kPlace);
    ZarodBossTalkDoer->specRigidbody()->SetEnabled(false);
    ZarodBossTalkDoer->gameObject()->SetActive(false);
    PastStage::BeginAllFights();
}

// When the first one has spoken, all of them fight.
void ConvictPastController::PrepareSoldiers() {
    // An action's index in its state picks the soldier: a BecomeHostile at index 2 gets
    // HmonSoldiers[2]. Actions of other kinds use up their index too, so reordering a state
    // changes who is chosen. Without soldiers, at(0) throws.
    for (const Ref<ScriptState>& state : HmonSoldiers.at(0)->GetComponent<ScriptrailFsm>()->states)
        for (size_t i = 0; i < std::min(state->actions.size(), HmonSoldiers.size()); ++i)
            if (auto* action = As<BecomeHostile>(state->actions[i].Get())) action->alternativeTarget = HmonSoldiers[i];
    for (const TalkDoerLite* soldier : HmonSoldiers) {
        soldier->renderer()->SetEnabled(true);
        soldier->specRigidbody()->SetEnabled(true);
        soldier->specRigidbody()->Reinitialize();
    }
}

Routine ConvictPastController::TellOpening() {
    constexpr float kFade = 0.25f, kHold = 0.05f, kUntilSeen = 0.4f, kLook = 6, kBreath = 1, kPan = 5, kPanWay = 2.5f;
    Pixelator* picture = Pixelator::Instance();
    picture->FadeToBlack(kFade, true, kHold);
    picture->TriggerPastFadeIn();
    co_await Seconds(kUntilSeen);
    picture->SetOcclusionDirty();
    PastCameraUtility::LockConversation(Vector2(InitialTalkDoer->speakPoint->Position()) + Vector2(0, 3));
    co_await NextFrame();
    picture->SetOcclusionDirty();
    co_await Seconds(kLook);
    co_await DoAmbientTalk(Hero()->transform(), {0.75f, 1.5f}, "#CONVICTPAST_THOUGHTS_01", true);
    co_await Seconds(kBreath);
    co_await PastStage::Talk(InitialTalkDoer);

    // Shifts whatever override is set at this moment, so it belongs between the lock above and the
    // unlock below.
    TheCamera()->UpdateOverridePosition(TheCamera()->OverridePosition + Vector3(0, -kPanWay, 0), kPan);
    co_await WalkIn();
    ZarodTalkDoer->specRigidbody()->Velocity = {};
    co_await PastStage::Talk(ZarodTalkDoer);
    constexpr Vector2 kAway(-0.5f, -25);
    ZarodTalkDoer->PathfindToPosition(ZarodTalkDoer->specRigidbody()->UnitCenter() + kAway);
    // Not awaited: he leaves while the soldier speaks, and is destroyed once he arrives, so
    // ZarodTalkDoer must not be used after this. The later scenes use ZarodBossTalkDoer.
    StartRoutine(DoPath(ZarodTalkDoer, true));
    co_await Seconds(kBreath);
    co_await PastStage::Talk(HmonSoldiers.at(0));
    PastCameraUtility::UnlockConversation();
    BreakDesk();
    Audio::Post("Play_MUS_Ending_State_02", gameObject());
    co_await Seconds(kUntilSeen);
    DeskAnimatorPoof->SetActive(true);
}

// The flunky makes way for Zarod, who comes with his soldiers.
Routine ConvictPastController::WalkIn() {
    constexpr Vector2 kAside(-7, -3), kTable(0, 25);
    constexpr std::array<Vector2, 4> kRow = {{{-5, 24}, {-2, 22}, {2.5f, 22}, {5, 24}}};
    auto go = [](TalkDoerLite* walker, Vector2 place) { walker->PathfindToPosition(place); };
    auto centerOf = [](const TalkDoerLite* walker) { return walker->specRigidbody()->UnitCenter(); };
    go(InitialTalkDoer, centerOf(InitialTalkDoer) + kAside);
    go(ZarodTalkDoer, centerOf(ZarodTalkDoer) + kTable);
    // The row is laid out from the first soldier's starting place and not from each one's own, so
    // its shape doesn't depend on where the others stood. Soldiers after the fourth stay where
    // they are.
    const Vector2 first = centerOf(HmonSoldiers.at(0));
    std::vector<Ref<TalkDoerLite>> walkers = {InitialTalkDoer, ZarodTalkDoer};
    for (size_t i = 0; i < std::min(kRow.size(), HmonSoldiers.size()); ++i) {
        go(HmonSoldiers[i], first + kRow[i]);
        walkers.push_back(HmonSoldiers[i]);
    }
    // WalkIn is no coroutine itself: the paths are set during the call, and the returned routine
    // waits until they are walked. The list is moved into it, so nothing here has to outlive the
    // return.
    return Walk(std::move(walkers));
}

// Until nobody has a way left.
Routine ConvictPastController::Walk(std::vector<Ref<TalkDoerLite>> walkers) {
    constexpr int kReachedPixels = 16;
    std::vector<Vector2> lastPlaces;
    for (const TalkDoerLite* walker : walkers) lastPlaces.push_back(walker->specRigidbody()->UnitCenter());
    // Ends after a pass in which nobody has a path. That same pass sets the velocities to zero, so
    // the walkers stand still afterwards.
    for (bool isWalking = true; isWalking; co_await NextFrame()) {
        isWalking = false;
        for (size_t i = 0; i < walkers.size(); ++i) {
            TalkDoerLite* walker = walkers[i].Get();
            if (!walker) continue;
            SpeculativeRigidbody* body = walker->specRigidbody();
            // Read before the call below. Should that call use up the path, the next pass still
            // comes and stops the body.
            const bool hasWay = static_cast<bool>(walker->CurrentPath);
            body->Velocity = hasWay ? walker->GetPathVelocityContribution(lastPlaces[i], kReachedPixels) : Vector2();
            lastPlaces[i] = body->UnitCenter();
            isWalking |= hasWay;
        }
    }
}

// Takes the Ref by value because the routine can run on after its caller has gone ahead. The
// walker may be destroyed meanwhile, hence the test at the end.
Routine ConvictPastController::DoPath(Ref<TalkDoerLite> walker, bool destroysAtEnd) {
    co_await Walk({walker});
    if (walker && destroysAtEnd) walker->gameObject()->Destroy();
}

void ConvictPastController::BreakDesk() {
    constexpr float kBehindAll = -4.5f;
    DeskAnimator->sprite()->HeightOffGround = kBehindAll;
    DeskAnimator->sprite()->UpdateZDepth();
    DeskAnimator->Play(DeskAnimator->DefaultClip());
    if (SpeculativeRigidbody* body = DeskAnimator->specRigidbody()) body->SetEnabled(false);
    for (MinorBreakable* thing : DeskAnimator->gameObject()->GetComponentsInChildren<MinorBreakable>())
        thing->Break(kDown);
}

// Stays until a player has read it.
Routine ConvictPastController::DoAmbientTalk(Ref<Transform> base, Vector2 offset, std::string stringKey,
                                             bool isThoughtBubble) {
    // The box isn't given a time to vanish, so the last line has to clear it; an early return
    // would leave it standing.
    constexpr float kUntilCleared = -1;
    const Vector3 place = base->Position() + ToVector3ZUp(offset);
    const std::string text = StringTableManager::GetString(stringKey);
    const std::string& voice = Hero()->characterAudioSpeechTag;
    if (isThoughtBubble)
        TextBoxManager::ShowThoughtBubble(place, base, kUntilCleared, text, false, true, voice);
    else
        TextBoxManager::ShowTextBox(place, base, kUntilCleared, text, voice, false,
                                    TextBoxManager::BoxSlideOrientation::NO_ADJUSTMENT, true);
    while (!PastStage::WantsNextLine()) co_await NextFrame();
    // One more frame, so that the press that ended this line isn't taken by the next talk as well.
    co_await NextFrame();
    if (base) TextBoxManager::ClearTextBox(base);
}

// --- The club ---

static constexpr float kDoor = 16;  // right of Zarod; beyond it is the street

static Vector2 FeetOf(const TalkDoerLite& talker) { return talker.specRigidbody()->UnitBottomCenter(); }

bool ConvictPastController::IsAtBoss(const PlayerController& player) const {
    constexpr float kFloor = 7, kStage = 13, kStageWidth = 3;
    const Vector2 way = player.CenterPosition() - FeetOf(*ZarodBossTalkDoer);
    // Measured from Zarod's feet. Left of the door a player counts down to 7 below him, and within
    // 3 to either side down to 13: (5, -6) and (2, -10) are in, (5, -10) isn't. There is no limit
    // to the left or above.
    return way.x < kDoor && (way.y > -kFloor || (std::abs(way.x) < kStageWidth && way.y > -kStage));
}

// Also after a panic: whoever is still outside when the fight begins must get in.
Routine ConvictPastController::WaitForBossDoor() {
    constexpr float kClub = 20;
    auto isAnyPlayer = [](const auto& condition) {
        return std::ranges::any_of(GameManager::Instance()->AllPlayers(),
                                   [&](const PlayerController* player) { return player && condition(*player); });
    };
    while (!isAnyPlayer([&](const PlayerController& player) {
        return player.CenterPosition().x < FeetOf(*ZarodBossTalkDoer).x + kClub;
    }))
        co_await NextFrame();
    while (!isAnyPlayer([&](const PlayerController& player) { return IsAtBoss(player); })) co_await NextFrame();
    MainDoorBlocker->gameObject()->SetActive(true);
    MainDoorBlocker->SetEnabled(true);
    MainDoorBlocker->Reinitialize();
    ReunitePlayers();  // after a panic the fight has begun, and nobody else would bring in who is still outside
    // Returns without doing anything where a panic has already begun the sequence.
    co_await HandleBossStart(0);
}

void ConvictPastController::HandlePrematurePanic() {
    constexpr float kUntilHeSpeaks = 3;
    if (!m_hasStartedBossSequence) StartRoutine(HandleBossStart(kUntilHeSpeaks));
}

Routine ConvictPastController::HandleBossStart(float initialDelay) {
    if (initialDelay > 0) co_await Seconds(initialDelay);
    // Tested after the delay on purpose: if a player reaches Zarod during the three seconds of a
    // panic, the door's call goes first and the delayed one ends here. Testing and setting in one
    // step keeps the talk and the fight from starting twice.
    if (std::exchange(m_hasStartedBossSequence, true)) co_return;
    PastCameraUtility::LockConversation(Vector2(ZarodBossTalkDoer->speakPoint->Position()) + kDown);
    ReunitePlayers();
    co_await PastStage::Talk(ZarodBossTalkDoer);
    PastCameraUtility::UnlockConversation();
    TextBoxManager::ClearTextBoxImmediate(ZarodBossTalkDoer->speakPoint);
    ZarodBossTalkDoer->specRigidbody()->SetEnabled(false);
    // Switched off and not destroyed: PutBossInPlace still reads his position, and LayZarodDown
    // brings him back as the dead body.
    ZarodBossTalkDoer->gameObject()->SetActive(false);
    PutBossInPlace();
    Audio::Post("Play_MUS_Ending_State_03", gameObject());
    PastStage::BeginAllFights();
}

// Who is left behind outside the club comes to the other.
void ConvictPastController::ReunitePlayers() const {
    PlayerController *convict = Hero(), *partner = Partner();
    if (!partner) return;
    const float door = FeetOf(*ZarodBossTalkDoer).x + kDoor;
    const float first = convict->CenterPosition().x, second = partner->CenterPosition().x;
    // Whoever is farther right moves, if beyond the door. With the door at 56, a convict at 60
    // joins a partner at 50; at 55 and 50 nobody moves. With both outside, the farther one joins
    // the nearer.
    if (first > second && first > door)
        convict->ReuniteWithOtherPlayer(partner);
    else if (second > door)
        partner->ReuniteWithOtherPlayer(convict);
}

void ConvictPastController::PutBossInPlace() const {
    for (const HealthHaver* health : StaticReferenceManager::AllHealthHavers)
        if (health && health->IsBoss()) PutAt(health->specRigidbody(), XY(ZarodBossTalkDoer->transform()->Position()));
}

// --- The way out ---

void ConvictPastController::OnBossKilled(Transform* bossTransform) { StartRoutine(HandleBossKilled(bossTransform)); }

void ConvictPastController::LayZarodDown(const Transform& boss) const {
    // Projectiles are to ignore the body, although it is made solid just below.
    ZarodBossTalkDoer->specRigidbody()->AddCollisionLayerIgnoreOverride(
        CollisionMask::LayerToMask(CollisionLayer::Projectile));
    // He has been inactive since the fight began, so he is woken before he is moved and animated.
    ZarodBossTalkDoer->gameObject()->SetActive(true);
    PutAt(ZarodBossTalkDoer->specRigidbody(), XY(boss.Position()));
    BecomeSolid(ZarodBossTalkDoer->specRigidbody());
    ZarodBossTalkDoer->aiAnimator()->PlayUntilCancelled("die");
    spkBaseSprite* picture = ZarodBossTalkDoer->sprite();
    picture->SetIsPerpendicular(false);
    picture->HeightOffGround = -1;
    picture->UpdateZDepth();
}

// The panel stays in the motion groups until WaitForPassengers takes it out and destroys it. The
// caller keeps it in a Ref and tests it after its waits, as it may be gone earlier.
qvControl* ConvictPastController::ShowPanel() const {
    Hud* hud = Hud::Instance();
    qvControl* panel = hud->Manager()->AddPrefab(OrvikResources::Load("Global Prefabs/GoToCarPanel"));
    hud->AddControlToMotionGroups(panel, DungeonDataDirection::WEST, true);
    hud->MoveNonCoreGroupOnscreen(panel, true);
    return panel;
}

Routine ConvictPastController::HandleBossKilled(Ref<Transform> boss) {
    constexpr float kSilence = 2;
    // Recorded before the first wait, so the win counts even if the way out is cut short.
    PastEnding::RecordVictory(PlayableCharacters::Convict, TombrelFlags::BOSSKILLED_CONVICT_PAST);
    if (PhantomEndTalkDoer) {
        PhantomEndTalkDoer->gameObject()->SetActive(true);
        PhantomEndTalkDoer->SetShowOutlines(false);
    }
    Hud::Instance()->ToggleLowerPanels(false, true);
    Hud::Instance()->HideCoreUI();
    ExitDoorRigidbody->SetEnabled(false);
    // Reads the boss's place before the first wait; afterwards the transform may be gone.
    LayZarodDown(*boss);
    Ref<qvControl> panel = ShowPanel();
    while (TheCamera()->ManualControl()) co_await NextFrame();
    co_await Seconds(kSilence);
    if (panel) Hud::Instance()->MoveNonCoreGroupOnscreen(panel);

    co_await WaitForPassengers(panel);
    // The true finds inactive objects too; without it, smoke that is still switched off would be
    // missed.
    for (ParticleSystem* smoke : Car->gameObject()->GetComponentsInChildren<ParticleSystem>(true))
        smoke->gameObject()->SetActive(true);
    // Runs alongside: the half second of fading light falls into the two seconds of the drive.
    StartRoutine(EnableHeadlights());
    co_await Drive();
    PastCameraUtility::HoldCamera(true, false);
    // Pins the camera to where it is now, in place of the car's centre that Drive last gave it.
    TheCamera()->OverridePosition = TheCamera()->transform()->Position();
    co_await PastEnding::Freeze(gameObject());
    PastCameraUtility::LockConversation(Hero()->CenterPosition());
    // The last argument is true for a partner who was left behind, and false without a partner or
    // with both in the car.
    co_await PastEnding::RollCredits(gameObject(), true, Partner() && !m_isPartnerRiding);
}

// Its door opens to whoever comes near, and shuts behind her, unless a partner is still on the way.
Routine ConvictPastController::WaitForPassengers(Ref<qvControl> panel) {
    constexpr float kNear = 5, kInside = 0.8f, kLeftBehind = 4;
    static constexpr const char *kOpen = "getaway_car_open", *kClose = "getaway_car_close";
    auto distance = [&](const PlayerController* player) {
        return Vector2::Distance(Car->sprite()->WorldCenter(), player->CenterPosition());
    };
    while (distance(Hero()) > kNear) co_await NextFrame();
    Car->Play(kOpen);
    auto isReady = [&] {
        const PlayerController* partner = Partner();
        // With her inside, a partner within 0.8 rides along, one beyond 4 is left behind, and one
        // in between, say at 3, keeps the door open. The call that returns true settles
        // m_isPartnerRiding for Drive and the credits.
        if (distance(Hero()) > kInside) return false;
        m_isPartnerRiding = partner && distance(partner) <= kInside;
        return !partner || m_isPartnerRiding || distance(partner) > kLeftBehind;
    };
    while (!isReady()) co_await NextFrame();
    Car->Play(kClose);
    if (panel) {
        // Taken out of the groups before it is destroyed, so that Hud isn't left with a dead
        // panel.
        Hud::Instance()->RemoveControlFromMotionGroups(panel);
        panel->gameObject()->Destroy();
    }
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        HoldUntilNextFloor(*player);
        player->ForceStopBrindlecrest();
        player->specRigidbody()->Velocity = {};
    }
    while (Car->IsPlaying(kClose)) co_await NextFrame();
}

Routine ConvictPastController::EnableHeadlights() {
    constexpr float kTime = 0.5f;
    CarHeadlightsRenderer->renderer()->SetEnabled(true);
    CarHeadlightsRenderer->SetUsesOverrideMaterial(true);
    Ref<Material> light = CarHeadlightsRenderer->renderer()->OwnMaterial();
    const Color full = light->GetColor("_TintColor");
    // Captured by value, as this function returns while the fade has yet to run, and its locals
    // are gone by then. Drive can capture by reference because it awaits Over, which keeps its own
    // locals in place. The alpha rises from 0 to what the material had.
    return Over(kTime, InvariantTime,
                [=](float part) { light->SetColor("_TintColor", Color(full.r, full.g, full.b, full.a * part)); });
}

Routine ConvictPastController::Drive() {
    constexpr float kTime = 2, kWay = 30;
    PastCameraUtility::HoldCamera(true);
    // Each step is reckoned from these stored places, so no error adds up over the frames.
    const Vector3 car = Car->transform()->Position(), convict = Hero()->transform()->Position();
    PlayerController* partner = m_isPartnerRiding ? Partner() : nullptr;
    // Hidden, but still moved along with the car below, because the camera is later locked onto
    // the hero's place for the credits.
    Hero()->SetIsVisible(false);
    if (partner) partner->SetIsVisible(false);
    co_await Over(kTime, [&](float part) {
        const Vector3 way(kWay * Mathf::Clamp01(OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, part)), 0, 0);
        Car->transform()->SetPosition(car + way);
        // A riding partner is put on the convict's place as well, wherever he got in.
        for (PlayerController* player : {Hero(), partner})
            if (player) PutAt(player->specRigidbody(), XY(convict + way));
        TheCamera()->OverridePosition = ToVector3ZUp(Car->sprite()->WorldCenter());
    });
}
