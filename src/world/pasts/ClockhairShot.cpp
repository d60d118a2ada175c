/*
 * Lets a player steer a clock over the screen and fire it by holding a button on a target. Run
 * makes the clock, flies it in and then loops in Aim, where each frame steers, asks IsOnTarget,
 * adds to or drains m_charge, and then trembles or calms down. A full charge on the target ends
 * the loop with Fire. The clock and the aimer can vanish during a wait, so both loops test them
 * after it.
 */
#include "world/pasts/ClockhairShot.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ClockhairController.h"

CLASS(ClockhairShot, Object);

static constexpr float kHoldTime = 4;
// Seconds of the day per second, as SetMotionType takes them: -2400 turns the hands back forty
// minutes each second.
static constexpr float kUsualMotion = 1, kOnTarget = -10, kFullCharge = -2400;  // of the hands

// Both callbacks must be set before Run, which calls them untested; an empty std::function throws.
ClockhairShot::ClockhairShot(PlayerController* aimer) : m_aimer(aimer) {}

Routine ClockhairShot::Run() {
    // Holds the shot over the waits, as its members are used after them.
    Ref<ClockhairShot> self = this;
    if (!m_aimer) co_return;
    m_clock = MakeClock(m_aimer->CenterPosition() + Vector2(-20, 5));
    co_await FlyIn();
    if (m_clock && m_aimer) co_await Aim();
}

const OrvikInput& ClockhairShot::Input() const { return *OrvikInput::GetInstanceForPlayer(m_aimer->PlayerIDX); }

ClockhairController* ClockhairShot::MakeClock(Vector2 start) {
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("Clockhair"), Vector3(start));
    auto* clock = object->GetComponent<ClockhairController>();
    clock->spriteAnimator()->alwaysUpdateOffscreen = true;
    clock->spriteAnimator()->Play("clockhair_intro");
    clock->hourAnimator->Play("hour_hand_intro");
    clock->minuteAnimator->Play("minute_hand_intro");
    clock->secondAnimator->Play("second_hand_intro");
    ShowHands(*clock, false);
    return clock;
}

void ClockhairShot::ShowHands(const ClockhairController& clock, bool areShown) {
    for (spkSpriteAnimator* hand : {clock.hourAnimator.Get(), clock.minuteAnimator.Get(), clock.secondAnimator.Get()})
        hand->renderer()->SetEnabled(areShown);
}

void ClockhairShot::ShowCharge(ClockhairController& clock, float part) {
    const bool isCharged = part > 0;
    clock.UpdateDistortion(isCharged ? Mathf::Lerp(0, 0.35f, part) : 0, isCharged ? 0.5f : 0,
                           isCharged ? Mathf::Lerp(4, 7, part) : 0);
    clock.UpdateDesat(isCharged, isCharged ? Mathf::Lerp(2, 0.25f, part) : 0);
}

void ClockhairShot::Place(Vector3 place) const {
    m_clock->transform()->SetPosition({place.x, place.y, 0});
    m_clock->sprite()->UpdateZDepth();
}

Routine ClockhairShot::FlyIn() {
    constexpr float kStep = 0.05f;  // of a frame without time
    Ref<ClockhairShot> self = this;
    const Vector3 start = m_clock->transform()->Position();
    Vector3 target = m_aimer->CenterPosition();
    const float duration = m_clock->ClockhairInDuration;
    Audio::Post("Play_ENV_clock_flight_01", m_clock->gameObject());
    for (float elapsed = 0; elapsed < duration;) {
        // Where the invariant frame time is 0, a fixed step still brings the loop to its end: 2
        // seconds take about forty frames.
        elapsed += GameManager::INVARIANT_DELTA_TIME > 0 ? GameManager::INVARIANT_DELTA_TIME : kStep;
        target = Steer(Input(), target);
        // The end of the way is steered while the clock flies, so it arrives where the player aims
        // by then.
        Place(Vector3::Lerp(start, target, Mathf::SmoothStep(0, 1, elapsed / duration)));
        WhenMoved(m_clock->transform()->Position(), false);
        ShowHands(*m_clock, elapsed > duration * 0.75f);
        co_await NextFrame();
        if (!m_clock || !m_aimer) co_return;
    }
}

// A thumb fires with the stick that also steers. As long as it only rests there, the clock stays where it is.
static Vector2 SteeringOf(const OrvikInput& input, Vector2 current) {
    constexpr float kRest = 0.4f;
    // At most one unit long: a far mouse pulls at full speed, and within the last unit the pull
    // weakens, so the clock settles on it.
    if (AimDevice::IsMouse(input)) return Vector2::ClampMagnitude(AimDevice::PlaceUnderMouse() - current, 1);
    const TombrelActions* actions = input.ActiveActions();
    if (!actions) return {};
    const Vector2 aim = actions->Aim.Value();
    if (aim == Vector2()) return actions->Move.Value();  // keys have no other way
    return !AimDevice::HasKeys(input) && aim.Magnitude() < kRest ? Vector2() : aim;
}

