/*
 * Plays the story before and after a boss fight as two chains of routines. Begin leads from the
 * hidden fleet through the greeting, the arrival, the demand and a second talk to the bosses'
 * intros, unless InstantBossFight skips all of that. OnBossKilled starts the second chain, which
 * brings the friend back and closes the past. The references to the players are filled on the
 * story path, so the ending has to cope with empty ones. Zoom and camera height set in one step
 * are taken back in a later one, so the order of the steps matters.
 */
#include "world/pasts/PilotPastController.h"

#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteAttachPoint.h"
#include "run/GameManager.h"
#include "run/TombrelFlags.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"

CLASS(PilotPastController, Component, InstantBossFight, FriendTalker, ZadarizuShip, AdditionalZadarizuShips,
      FloatingCrap, TheRock, Quad, BackgroundScrollSpeed);

static constexpr const char* kReason = "past";
static constexpr float kFleetHeight = 8.5f;  // that the view goes up to see the fleet

static CameraController* MainCamera() { return GameManager::Instance()->MainCameraController(); }

// What it shows is behind everything else.
class BackgroundCamera : public Component {
public:
    // Set anew in each frame, so a Pixelator that appears later than this camera still gets it.
    void EachFrame() override {
        if (Pixelator::HasInstance()) Pixelator::Instance()->AdditionalBGCamera = GetComponent<Camera>();
    }
    // Takes the pointer back, or the Pixelator would keep one to a camera that is gone.
    void WhenDestroyed() override {
        if (Pixelator::HasInstance()) Pixelator::Instance()->AdditionalBGCamera = nullptr;
    }
};
CLASS(BackgroundCamera, Component);

void PilotPastController::EachFrame() {
    static const ShaderProperty kX = "_PositionX", kY = "_PositionY";
    // The step is scaled by the frame's time, so the drift is the same at any frame rate: a speed
    // of 0.5 moves the picture by 1 in two seconds.
    m_backgroundOffset += BackgroundScrollSpeed * OrvikTime::DeltaTime();
    Quad->values.SetFloat(kX, m_backgroundOffset.x);
    Quad->values.SetFloat(kY, m_backgroundOffset.y);
}

// --- Before the fight ---

Routine PilotPastController::Begin() {
    co_await PastStage::FloorReady();
    GameManager::ToggleUICamera(false);
    // Only the renderers go off; the objects stay active, and ArriveFromWarp switches each
    // renderer on when its ship comes.
    ZadarizuShip->renderer()->SetEnabled(false);
    for (const spkSprite* ship : AdditionalZadarizuShips) ship->renderer()->SetEnabled(false);
    // This path never reaches TakePlayers, so m_pilot and m_coop stay empty until the ending.
    if (InstantBossFight) co_return BeginAtOnce();
    if (const HealthHaver* boss = PastStage::WaitingBoss()) PastStage::HideUntilFight(boss->gameObject());
    Pixelator::Instance()->TriggerPastFadeIn();
    co_await NextFrame();
    TakePlayers();
    co_await GreetFriend();
    co_await ArriveFleet();
    co_await HearDemand();

    // Ends the zoom of 0.5 that ArriveFleet has held under the same key.
    MainCamera()->HoldZoom(this, 1);
    co_await NextFrame();
    co_await LetFriendTalk();
    // The lock has lasted since GreetFriend; it ends before the bosses' intros begin.
    PastCameraUtility::UnlockConversation();
    RemoveFleet();
    PastStage::BeginAllFights();
    // Not awaited: the friend and the junk fade for two seconds while the intros already run.
    ToggleFriendAndJunk(false);
}

// Does without fades what the story would have reached by its end: no fleet, no friend, no junk,
// and the UI camera that Begin switched off is on again.
void PilotPastController::BeginAtOnce() {
    GameManager::ToggleUICamera(true);
    RemoveFleet();
    FloatingCrap->SetActive(false);
    FriendTalker->gameObject()->SetActive(false);
    TheRock->gameObject()->SetActive(false);
    PastStage::BeginAllFights();
}

void PilotPastController::RemoveFleet() const {
    ZadarizuShip->specRigidbody()->SetEnabled(false);
    ZadarizuShip->gameObject()->SetActive(false);
    for (const spkSprite* ship : AdditionalZadarizuShips) ship->gameObject()->SetActive(false);
}

