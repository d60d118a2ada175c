/*
 * Moves the picture by shakes that each add an offset to one shared sum, m_screenShakeAmount,
 * through ReplaceShake. Timed shakes run as routines until their falloff ends. Continuous ones
 * stay in m_continuousShakes, one for each source, until StopContinuousScreenShake ends them.
 * DoFrameScreenShake starts no routine: its caller keeps the last offset and hands it in again.
 * The strength also goes on as vibration, through UpdateScreenShakeVibration or straight to the
 * input or the player.
 */
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/OrvikUtility_View.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"

using VibrationType = ScreenShakeSettings::VibrationType;

static constexpr float kStrength = 0.5f;  // of every shake that runs by itself

using WindSeeds = std::array<float, 4>;

// A direction that turns like the wind's.
static Vector2 WindDirection(const WindSeeds& seeds, float way) {
    Vector2 wind(Noise::Perlin(seeds[0] + way / 1.073f, seeds[1] + way / 4.8127f),
                 Noise::Perlin(seeds[2] + way / 2.3727f, seeds[3] + way / 0.9812f));
    return (wind * 2 - Vector2::One()).Normalized();
}

struct CameraController::Shake {
    float magnitude, speed, time, falloff;
    Vector2 direction;  // zero to wander
    std::optional<Vector2> origin;
    bool usesCameraVibration;

    // Full until time, then down along a root, slowly at first and steeply at the end. With time
    // 0.2 and falloff 0.4, t = 0.5 gives sqrt(1 - 0.3 / 0.4) = 0.5 of the magnitude. RunShake
    // stops before the root would turn negative.
    float StrengthAt(float t) const { return t > time ? magnitude * std::sqrt(1 - (t - time) / falloff) : magnitude; }
    Vector2 OffsetAt(float t, const WindSeeds& seeds) const {
        float strength = StrengthAt(t);
        // From 0 to 1 and back, each way in magnitude / speed seconds.
        float swing = Mathf::PingPong(t * speed, magnitude) / magnitude;
        // A set direction swings through the middle to the other side; wandering goes only between
        // the strength and zero, as the wind itself turns.
        if (direction != Vector2()) return direction * Mathf::Lerp(strength, -strength, swing);
        return WindDirection(seeds, t * speed) * (strength - strength * swing);
    }
};

float CameraController::ReducedMagnitude(float magnitude, bool isPlayerGun) const {
    // Both cuts multiply: a player's gun of magnitude 1 shakes with 0.3 * 0.75 = 0.225 in reduced
    // co-op.
    if (GameManager::IsLocalCoop() && GameManager::Options()->m_coopScreenShakeReduction) magnitude *= 0.3f;
    return isPlayerGun ? magnitude * 0.75f : magnitude;
}

// Simple vibrations are done at once; true when the shake itself shall be felt.
static bool VibrateSimply(const ScreenShakeSettings& settings) {
    if (settings.vibrationType == VibrationType::Simple)
        OrvikInput::DoVibrationForAllPlayers(settings.simpleVibrationTime, settings.simpleVibrationStrength);
    return settings.vibrationType == VibrationType::Auto;
}

void CameraController::DoScreenShake(const ScreenShakeSettings& s, std::optional<Vector2> shakeOrigin,
                                     bool isPlayerGun) {
    StartRoutine(RunShake({ReducedMagnitude(s.magnitude, isPlayerGun), s.speed, s.time, s.falloff, s.direction,
                           shakeOrigin, VibrateSimply(s)}));
}

void CameraController::DoScreenShake(float magnitude, float shakeSpeed, float time, float falloffTime,
                                     std::optional<Vector2> shakeOrigin) {
    StartRoutine(RunShake({ReducedMagnitude(magnitude, false), shakeSpeed, time, falloffTime, {}, shakeOrigin, true}));
}

void CameraController::DoGunScreenShake(const ScreenShakeSettings& s, Vector2 dir, std::optional<Vector2> shakeOrigin,
                                        PlayerController* playerOwner) {
    bool usesCameraVibration = s.vibrationType != VibrationType::None;
    if (playerOwner) {
        if (s.vibrationType == VibrationType::Simple)
            playerOwner->DoVibration(s.simpleVibrationTime, s.simpleVibrationStrength);
        else if (s.vibrationType == VibrationType::Auto)
            playerOwner->DoScreenShakeVibration(s.time, s.magnitude);
        // With an owner the vibration is his alone, so the shake must not be felt through the
        // camera as well.
        usesCameraVibration = false;
    }
    StartRoutine(RunShake({ReducedMagnitude(s.magnitude, playerOwner != nullptr), s.speed, s.time, s.falloff, dir,
                           shakeOrigin, usesCameraVibration}));
}

void CameraController::DoDelayedScreenShake(const ScreenShakeSettings& s, float delay,
                                            std::optional<Vector2> shakeOrigin) {
    StartRoutine(DelayShake(s, delay, shakeOrigin));
}

// Takes the settings by value, since a reference could dangle by the time the wait is over.
Routine CameraController::DelayShake(ScreenShakeSettings shakesettings, float delay,
                                     std::optional<Vector2> shakeOrigin) {
    co_await Seconds(delay);
    DoScreenShake(shakesettings, shakeOrigin, false);
}

// Each shake takes back what it added in the last frame, so that all of them add up and none leaves a rest.
void CameraController::ReplaceShake(Vector3& last, Vector2 offset) {
    m_screenShakeAmount += Vector3(offset) - last;
    last = offset;
}