Vector3 ClockhairShot::Steer(const OrvikInput& input, Vector2 place) {
    constexpr float kSpeed = 10;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const Vector2 min = camera->MinVisiblePoint(), max = camera->MaxVisiblePoint();
    place += SteeringOf(input, place) * (kSpeed * OrvikTime::DeltaTime());
    return {std::clamp(place.x, min.x, max.x), std::clamp(place.y, min.y, max.y)};
}

bool ClockhairShot::IsHeld() const {
    const TombrelActions* actions = Input().ActiveActions();
    return actions->ShootAction.IsPressed() || actions->InteractAction.IsPressed();
}

Routine ClockhairShot::Aim() {
    Ref<ClockhairShot> self = this;
    m_clock->SetMotionType(kUsualMotion);
    while (true) {
        // Last frame's jitter comes off first. Otherwise the trembling would add up and carry the
        // clock away, and the target would be tested at a shaken place.
        Place(Steer(Input(), m_clock->transform()->Position() - m_jitter));
        m_jitter = {};
        const Vector2 place = m_clock->transform()->Position();
        const bool isOnTarget = IsOnTarget(place), isHeld = IsHeld();
        m_clock->SetMotionType(isOnTarget ? kOnTarget : kUsualMotion);
        // Has to run in every pass, held or not, because it also drains the charge.
        const bool isReady = Charge(isOnTarget && isHeld);
        WhenMoved(place, isHeld);
        // The target is asked for again, since a charge can still be above the limit just after
        // the target is lost.
        if (isOnTarget && isReady && !GameManager::Instance()->IsPaused()) break;
        if (m_charge > 0)
            Tremble();
        else
            Calm();
        co_await NextFrame();
        if (!m_clock || !m_aimer) co_return Calm();
    }
    Fire();
    co_await NextFrame();
}

bool ClockhairShot::Charge(bool isHeld) {
    constexpr float kLoss = 3;
    const float time = OrvikTime::DeltaTime();
    m_charge = isHeld ? m_charge + time : std::max(0.0f, m_charge - kLoss * time);
    return m_charge > kHoldTime;
}

void ClockhairShot::Tremble() {
    constexpr float kMore = 0.25f;
    const float part = m_charge / kHoldTime;
    // The last shake goes in and the new one is kept, for Calm and Fire to hand to
    // ClearFrameScreenShake.
    m_shake = GameManager::Instance()->MainCameraController()->DoFrameScreenShake(
        Mathf::Lerp(0, 0.5f, part), Mathf::Lerp(3, 8, part), Vector2::Right(), m_shake, Time::UnscaledTime());
    ShowCharge(*m_clock, part);
    // Comes on top of what Charge added this frame, so a steady hold gains two seconds each second
    // and fills the four in about two. Once let go, the net loss is two each second as well.
    m_charge = std::min(kHoldTime + kMore, m_charge + OrvikTime::DeltaTime());
    // At a charge of 2.5 the part is (2.5 - 1) / 3, a half, and the radius 0.25. The offset is
    // kept so that Aim can take it off again.
    m_jitter = Random::InsideUnitCircle() * Mathf::Lerp(0, 0.5f, (m_charge - 1) / (kHoldTime - 1));
    Place(m_clock->transform()->Position() + m_jitter);
    if (m_aimer) m_aimer->DoScreenShakeVibration(OrvikTime::DeltaTime(), part * 0.8f);
    // Replaces the rate that Aim set earlier in the frame, so it has to come later. Half charged,
    // it is -1205.
    m_clock->SetMotionType(Mathf::Lerp(kOnTarget, kFullCharge, part));
}

void ClockhairShot::Calm() {
    // Also called when the clock or the aimer is gone, so that no shake or charge is left behind.
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->ClearFrameScreenShake(m_shake);
    m_shake = {};
    m_charge = 0;
    if (m_clock) ShowCharge(*m_clock, 0);
}

void ClockhairShot::Fire() {
    constexpr float kFlash = 0.2f;
    GameManager::Instance()->MainCameraController()->ClearFrameScreenShake(m_shake);
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Hard);
    // Runs on the clock and not on the shot, which ends a frame later. It also switches off the
    // darkening.
    m_clock->StartRoutine(m_clock, m_clock->WipeoutDistortionAndFade(0.5f));
    SetLayerRecursively(m_clock->gameObject(), Layers::Unoccluded);
    Pixelator* picture = Pixelator::Instance();
    picture->FadeToColor(kFlash, Color::White(), true, kFlash);
    picture->DoRenderGBuffer = false;
    Audio::Post("Play_ENV_clock_shot_01", m_clock->gameObject());
    m_clock->spriteAnimator()->PlayAndDisableRenderer("clockhair_fire");
    ShowHands(*m_clock, false);
}
