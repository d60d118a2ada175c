/*
 * Turns three clock hands to a time in seconds of the day, and darkens the screen around the
 * clock. Three coroutines feed SetToTime: a steady motion, a wild spin, and a spin back to an
 * earlier time. The flag of the wild spin ends the steady motion and keeps it from starting. The
 * darkening has a coroutine of its own, which runs while m_shouldDesat is set and reads the radius
 * anew each frame.
 */
#include "world/pasts/ClockhairController.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/platform/DateTime.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "view/Pixelator.h"
#include "world/explosions/Exploder.h"

CLASS(ClockhairController, TimeInvariantBehaviour, ClockhairInDuration, ClockhairSpinDuration, ClockhairPauseBeforeShot,
      hourHandPivot, minuteHandPivot, secondHandPivot, hourAnimator, minuteAnimator, secondAnimator);

static int TimeOfDay() {
    DateTime now = DateTime::Now();
    return (now.hour * 60 + now.minute) * 60 + now.second;
}

void ClockhairController::WhenStarted() {
    SetToTime(TimeOfDay());
    SetLayerRecursively(gameObject(), Layers::Unfaded);
}

// --- The hands ---

static void Turn(Transform* pivot, float turns) {
    if (pivot) pivot->SetLocalRotation(Quaternion::AroundZ(turns * -360));
}

void ClockhairController::SetToTime(int time) {
    constexpr float kHour = 60;  // in minutes or seconds
    const int hours = time / 3600, minutes = time / 60 % 60, seconds = time % 60;
    // At 15:30:00 the hour hand stands at 3 / 12 + 30 / 720, about 0.29 of a turn. Times below
    // zero work too: remainders keep their sign, so -1 puts the second hand where 59 does.
    Turn(hourHandPivot, hours % 12 / 12.0f + minutes / (12 * kHour));
    Turn(minuteHandPivot, minutes / kHour + seconds / (kHour * kHour));
    Turn(secondHandPivot, seconds / kHour);
}

void ClockhairController::SetMotionType(float motionType) {
    if (IsSpinningWildly) return;
    // A running coroutine picks up the new rate on its next pass, so this can be called every
    // frame.
    m_motionType = motionType;
    if (!HasMotionCoroutine) StartRoutine(HandleSimpleMotion());
}

Routine ClockhairController::HandleSimpleMotion() {
    HasMotionCoroutine = true;
    // A double, since late in the day a float moves in steps of 1/128 of a second, too coarse for
    // adding up frame times.
    for (double time = TimeOfDay(); HasMotionCoroutine && !IsSpinningWildly; co_await NextFrame()) {
        time += static_cast<double>(OrvikTime::DeltaTime()) * m_motionType;
        SetToTime(static_cast<int>(time));
    }
    HasMotionCoroutine = false;
}

void ClockhairController::BeginSpinningWildly() {
    IsSpinningWildly = true;
    StartRoutine(HandleSpinningWildly());
}

Routine ClockhairController::HandleSpinningWildly() {
    constexpr float kSpeed = 60;
    for (float time = static_cast<float>(TimeOfDay()); IsSpinningWildly; co_await NextFrame()) {
        time += OrvikTime::DeltaTime() * kSpeed;
        SetToTime(static_cast<int>(time));
    }
}

void ClockhairController::SpinToSessionStart(float duration) {
    float played = GameStatsManager::Instance()->GetSessionStatValue(TrackedStats::TIME_PLAYED);
    StartRoutine(SpinToTime(TimeOfDay() - static_cast<int>(played), duration));
}

// Slower in the last second, and always by whole seconds.
Routine ClockhairController::SpinToTime(int targetTime, float duration) {
    constexpr int kSlowness = 10;
    int time = TimeOfDay();
    // Seconds of the day to go back per second: an hour in 2 seconds gives 1800. Less than one per
    // second becomes 0 and the hands jump, which also keeps a zero out of the division below.
    const int rate = static_cast<int>(static_cast<float>(time - targetTime) / duration);
    if (rate <= 0) SetToTime(time = targetTime);  // no way to speak of
    while (time > targetTime) {
        float speed = Mathf::Lerp(static_cast<float>(rate / kSlowness), static_cast<float>(rate),
                                  static_cast<float>(time - targetTime) / static_cast<float>(rate));
        // With less than rate left, speed sinks toward a tenth of it. Rounding up still moves time
        // by at least one while speed and frame time are positive, so the loop comes to its end.
        time -= Mathf::CeilToInt(speed * GameManager::INVARIANT_DELTA_TIME);
        SetToTime(time);
        co_await NextFrame();
    }
}

// --- The screen around it ---

void ClockhairController::UpdateDesat(bool shouldDesat, float desatRadiusUV) {
    m_desatRadius = desatRadiusUV;
    // The routine starts on the change from off to on; later calls just give it a new radius.
    if (std::exchange(m_shouldDesat, shouldDesat) || !shouldDesat) return;
    StartRoutine(HandleDesat());
}

Vector4 ClockhairController::DesatCircle() const {
    return Exploder::GetCenterPointInScreenUV(sprite()->WorldCenter(), 1, m_desatRadius);
}

Routine ClockhairController::HandleDesat() {
    static const ShaderProperty kWaveCenter = "_WaveCenter";
    auto darkness = New<Material>(ShaderCache::Acquire("Orvik/Internal/RadialDesaturateAndDarken"));
    darkness->SetVector(kWaveCenter, DesatCircle());
    Pixelator::Instance()->RegisterAdditionalRenderPass(darkness);
    while (m_shouldDesat) {
        darkness->SetVector(kWaveCenter, DesatCircle());
        co_await NextFrame();
    }
    Pixelator::Instance()->DeregisterAdditionalRenderPass(darkness);
}

Routine ClockhairController::WipeoutDistortionAndFade(float duration) {
    // Lets HandleDesat leave its loop and take its pass off the Pixelator. The duration is merely
    // waited out.
    m_shouldDesat = false;
    co_await Seconds(duration);
}
