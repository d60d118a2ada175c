/*
 * Runs one shot as a chain of coroutines: the clock is made beside the player, flies in while he
 * already steers its goal, and is then aimed until it fires. Each frame of aiming moves the clock,
 * asks IsOnTarget about the new place and fills or drains a charge that drives the shaking, the
 * distortion and the speed of the hands. Both callbacks must be set before Run, since they are
 * called without a test.
 */
#include "ui/ClockhairShot.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/AimDevice.h"
#include "input/CameraController.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "render/Pixelator.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/ClockhairController.h"

CLASS(ClockhairShot, Object);

static constexpr float kHoldTime = 4, kSpeed = 10;
static constexpr float kUsualMotion = 1, kOnTarget = -10, kFullCharge = -2400;  // of the hands

Routine ClockhairShot::Run() {
    // The routine holds a reference to its own object, so the shot outlives the waits even if
    // whoever started it lets go.
    Ref<ClockhairShot> self = this;
    if (!m_aimer) co_return;
    Make();
    co_await FlyIn();
    // FlyIn also ends early when the clock or the player is gone, so both are tested again.
    if (m_clock && m_aimer) co_await Aim();
}

std::array<spkSpriteAnimator*, 3> ClockhairShot::Hands() const {
    return {m_clock->hourAnimator, m_clock->minuteAnimator, m_clock->secondAnimator};
}

void ClockhairShot::Make() {
    const Vector3 start = Vector3(m_aimer->CenterPosition()) + Vector3(-20, 5);
    m_clock = GameObject::Instantiate(OrvikResources::Load("Clockhair"), start)->GetComponent<ClockhairController>();
    spkSpriteAnimator* animator = m_clock->spriteAnimator();
    // The clock starts 20 units to the side, perhaps out of view, and its intro has to go on
    // there.
    animator->alwaysUpdateOffscreen = true;
    animator->Play("clockhair_intro");
    constexpr const char* kIntros[] = {"hour_hand_intro", "minute_hand_intro", "second_hand_intro"};
    for (int i = 0; i < 3; ++i) Hands()[i]->Play(kIntros[i]);
}

// After Make the clock is moved only through here, so its depth is brought up to date with each
// move.
void ClockhairShot::Place(Vector3 place) const {
    m_clock->transform()->SetPosition({place.x, place.y, 0});
    m_clock->sprite()->UpdateZDepth();
}

// The start stays fixed while the goal moves with the player's aim. With a duration of 2 the clock
// is halfway between them after 1 second; it becomes visible just after that, and its hands after
// 1.5 seconds.
Routine ClockhairShot::FlyIn() {
    constexpr float kStep = 0.05f;  // of a frame without time
    Ref<ClockhairShot> self = this;
    const Vector3 start = m_clock->transform()->Position();
    Vector3 target = m_aimer->CenterPosition();
    const float duration = m_clock->ClockhairInDuration;
    for (float elapsed = 0; elapsed < duration;) {
        // When no time passes, the fixed step still brings the loop to its end: 2 seconds take
        // about 40 frames.
        elapsed += GameManager::INVARIANT_DELTA_TIME > 0 ? GameManager::INVARIANT_DELTA_TIME : kStep;
        target = Steer(target);
        Place(Vector3::Lerp(start, target, Mathf::SmoothStep(0, 1, elapsed / duration)));
        WhenMoved(m_clock->transform()->Position(), false);
        m_clock->renderer()->SetEnabled(elapsed > duration * 0.5f);
        for (spkSpriteAnimator* hand : Hands()) hand->renderer()->SetEnabled(elapsed > duration * 0.75f);
        co_await NextFrame();
        // Either may have been destroyed during the wait, and the next round uses both.
        if (!m_clock || !m_aimer) co_return;
    }
}

// Within what is to be seen.
Vector3 ClockhairShot::Steer(Vector3 place) const {
    // The farthest way for this frame: at 60 frames a second, about 0.17 units. The mouse sets a
    // goal that is approached by no more than this, while a pad's stick gives the direction and a
    // share of it.
    const float way = kSpeed * OrvikTime::DeltaTime();
    const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(m_aimer->PlayerIDX);
    if (AimDevice::IsMouse(input)) {
        const Vector2 goal = m_aimer->DetermineAimPointInWorld();
        place = Vector2::MoveTowards(place, goal, way);
    } else {
        place += Vector3(input.ActiveActions()->Aim.Value() * way);
    }
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const Vector2 min = camera->MinVisiblePoint(), max = camera->MaxVisiblePoint();
    return {Mathf::Clamp(place.x, min.x, max.x), Mathf::Clamp(place.y, min.y, max.y), 0};
}

