/*
 * Gathers what the playtester wants in a frame and passes it on at once. BeginFrame forgets the
 * last frame's wishes, the calls after it state them anew, and EndFrame plays them with thumbs,
 * keys or the pad's device. Only taps outlive a frame, as they are kept with the frame in which
 * they began.
 */
#include "playtest/PlaytestPad.h"

#include "engine/Core.h"
#include "engine/input/InputManager.h"

static constexpr int kPressFrames = 2, kPauseFrames = 8;

void PlaytestPad::BeginFrame() {
    // Both counters start at 0, so this also attaches the pad in the very first frame.
    if (m_hands == PlaytestHands::Pad && m_frame >= m_pluggedIn &&
        std::ranges::count(InputManager::Devices(), m_device) == 0)
        InputManager::Attach(m_device);
    ++m_frame;
    m_walk = m_aim = {};
    m_target.reset();
    m_held.clear();
    // A tap in frame 10 is held in 10 and 11 and stays listed until 18, so the same control can be
    // tapped again from 19 on.
    std::erase_if(m_taps, [this](const Press& press) { return m_frame - press.frame > kPauseFrames; });
}

void PlaytestPad::Tap(InputControlType control) {
    if (std::ranges::find(m_taps, control, &Press::control) == m_taps.end()) m_taps.push_back({control, m_frame});
}

void PlaytestPad::LeadTo(Vector2 target, Vector2 crosshair) {
    constexpr float kThere = 0.5f;
    const Vector2 way = target - crosshair;
    m_target = target;
    if (way.Magnitude() > kThere) m_aim = way.Normalized();
}

void PlaytestPad::Unplug(int frames) {
    InputManager::Detach(m_device);
    m_pluggedIn = m_frame + frames;
}

void PlaytestPad::EndFrame() {
    for (const Press& press : m_taps)
        if (m_frame - press.frame < kPressFrames) m_held.push_back(press.control);
    if (m_hands == PlaytestHands::Thumbs) return m_thumbs.Play(m_walk, m_aim, m_held);
    if (m_hands == PlaytestHands::Keys) return m_keys.Play(m_walk, m_aim, m_target, m_held);
    m_device->SetStick(InputStick::Left, m_walk);
    m_device->SetStick(InputStick::Right, m_aim);
    for (InputControlType control : m_lastHeld)
        if (std::ranges::count(m_held, control) == 0) m_device->SetControl(control, 0);
    for (InputControlType control : m_held) m_device->SetControl(control, 1);
    m_lastHeld = m_held;
}