Routine CameraController::RunShake(Shake shake) {
    if (shake.origin) {
        float distance = Vector2::Distance(*shake.origin, OrvikUtility::ScreenCenterWorldPoint());
        if (distance > screenShakeDist) co_return;
        float nearness = Mathf::Clamp01(screenShakeCurve.Evaluate(distance / screenShakeDist));
        // Both shrink alike, so a distant swing along a set direction is smaller but takes as long
        // as a near one.
        shake.magnitude *= nearness;
        shake.speed *= nearness;
    }
    // Also met when the curve gives 0 at this distance. OffsetAt divides by the magnitude, so none
    // of 0 may get there.
    if (shake.magnitude == 0) co_return;

    WindSeeds seeds{};
    if (shake.direction == Vector2()) {
        for (float& seed : seeds) seed = Random::Value();
        shake.speed *= 3.75f;
    }
    // The speed is left alone, so a swing takes half as long too: with magnitude 1 and speed 10 it
    // is 0.05 s instead of 0.1.
    shake.magnitude *= kStrength;
    shake.direction = shake.direction.Normalized();

    Vector3 last;
    for (float t = 0; t < shake.time + shake.falloff;) {
        if (GameManager::Instance()->IsPaused()) {
            co_await NextFrame();
            continue;
        }
        Vector2 offset = shake.OffsetAt(t, seeds);
        // Checked before ReplaceShake, since a NaN in the shared sum could never be subtracted out
        // again and would spoil the other shakes too.
        if (std::isnan(offset.x) || std::isnan(offset.y)) break;
        ReplaceShake(last, offset);
        if (shake.usesCameraVibration) UpdateScreenShakeVibration(shake.StrengthAt(t));
        t += GameManager::INVARIANT_DELTA_TIME * CurrentStickyFriction;
        co_await NextFrame();
    }
    ReplaceShake(last, {});
}

void CameraController::DoContinuousScreenShake(const ScreenShakeSettings& s, Component* source, bool isPlayerGun) {
    auto running = std::ranges::find(m_continuousShakes, source, [](auto& s) { return s.source.Identity(); });
    if (running != m_continuousShakes.end()) {
        Log::Warning("Overwriting previous screen shake for {0}", source->Name());
        StopContinuousScreenShake(source);
    }
    // Time and falloff stay 0, as RunContinuousShake keeps full strength and ends only by the
    // flag.
    Shake shake = {ReducedMagnitude(s.magnitude, isPlayerGun), s.speed, 0, 0, s.direction, {}, VibrateSimply(s)};
    m_continuousShakes.push_back({source, RunContinuousShake(shake)});
}

// Stepped by the camera itself, before it finds its place.
Routine CameraController::RunContinuousShake(Shake shake) {
    if (shake.direction == Vector2()) {
        float x = Random::Value() - 0.5f;
        shake.direction = {x, Random::Value() - 0.5f};
    }
    shake.direction = shake.direction.Normalized();
    shake.magnitude *= kStrength;
    Vector3 last;
    float t = 0;
    while (!m_terminateNextContinuousScreenShake) {
        t += GameManager::INVARIANT_DELTA_TIME * CurrentStickyFriction;
        // To one side only, from 0 to the magnitude and back.
        ReplaceShake(last, shake.direction * Mathf::PingPong(t * shake.speed, shake.magnitude));
        if (shake.usesCameraVibration) UpdateScreenShakeVibration(shake.magnitude);
        co_await NextFrame();
    }
    ReplaceShake(last, {});
    // The flag is shared by all continuous shakes; left set, it would end the next one stepped as
    // well.
    m_terminateNextContinuousScreenShake = false;
}

void CameraController::StopContinuousScreenShake(Component* source) {
    auto running = std::ranges::find(m_continuousShakes, source, [](auto& s) { return s.source.Identity(); });
    if (running == m_continuousShakes.end()) return;
    m_terminateNextContinuousScreenShake = true;
    // This last step takes the offset back and clears the flag before another shake is stepped.
    // Erasing the routine first would leave its offset in the sum.
    running->routine.Step();
    m_continuousShakes.erase(running);
}

// Pass the returned offset back in as lastShakeAmount on the next call. A magnitude of 0 gives a
// zero offset and so takes the last one back.
Vector3 CameraController::DoFrameScreenShake(float magnitude, float shakeSpeed, Vector2 direction,
                                             Vector3 lastShakeAmount, float elapsedTime) {
    float way = shakeSpeed * elapsedTime;
    float swing = magnitude > 0 ? Mathf::PingPong(way, magnitude) : 0;
    Vector2 offset = direction * swing;
    if (direction == Vector2())
        offset = WindDirection({0.3141567f, 0.1156832f, 0.7159354f, 0.9315825f}, way) * (magnitude - swing);
    ReplaceShake(lastShakeAmount, offset);
    OrvikInput::DoSustainedScreenShakeVibration(magnitude);
    return lastShakeAmount;
}

void CameraController::UpdateScreenShakeVibration(float newVibration) {
    // The first report after the flag is set starts afresh; later ones keep the strongest, not the
    // sum: 0.2, 0.5 and 0.3 give 0.5.
    if (m_screenShakeVibrationDirty) m_screenShakeVibration = 0;
    m_screenShakeVibrationDirty = false;
    m_screenShakeVibration = std::max(m_screenShakeVibration, newVibration);
}