bool ClockhairShot::IsHeld() const {
    const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(m_aimer->PlayerIDX)->ActiveActions();
    return actions->ShootAction.IsPressed() || actions->InteractAction.IsPressed();
}

Routine ClockhairShot::Aim() {
    Ref<ClockhairShot> self = this;
    m_clock->SetMotionType(kUsualMotion);
    while (true) {
        // Last frame's jitter is taken off first, so steering goes on from the true place and the
        // shaking doesn't add up to a drift.
        Place(Steer(m_clock->transform()->Position() - m_jitter));
        // Cleared because ShowCharge may not run in this frame, and the same jitter must not be
        // taken off twice.
        m_jitter = {};
        const Vector2 place = m_clock->transform()->Position();
        const bool isOnTarget = IsOnTarget(place), isHeld = IsHeld();
        m_clock->SetMotionType(isOnTarget ? kOnTarget : kUsualMotion);
        const bool isReady = Charge(isOnTarget && isHeld);
        WhenMoved(place, isHeld);
        // A full charge doesn't fire while the game is paused; the loop goes on and tests again in
        // the next frame.
        if (isOnTarget && isReady && !GameManager::Instance()->IsPaused()) break;
        if (m_charge > 0)
            ShowCharge();
        else
            Calm();
        co_await NextFrame();
        // Calm takes the shake off the camera even when the clock no longer exists.
        if (!m_clock || !m_aimer) co_return Calm();
    }
    Fire();
    co_await NextFrame();
}

// ShowCharge adds a further frame's time whenever the charge is above 0. Holding therefore gains 2
// seconds of charge per second, and passes 4 after about 2. Letting go loses 3 and gets 1 back, so
// a charge of 4 also takes about 2 seconds to drain.
bool ClockhairShot::Charge(bool isHeld) {
    constexpr float kLoss = 3;
    const float time = OrvikTime::DeltaTime();
    m_charge = isHeld ? m_charge + time : std::max(0.0f, m_charge - kLoss * time);
    return m_charge > kHoldTime;
}

void ClockhairShot::ShowCharge() {
    constexpr float kMore = 0.25f;
    const float part = m_charge / kHoldTime;
    // The camera gets the last shake and returns the new one, which must be kept so that Calm or
    // Fire can clear it.
    m_shake = GameManager::Instance()->MainCameraController()->DoFrameScreenShake(
        Mathf::Lerp(0, 0.5f, part), Mathf::Lerp(3, 8, part), Vector2::Right(), m_shake, Time::UnscaledTime());
    m_clock->UpdateDistortion(Mathf::Lerp(0, 0.35f, part), 0.5f, Mathf::Lerp(4, 7, part));
    m_clock->UpdateDesat(true, Mathf::Lerp(2, 0.25f, part));
    m_charge = std::min(kHoldTime + kMore, m_charge + OrvikTime::DeltaTime());
    // The jitter grows from a charge of 1 to one of 4: at 2.5 it reaches up to 0.25 units, at 4 up
    // to 0.5.
    m_jitter = Random::InsideUnitCircle() * Mathf::Lerp(0, 0.5f, (m_charge - 1) / (kHoldTime - 1));
    Place(m_clock->transform()->Position() + m_jitter);
    if (m_aimer) m_aimer->DoScreenShakeVibration(OrvikTime::DeltaTime(), part * 0.8f);
    // Replaces the speed that Aim set earlier in this frame: at half charge the hands run at
    // -1205.
    m_clock->SetMotionType(Mathf::Lerp(kOnTarget, kFullCharge, part));
}

void ClockhairShot::Calm() {
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->ClearFrameScreenShake(m_shake);
    m_shake = {};
    m_charge = 0;
    if (!m_clock) return;
    m_clock->UpdateDistortion(0, 0, 0);
    m_clock->UpdateDesat(false, 0);
}

void ClockhairShot::Fire() {
    constexpr float kFlash = 0.2f;
    GameManager::Instance()->MainCameraController()->ClearFrameScreenShake(m_shake);
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Hard);
    // The routine belongs to the clock, so it can go on after the shot's own routine has ended.
    m_clock->StartRoutine(m_clock->WipeoutDistortionAndFade(0.5f));
    SetLayerRecursively(m_clock->gameObject(), Layers::Unoccluded);
    Pixelator* picture = Pixelator::Instance();
    picture->FadeToColor(kFlash, Color::White(), true, kFlash);
    picture->DoRenderGBuffer = false;
    m_clock->spriteAnimator()->PlayAndDisableRenderer("clockhair_fire");
    // The hands have renderers of their own, which the clock's closing animation doesn't hide.
    for (spkSpriteAnimator* hand : Hands()) hand->renderer()->SetEnabled(false);
}
