/*
 * Runs the touch controls once a frame through BeginFrame. It notes where fingers came down,
 * places the controls that need it, hands each touch to the active controls and then lets them all
 * write to one shared InputDevice. The list of controls and the record of beginnings are static,
 * so both outlast a single manager. The record lets a thumb that stayed down while the controls
 * heard nothing be taken up again where it began. BeginFrame needs its order: controls are placed
 * before they are touched, and the device is released before they submit.
 */
#include "engine/input/TouchManager.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchStickControl.h"
#include "engine/scene/WorldStatic.h"

CLASS(TouchManager, Component, touchCamera, enableTouch);

namespace {
Ref<TouchManager> s_instance;
std::vector<Ref<TouchControl>> s_controls;

// Where a finger came down, also while nothing heard it.
struct Beginning {
    Vector2 place;
    bool isForControls;  // and not for what lay above them
    bool isHeardElsewhere = false;
    std::optional<Vector2> middle = {};  // of the floating stick, which has followed it
};
// By finger id. An entry stays after its finger has lifted and is replaced when that id begins
// again.
std::map<int, Beginning> s_beginnings;
WORLD_STATIC(s_beginnings);

// 0 to 1 from the lower left corner.
Vector2 PointOf(TouchControlAnchor anchor) {
    // The anchors run down each column, from the left column to the right. BottomRight is 8: 8 / 3
    // = 2 gives x = 1, and 8 % 3 = 2 gives y = 0.
    auto index = static_cast<int>(anchor);
    return {static_cast<float>(index / 3) / 2, 1 - static_cast<float>(index % 3) / 2};
}

bool IsForWalking(const TouchControl& control) {
    const auto* stick = As<TouchStickControl>(&control);
    return stick && stick->target == TouchControl::AnalogTarget::LeftStick;
}

bool IsForFire(const TouchControl& control) {
    if (const auto* stick = As<TouchStickControl>(&control))
        return stick->target == TouchControl::AnalogTarget::RightStick4;
    const auto* button = As<TouchButtonControl>(&control);
    return button && button->target == InputControlType::RightBumper;
}

Vector2 ScreenSize() { return Vector2(static_cast<float>(Display::Width()), static_cast<float>(Display::Height())); }
}  // namespace

TouchManager* TouchManager::Instance() { return s_instance; }
InputDevice* TouchManager::Device() const { return m_device; }
const std::vector<Ref<TouchControl>>& TouchManager::TouchControls() { return s_controls; }
bool TouchManager::IsHeld(const Touch& touch) {
    const auto beginning = s_beginnings.find(touch.fingerId);
    // A finger without a record was claimed by TakeNewFingers, or its start was never noted.
    if (beginning == s_beginnings.end() || !beginning->second.isForControls) return true;
    return std::ranges::any_of(s_controls, [&](const TouchControl* control) {
        return control->IsOwn(touch) || (control->IsActive() && control->m_refusedFinger == touch.fingerId);
    });
}
std::vector<Touch> TouchManager::TakeNewFingers() {
    std::vector<Touch> taken;
    for (const Touch& touch : Input::Touches()) {
        // Undoes what BeginFrame noted for this finger, so in later frames it still counts as
        // taken and TakeUpRestingThumbs passes over it.
        if (touch.phase == TouchPhase::Began) s_beginnings.erase(touch.fingerId);
        if (!s_beginnings.contains(touch.fingerId)) taken.push_back(touch);
    }
    return taken;
}
void TouchManager::Add(TouchControl* control) { s_controls.push_back(control); }
void TouchManager::Remove(TouchControl* control) { std::erase(s_controls, control); }

void TouchManager::SetControlsEnabled(bool isEnabled) {
    if (isEnabled == m_areControlsEnabled) return;
    m_areControlsEnabled = isEnabled;
    for (const Ref<TouchControl>& control : s_controls) control->SetEnabled(isEnabled);
}

void TouchManager::WhenEnabled() {
    s_instance = this;
    m_device = New<InputDevice>("Touch controls", InputDeviceKind::TouchScreen);
    InputManager::Attach(m_device);
}

void TouchManager::WhenDisabled() {
    // Each control lets go and refuses its finger, so a thumb still down isn't heard as a mere
    // movement later on.
    for (const Ref<TouchControl>& control : s_controls) control->ForceTouchEnded();
    InputManager::Detach(m_device);
    // Another manager may have been enabled since and must stay the instance.
    if (s_instance == this) s_instance = nullptr;
}

void TouchManager::BeginFrame() {
    Ref<TouchManager> manager = s_instance;
    const bool isHearing = manager && manager->enableTouch && manager->touchCamera && manager->touchCamera->IsEnabled();
    // Noted even without a manager, so that a thumb put down then can be taken up later.
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began)
            s_beginnings[touch.fingerId] = {touch.position, isHearing && !TouchStickControl::IsClickOnIgnoreUI(touch)};
    // This marks every finger on record, also those that came down while the controls were heard.
    // A new Began replaces the record and so clears the mark.
    if (!isHearing && !(manager && manager->leavesPresses))
        for (auto& [finger, beginning] : s_beginnings) beginning.isHeardElsewhere = true;
    if (!manager || !manager->touchCamera) return;
    manager->PlaceControls();
    // True only in the frame in which hearing starts. It comes before RouteTouches, so a thumb
    // that is taken up at its old place gets its present position in the same frame.
    if (!std::exchange(manager->m_isHearing, isHearing) && isHearing) manager->TakeUpRestingThumbs();
    if (manager->enableTouch) manager->RouteTouches();
    // Several controls may move one stick or press one button; those at rest say nothing.
    manager->m_device->ReleaseAll();
    for (const Ref<TouchControl>& control : s_controls) control->Submit(*manager->m_device);
}

