#pragma once
#include "engine/input/TouchControl.h"

class Camera;

// Hands the touches of the screen to the controls on it and makes one device of them all. The controls lie before a
// camera of their own.
class TouchManager : public Component {
public:
    Ref<Camera> touchCamera;
    // While off, controls get no touches.
    bool enableTouch = true;
    // Whether what has hidden the controls leaves presses to the game. Thumbs that rest on them fire afterwards, too.
    bool leavesPresses = false;

    // Null while there is none.
    static TouchManager* Instance();
    InputDevice* Device() const;

    // All that exist, in the order of their creation.
    static const std::vector<Ref<TouchControl>>& TouchControls();
    // For what lies above the controls, each frame: the fingers that came down on it. They are no thumbs on a stick
    // however long they stay, and a thumb that rests on one is none of them.
    static std::vector<Touch> TakeNewFingers();
    // Whether the controls are there to be touched; who can't see them presses no buttons.
    bool IsHearing() const { return m_isHearing; }
    // Whether the finger that they hear now may slide onto buttons, of which two may share a place.
    bool IsFingerFree() const { return m_isFingerFree; }
    bool ControlsEnabled() const { return m_areControlsEnabled; }
    void SetControlsEnabled(bool isEnabled);

    Vector2 ScreenToWorld(Vector2 pixels) const;
    // The length of a pixel in the world of the controls.
    float PixelToWorld() const;
    Vector2 ToWorldSize(Vector2 size, TouchUnitType unit, bool lockAspectRatio) const;
    Vector2 ToWorldPosition(const TouchControl& control) const;
    // From a rectangle whose percent are those of the screen.
    Rect ToWorldRect(const Rect& area, TouchUnitType unit) const;

    void WhenEnabled() override;
    void WhenDisabled() override;

    // The engine's: before the devices are read.
    static void BeginFrame();

private:
    friend class TouchControl;

    static void Add(TouchControl* control);
    static void Remove(TouchControl* control);
    // Whether a control has taken that finger, or it came down for something else.
    static bool IsHeld(const Touch& touch);
    void PlaceControls();
    void RouteTouches();
    void TakeUpRestingThumbs();
    Vector2 ToPixels(Vector2 size, TouchUnitType unit, bool lockAspectRatio) const;

    Ref<InputDevice> m_device;
    Vector2 m_screenSize;
    bool m_areControlsEnabled = true;
    bool m_isHearing = false;
    bool m_isFingerFree = false;
};
