/*
 * Gathers the wishes for vibration during a frame and sends one strength per motor to the player's
 * device at its end. Timed wishes wait in a list until their time is up, while sustained ones are
 * kept as a maximum that is cleared each frame and so must be asked for again. EachFrameLate takes
 * the strongest of both and of the camera's shake, and passes it to SetVibration.
 */
#include "core/OrvikTime.h"
#include "engine/input/InputDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/camera/CameraController.h"

// A pad that is laid aside isn't told any more, so it stops at once.
void OrvikInput::SetVibration(float largeMotor, float smallMotor) {
    InputDevice* device = m_activeTombrelActions ? m_activeTombrelActions->Device() : nullptr;
    // The old device is held here until it has been stopped, even if its action set is already
    // gone. Without a set, device is null and only the stopping is left to do.
    const Ref<InputDevice> last = std::exchange(m_vibratingDevice, device);
    if (last && last != device) last->Vibrate(0, 0);
    if (device) device->Vibrate(largeMotor, smallMotor);
}

void OrvikInput::DoVibrationForAllPlayers(Vibration::Time time, Vibration::Strength strength) {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoVibration(time, strength);
}

void OrvikInput::DoVibrationForAllPlayers(Vibration::Time time, float largeMotor, float smallMotor) {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoVibration(time, largeMotor, smallMotor);
}

void OrvikInput::DoSustainedScreenShakeVibration(float magnitude) {
    float strength = Vibration::ConvertFromShakeMagnitude(magnitude);
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoSustainedVibration(strength, strength);
}

void OrvikInput::DoVibration(Vibration::Time time, Vibration::Strength strength) {
    DoVibration(Vibration::ConvertTime(time), strength);
}

void OrvikInput::DoVibration(float time, Vibration::Strength strength) {
    float motors = Vibration::ConvertStrength(strength);
    m_currentVibrations.push_back({time, motors, motors});
}

void OrvikInput::DoVibration(Vibration::Time time, float largeMotor, float smallMotor) {
    m_currentVibrations.push_back({Vibration::ConvertTime(time), largeMotor, smallMotor});
}

void OrvikInput::DoScreenShakeVibration(float time, float magnitude) {
    float motors = Vibration::ConvertFromShakeMagnitude(magnitude);
    m_currentVibrations.push_back({time, motors, motors});
}

void OrvikInput::DoSustainedVibration(Vibration::Strength strength) {
    // Drives the large motor only, whereas a timed vibration of a given Strength drives both.
    DoSustainedVibration(Vibration::ConvertStrength(strength), 0);
}

void OrvikInput::DoSustainedVibration(float largeMotor, float smallMotor) {
    // Calls within a frame don't add up: 0.3 and then 0.5 gives 0.5.
    m_sustainedLargeVibration = std::max(m_sustainedLargeVibration, largeMotor);
    m_sustainedSmallVibration = std::max(m_sustainedSmallVibration, smallMotor);
}

void OrvikInput::EachFrameLate() {
    if (!GameManager::HasInstance()) return;
    GameManager* manager = GameManager::Instance();
    CameraController* camera = manager->MainCameraController();
    float large = 0, small = 0;
    // Here the timed vibrations are dropped for good. In a pause without AllowPausedRumble they
    // are kept with their timers stopped, and go on afterwards.
    if (!GameManager::Options()->RumbleEnabled || manager->IsLoadingLevel()) {
        m_currentVibrations.clear();
    } else if (!manager->IsPaused() || AllowPausedRumble) {
        float shake = camera ? Vibration::ConvertFromShakeMagnitude(camera->ScreenShakeVibration()) : 0;
        large = std::max(m_sustainedLargeVibration, shake);
        small = std::max(m_sustainedSmallVibration, shake);
        float elapsed = manager->IsPaused() ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
        for (TimedVibration& vibration : m_currentVibrations) {
            // Counted before the timer is lowered, so even a time of 0 is felt for one frame. A
            // time of 0.05 at 0.02 per frame lasts three.
            large = std::max(large, vibration.largeMotor);
            small = std::max(small, vibration.smallMotor);
            vibration.timer -= elapsed;
        }
        std::erase_if(m_currentVibrations, [](const TimedVibration& vibration) { return vibration.timer < 0; });
    }
    // Also reached with zeros, which is what stops the motors in a pause or while a level loads.
    SetVibration(large, small);
    if (camera) camera->MarkScreenShakeVibrationDirty();
    m_sustainedLargeVibration = m_sustainedSmallVibration = 0;
}
