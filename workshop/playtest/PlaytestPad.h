#pragma once
#include "engine/core/Dictionary.h"
#include "engine/input/InputControlType.h"
#include "engine/input/InputDevice.h"
#include "playtest/PlaytestHands.h"
#include "playtest/PlaytestKeys.h"
#include "playtest/PlaytestThumbs.h"

// The pad in the playtester's hands, or what he does with thumbs or keys instead. What isn't held anew in a frame is
// let go.
class PlaytestPad {
public:
    explicit PlaytestPad(const std::string& name, PlaytestHands hands = PlaytestHands::Pad)
        : m_device(New<InputDevice>(name)), m_hands(hands) {}

    void BeginFrame();
    void Walk(Vector2 direction) { m_walk = direction; }
    void Aim(Vector2 direction) { m_aim = direction; }
    // Leads a crosshair there from where it is: a mouse goes there at once.
    void LeadTo(Vector2 target, Vector2 crosshair);
    void Hold(InputControlType control) { m_held.push_back(control); }
    // A press of two frames, unless it was let go only just now.
    void Tap(InputControlType control);
    // Pulls the plug for so many frames.
    void Unplug(int frames);
    // To the device, after all has been said.
    void EndFrame();

    Vector2 Walking() const { return m_walk; }
    std::string Summary() const { return m_hands == PlaytestHands::Thumbs ? m_thumbs.Summary() : ""; }

private:
    struct Press {
        InputControlType control;
        int frame;
    };

    Ref<InputDevice> m_device;
    PlaytestThumbs m_thumbs;
    PlaytestKeys m_keys;
    PlaytestHands m_hands;
    int m_frame = 0;
    int m_pluggedIn = 0;  // the frame in which it comes back
    Vector2 m_walk, m_aim;
    std::optional<Vector2> m_target;  // of a crosshair
    std::vector<InputControlType> m_held, m_lastHeld;
    std::vector<Press> m_taps;
};
