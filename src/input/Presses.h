#pragma once
#include <span>
#include <vector>

#include "core/Overlays.h"
#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Vector.h"

class InputDevice;
class OrvikInput;
class PlayerController;

// What somebody's own devices say in this frame to what lies at one place above the game: nothing while something else
// lies over that. Of two players on one device, only one has keyboard, mouse and touch screen; a run asks the player
// whom it means, and only menus hear everybody.
class Presses {
public:
    static Presses Of(const PlayerController& player);
    static Presses Of(const OrvikInput& player, OverlayPlace place = OverlayPlace::Speech) {
        return {&player, Overlays::Hears(place)};
    }
    static Presses OfAll(OverlayPlace place) { return {nullptr, Overlays::Hears(place)}; }
    static Presses OfAll(const Overlay& window) { return {nullptr, window.Hears()}; }

    bool Has(KeyCode key) const;
    bool HasAny(std::span<const KeyCode> keys) const;
    bool IsHeld(KeyCode key) const;
    // Of a pad.
    bool Has(InputControlType button) const;
    bool IsHeld(InputControlType button) const;
    bool WasLetGo(InputControlType button) const;
    // Where the left mouse button went down, or fingers, in pixels of the screen.
    std::vector<Vector2> Clicks() const;
    // A key, a button of the mouse, or a finger.
    bool HasKeyOrClick() const;
    // The same, or a button of a pad. Its sticks may still be steering.
    bool HasAnyButton() const;
    // With sticks.
    bool HasAnything() const;
    // Escape, or a pad's button that leads back.
    bool HasCancel() const;
    // A key, a button of the mouse, or a finger.
    bool IsAnythingHeld() const;
    // The one he plays with, which may be the touch screen's controls; of all, the one that was used last. May be null.
    InputDevice* Pad() const;

private:
    Presses(const OrvikInput* player, bool isHeard) : m_player(player), m_isHeard(isHeard) {}
    bool HasKeyboard() const;
    // While he writes, they belong to his text.
    bool HasKeys() const;

    const OrvikInput* m_player;  // null for everybody
    bool m_isHeard;
};