void TouchManager::PlaceControls() {
    bool isResized = !(m_screenSize == ScreenSize());
    m_screenSize = ScreenSize();
    for (const Ref<TouchControl>& control : s_controls) {
        // An inactive control keeps its dirty flag and is placed once it is active.
        if ((!control->m_isDirty && !isResized) || !control->IsActive()) continue;
        control->m_isDirty = false;
        // Has to come before Configure, since a stick takes its rest position from the transform
        // there.
        control->transform()->SetPosition(ToWorldPosition(*control));
        control->Configure();
    }
}

void TouchManager::RouteTouches() {
    for (const Touch& touch : Input::Touches()) {
        // Settled before any control hears the touch, so all of them get the same answer for this
        // finger.
        m_isFingerFree = !IsHeld(touch);
        // A copy, because a control that reacts may cause others to be added or removed, which
        // would break a loop over s_controls itself.
        std::vector<Ref<TouchControl>> controls = s_controls;
        for (const Ref<TouchControl>& control : controls) {
            if (control && control->IsActive()) control->Hear(touch);
        }
    }
    // Once all touches are routed, the middle of each dragged ring is saved with its finger.
    // TakeUpRestingThumbs gives it back, as the place where the finger came down no longer tells
    // where the ring had got to.
    for (const TouchControl* control : s_controls) {
        const auto* stick = As<TouchStickControl>(control);
        if (!stick || !stick->allowDragging || !control->m_touch) continue;
        const auto beginning = s_beginnings.find(control->m_touch->fingerId);
        if (beginning != s_beginnings.end()) beginning->second.middle = stick->Middle();
    }
}

// Who has kept his thumb on the stick all the while walks on at once and the same way, as with a key or a pad. He fires
// on only if nothing else has heard that thumb.
void TouchManager::TakeUpRestingThumbs() {
    for (const Ref<TouchControl>& control : s_controls) {
        const bool isForFire = IsForFire(*control);
        if ((!isForFire && !IsForWalking(*control)) || !control->IsActive()) continue;
        for (Touch touch : Input::Touches()) {
            const auto beginning = s_beginnings.find(touch.fingerId);
            // A finger that begins in this frame is left to RouteTouches, which would otherwise
            // deliver its Began a second time.
            if (touch.phase == TouchPhase::Began || touch.IsOver() || beginning == s_beginnings.end()) continue;
            if (isForFire && beginning->second.isHeardElsewhere) continue;
            // Began also gets past a refusal in Hear, where a movement would be dropped.
            touch.phase = TouchPhase::Began;
            touch.position = beginning->second.place;
            control->Hear(touch);
            auto* stick = As<TouchStickControl>(control.Get());
            if (stick && control->IsOwn(touch) && beginning->second.middle) stick->FloatTo(*beginning->second.middle);
        }
    }
}

Vector2 TouchManager::ScreenToWorld(Vector2 pixels) const { return touchCamera->ScreenToWorld(pixels); }

float TouchManager::PixelToWorld() const {
    // The camera shows twice its orthographicSize in height. With a size of 5 and 1000 pixels, one
    // pixel is 0.01 units. At least one pixel is assumed, to avoid dividing by zero.
    return touchCamera->orthographicSize * 2 / static_cast<float>(std::max(touchCamera->PixelHeight(), 1));
}

Vector2 TouchManager::ToPixels(Vector2 size, TouchUnitType unit, bool lockAspectRatio) const {
    if (unit == TouchUnitType::Pixels) return size;
    Vector2 screen = ScreenSize();
    float shorter = std::min(screen.x, screen.y);
    // On a screen of 1920 by 1080, 10 percent both ways is 108 by 108 pixels with the aspect
    // locked and 192 by 108 without.
    return size * (lockAspectRatio ? Vector2(shorter, shorter) : screen) / 100;
}

Vector2 TouchManager::ToWorldSize(Vector2 size, TouchUnitType unit, bool lockAspectRatio) const {
    return ToPixels(size, unit, lockAspectRatio) * PixelToWorld();
}

Vector2 TouchManager::ToWorldPosition(const TouchControl& control) const {
    Vector2 offset = ToPixels(control.offset, control.offsetUnitType, control.lockAspectRatio);
    const bool isPlacedByPlayer = control.offsetUnitType == TouchUnitType::Pixels;
    // Offsets in pixels start from the whole screen, those in percent from the safe area, though
    // their percent are still of the whole screen. If both areas are 1920 by 1080, BottomRight
    // with a locked offset of (-10, 10) percent lies at pixel (1812, 108).
    const Rect screen = isPlacedByPlayer ? Rect({}, ScreenSize()) : Display::SafeArea();
    return ScreenToWorld(screen.Min() + PointOf(control.anchor) * screen.Size() + offset);
}

Rect TouchManager::ToWorldRect(const Rect& area, TouchUnitType unit) const {
    // The corners go through the camera one by one, so its position counts, which a mere size from
    // ToWorldSize leaves out.
    return Rect::FromMinMax(ScreenToWorld(ToPixels(area.Min(), unit, false)),
                            ScreenToWorld(ToPixels(area.Max(), unit, false)));
}