void PilotPastController::TakePlayers() {
    // An outline would still show around the invisible ship; ArriveFromWarp switches it on again.
    SpriteOutlineManager::ToggleOutlineRenderers(ZadarizuShip->sprite(), false);
    m_pilot = GameManager::Instance()->PrimaryPlayer();
    m_pilot->sprite()->UpdateZDepth();
    m_pilot->SetInputOverride(kReason);
    // With a single player m_coop stays null, and the ending tests for that.
    if (!GameManager::IsLocalCoop()) return;
    m_coop = GameManager::Instance()->SecondaryPlayer();
    // Three to the right and two down from where the second player stood. The transform is moved
    // by hand, so the body has to be initialised again to follow it.
    m_coop->transform()->SetPosition(m_coop->transform()->Position() + Vector3(3, -2, 0));
    m_coop->specRigidbody()->Reinitialize();
    m_coop->sprite()->UpdateZDepth();
    m_coop->SetInputOverride(kReason);
}

Routine PilotPastController::GreetFriend() {
    co_await Seconds(0.4f);
    Pixelator::Instance()->SetOcclusionDirty();
    // The camera looks at the middle between the two: a speak point at (10, 8) and a pilot at (14,
    // 6) give (12, 7).
    PastCameraUtility::LockConversation((XY(FriendTalker->speakPoint->Position()) + m_pilot->CenterPosition()) / 2);
    co_await NextFrame();
    Pixelator::Instance()->SetOcclusionDirty();
    co_await Seconds(5.6f);
    GameManager::ToggleUICamera(true);
    co_await LetFriendTalk();
    co_await Seconds(0.5f);
}

// Used for the greeting, for the talk after the demand and for the ending; what he says each time
// is up to his script. The default clip returns only when he is silent.
Routine PilotPastController::LetFriendTalk() {
    spkSpriteAnimator* animator = FriendTalker->spriteAnimator();
    animator->Play("friend_talk");
    co_await PastStage::Talk(FriendTalker);
    animator->Play(animator->DefaultClip());
}

Routine PilotPastController::ArriveFleet() {
    static const ScreenShakeSettings kShake{0.5f, 12, 2, 0};
    // The zoom outlasts this routine: Begin sets it back after the demand, and HearDemand lowers
    // the camera by the same height that is added here.
    MainCamera()->HoldZoom(this, 0.5f);
    MainCamera()->UpdateOverridePosition(MainCamera()->OverridePosition + Vector3(0, kFleetHeight, 0), 3);
    MainCamera()->DoContinuousScreenShake(kShake, this);
    co_await Seconds(2);
    // The companions come alongside the big ship, each in its own time. The slowest needs 1.25
    // seconds against its one, so the pause at the end covers the rest.
    for (spkSprite* ship : AdditionalZadarizuShips) StartRoutine(ArriveFromWarp(ship, Random::Range(0.75f, 1.25f)));
    co_await ArriveFromWarp(ZadarizuShip->sprite(), 1);
    MainCamera()->StopContinuousScreenShake(this);
    co_await Seconds(1);
}

// Down from above, tall and thin at first.
Routine PilotPastController::ArriveFromWarp(Ref<spkBaseSprite> targetSprite, float duration) {
    constexpr float kHeight = 60;
    Audio::Post("Play_BOSS_queenship_emerge_01", gameObject());
    targetSprite->renderer()->SetEnabled(true);
    Transform* ship = targetSprite->transform();
    // Undoes the ship's own turn about z, so that width and stretching are reckoned along the axes
    // of the world.
    const Quaternion upright = Quaternion::Euler(0, 0, -ship->EulerAngles().z);
    const float width = (upright * targetSprite->GetBounds().Size()).x;
    SpriteOutlineManager::ToggleOutlineRenderers(targetSprite, true);
    // The place given in the scene is where the flight ends, so it is read before the first step
    // moves the ship.
    const Vector3 target = ship->Position();
    // Capturing by reference works because this routine, and with it the locals, lives until Over
    // is done.
    co_await Over(duration, [&](float part) {
        const float a = OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, part, 1);
        ship->SetPosition({target.x + Mathf::Lerp(width / 2, 0, a), target.y + Mathf::Lerp(kHeight, 0, a), target.z});
        // A ship that is not turned goes from a tenth of its width and ten times its height to its
        // plain size.
        ship->SetLocalScale(upright * Vector3(Mathf::Lerp(0.1f, 1, a), Mathf::Lerp(10, 1, a), 1));
    });
}

// Meanwhile the friend looks for a place to hide.
Routine PilotPastController::HearDemand() {
    constexpr int kCatchFrame = 4, kLastFrame = 8;
    spkSpriteAnimator* animator = FriendTalker->spriteAnimator();
    animator->Play("friend_catch");
    ZadarizuShip->Interact(m_pilot);
    // The talk gets two frames to start, or the loop below could find the ship silent and end at
    // once.
    co_await NextFrame();
    co_await NextFrame();
    bool hasRock = false, hasStopped = false;
    for (float elapsed = 0; ZadarizuShip->IsTalking(); elapsed += OrvikTime::DeltaTime()) {
        // Passes of the catching frame in the first second do not count; afterwards the rock is
        // taken once, and the clip then stops at its last frame with the rock in his hand.
        if (elapsed > 1 && !hasRock && animator->CurrentFrame() == kCatchFrame) {
            CatchRock();
            hasRock = true;
        } else if (hasRock && !hasStopped && animator->CurrentFrame() == kLastFrame) {
            animator->Stop();
            hasStopped = true;
        }
        co_await NextFrame();
    }
    MainCamera()->UpdateOverridePosition(MainCamera()->OverridePosition - Vector3(0, kFleetHeight, 0), 3);
    co_await Seconds(1.5f);
}

void PilotPastController::CatchRock() const {
    // Its own animation stops first, then it hangs on the first attach point, which the friend
    // must have, and follows the hand from there.
    TheRock->spriteAnimator()->Stop();
    Transform* hand = FriendTalker->GetComponent<spkSpriteAttachPoint>()->attachPoints.at(0);
    TheRock->transform()->SetParent(hand);
    TheRock->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::LowerCenter);
}

// --- Around it ---

std::vector<spkBaseSprite*> PilotPastController::Junk() const {
    return FloatingCrap->GetComponentsInChildren<spkBaseSprite>(true);
}

// Showing switches the renderers on and then brightens; hiding darkens first and switches them off
// at the end. The friend's body changes at once in both cases, so he no longer collides while he
// fades away.
Routine PilotPastController::HandleFriendAndJunkToggle(bool state) {
    constexpr float kTime = 2;
    std::vector<spkBaseSprite*> all = Junk();
    all.push_back(FriendTalker->sprite());
    all.push_back(TheRock);
    auto show = [&](bool isShown) {
        for (const spkBaseSprite* part : all) part->renderer()->SetEnabled(isShown);
        SpriteOutlineManager::ToggleOutlineRenderers(FriendTalker->sprite(), isShown);
    };
    if (state) show(true);
    FriendTalker->specRigidbody()->SetEnabled(state);
    co_await Over(kTime, InvariantTime, [&](float part) {
        // Between white and a grey of 0.2: a quarter of the way into hiding, each channel is at
        // 0.8.
        const Color color = Color::Lerp(Color::White(), Color(0.2f, 0.2f, 0.2f, 1), state ? 1 - part : part);
        for (spkBaseSprite* sprite : all) sprite->SetColor(color);
    });
    if (!state) show(false);
}

// --- The ending ---

void PilotPastController::OnBossKilled() {
    // Players who lie dead come back before the ending moves them about; empty references are
    // passed over.
    for (PlayerController* player : {m_pilot.Get(), m_coop.Get()})
        if (player && !player->gameObject()->IsActive()) player->ResurrectFromBossKill();
    StartRoutine(HandleBossKilled());
}

Routine PilotPastController::HandleBossKilled() {
    constexpr Vector2 kBeside{3, 0};
    // Empty when the fight began without the story.
    if (!m_pilot) m_pilot = GameManager::Instance()->PrimaryPlayer();
    PastEnding::RecordVictory(PlayableCharacters::Pilot, TombrelFlags::BOSSKILLED_ROGUE_PAST);
    // Has to come before the fade, since BeginAtOnce deactivates his whole object and not just his
    // renderer.
    FriendTalker->gameObject()->SetActive(true);
    ToggleFriendAndJunk(true);
    m_pilot->SetInputOverride(kReason);
    // Side by side: with the friend at x = 10 the pilot is sent to 13. The second player's place
    // is measured from the pilot's body, so the pilot has to be warped first.
    m_pilot->WarpToPoint(FriendTalker->specRigidbody()->UnitCenter() + kBeside);
    if (m_coop) {
        m_coop->SetInputOverride(kReason);
        m_coop->WarpToPoint(m_pilot->specRigidbody()->UnitCenter() + kBeside);
    }
    while (MainCamera()->ManualControl()) co_await NextFrame();
    // The loop above lets whatever steers the camera finish before the conversation takes it.
    co_await NextFrame();
    PastCameraUtility::LockConversation(m_pilot->CenterPosition());
    co_await Seconds(1);
    PastStage::LookAt(m_pilot->CenterPosition());
    co_await LetFriendTalk();
    co_await Seconds(1);
    co_await PastEnding::Close(gameObject(), true);
}
