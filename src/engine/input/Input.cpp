/*
 * Gathers what InputFeed is told between frames and turns it into the state that Input reads
 * during a frame. Feed calls write next values, pending edges of buttons and a list of fingers;
 * InputFeed::BeginFrame moves these into the fields that Input returns, which then stay as they
 * are until the next BeginFrame or Reset. Touches are advanced first, because the finger that
 * drives the mouse feeds it through the same calls as a real one. All of this shares s_state,
 * which has no lock, so feeding, reading and BeginFrame belong on one thread.
 */
#include "engine/input/Input.h"

#include <array>

#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/scene/Time.h"

namespace {
class Button {
public:
    bool isHeld = false, wasPressed = false, wasReleased = false;

    void Set(bool isDown) {
        // A repeated down changes nothing, so holding a key gives one press. Both edges can be
        // pending at once: down and up between two frames leave m_isDown false, yet BeginFrame
        // then reports wasPressed and wasReleased while isHeld is false.
        if (isDown == m_isDown) return;
        m_isDown = isDown;
        (isDown ? m_goesDown : m_goesUp) = true;
    }
    void BeginFrame() {
        isHeld = m_isDown;
        wasPressed = std::exchange(m_goesDown, false);
        wasReleased = std::exchange(m_goesUp, false);
        // Repeats count from isHeld alone, so a press that is over before the frame never reaches
        // m_repeat. That is why WasPressedRepeatingSince asks wasPressed as well.
        m_repeat.AdvancePress(isHeld);
    }
    bool WasPressedRepeatingSince(float seconds) const {
        return wasPressed || m_repeat.WasPressedRepeatingSince(seconds);
    }

private:
    struct Repeat : Pressable {
        using Pressable::AdvancePress;
    };
    Repeat m_repeat;
    bool m_isDown = false, m_goesDown = false, m_goesUp = false;
};

struct Finger {
    Touch touch;
    Vector2 nextPosition;
    float nextPressure = 1;
    // When the phase was last anything but Stationary; deltaTime counts from here.
    double lastChange = 0;
    // Set once Began has been handed out. Until then the finger can neither end nor be removed.
    bool isReported = false;
    bool isEnding = false;
    bool isCanceled = false;
};

struct Tap {
    Vector2 position;
    // Negative until there has been a tap, so the first one counts as 1.
    double time = -1;
    int count = 0;
};

constexpr int kButtonCount = 5;
constexpr double kDoubleTapSeconds = 0.3;
constexpr float kDoubleTapPixels = 40;

struct State {
    std::array<Button, kKeyCount> keys;
    std::array<Button, kButtonCount> buttons;
    Vector2 mouse, nextMouse, mouseMovement;
    float wheel = 0, nextWheel = 0;
    std::string text, nextText;
    std::string composed, nextComposed;

    std::vector<Finger> fingers;
    std::vector<Touch> touches;
    Tap lastTap;
    // The id of the finger that drives the mouse, or -1.
    int mouseFinger = -1;
};
State s_state;
bool s_isMouseFromTouches = true;

const Button& KeyOf(KeyCode key) {
    // Keys outside the array get a button that is never pressed. A negative value becomes a huge
    // size_t and ends up here too.
    static const Button none;
    auto index = static_cast<size_t>(key);
    return index < s_state.keys.size() ? s_state.keys[index] : none;
}

const Button& ButtonOf(int button) {
    static const Button none;
    return button >= 0 && button < kButtonCount ? s_state.buttons[button] : none;
}

template <class Accept>
bool AnyButton(Accept accept) {
    return std::ranges::any_of(s_state.keys, accept) || std::ranges::any_of(s_state.buttons, accept);
}

Finger* FindFinger(int id) {
    // An id can be in the list more than once, as touches that are ending and a new one. At most
    // one of them isn't ending, since TouchDown ends the old one first.
    for (Finger& finger : s_state.fingers)
        if (finger.touch.fingerId == id && !finger.isEnding) return &finger;
    return nullptr;
}

int CountTap(Vector2 position) {
    Tap& last = s_state.lastTap;
    // Each tap is measured against the one before it, not the first: on one spot, taps at 1.0, 1.2
    // and 1.4 seconds count 1, 2 and 3, and another at 1.8 starts again at 1.
    bool isNext = last.time >= 0 && Time::SecondsSinceStart() - last.time <= kDoubleTapSeconds &&
                  Vector2::Distance(last.position, position) <= kDoubleTapPixels;
    last = {position, Time::SecondsSinceStart(), isNext ? last.count + 1 : 1};
    return last.count;
}

// A finger begins in one frame and ends in a later one at the earliest, however short the touch was.
void Advance(Finger& finger) {
    Touch& touch = finger.touch;
    double now = Time::SecondsSinceStart();
    // What a finger moved before its first report is dropped: it begins at its newest position,
    // without a delta.
    touch.deltaPosition = finger.isReported ? finger.nextPosition - touch.position : Vector2();
    touch.position = finger.nextPosition;
    touch.pressure = finger.nextPressure;
    if (!finger.isReported)
        touch.phase = TouchPhase::Began;
    else if (finger.isEnding)
        touch.phase = finger.isCanceled ? TouchPhase::Canceled : TouchPhase::Ended;
    else
        touch.phase = touch.deltaPosition == Vector2() ? TouchPhase::Stationary : TouchPhase::Moved;
    // A finger that rests for some frames and then moves gets the whole rest in its deltaTime.
    touch.deltaTime = finger.isReported ? static_cast<float>(now - finger.lastChange) : 0;
    if (touch.phase != TouchPhase::Stationary) finger.lastChange = now;
    finger.isReported = true;
}

void AdvanceTouches() {
    // Touches that are over have been visible for one frame by now. They go before the loop, so
    // that a waiting finger with the same id can begin in this frame.
    std::erase_if(s_state.fingers, [](const Finger& finger) { return finger.isReported && finger.touch.IsOver(); });
    s_state.touches.clear();
    for (Finger& finger : s_state.fingers) {
        // The same finger, down again before its last touch has ended, waits for its turn.
        int id = finger.touch.fingerId;
        if (std::ranges::any_of(s_state.touches, [id](const Touch& touch) { return touch.fingerId == id; })) continue;
        Advance(finger);
        s_state.touches.push_back(finger.touch);
    }
}

void MoveMouseByTouches() {
    for (const Touch& touch : s_state.touches) {
        // Only a touch that begins can take the mouse, and only while no other has it. Switching
        // the setting off later doesn't take it away: the finger keeps the mouse to its end, so
        // the button is let go of.
        if (s_state.mouseFinger < 0 && touch.phase == TouchPhase::Began && s_isMouseFromTouches) {
            s_state.mouseFinger = touch.fingerId;
            InputFeed::MouseButton(0, true);
        }
        if (touch.fingerId != s_state.mouseFinger) continue;
        InputFeed::MoveMouse(touch.position);
        if (!touch.IsOver()) continue;
        // From here on, a touch further down the list that begins in this same frame can take the
        // mouse.
        s_state.mouseFinger = -1;
        InputFeed::MouseButton(0, false);
    }
}
}  // namespace

bool Input::IsKeyHeld(KeyCode key) { return KeyOf(key).isHeld; }
bool Input::WasKeyPressed(KeyCode key) { return KeyOf(key).wasPressed; }
bool Input::WasKeyReleased(KeyCode key) { return KeyOf(key).wasReleased; }
bool Input::WasKeyPressedRepeating(KeyCode key, float openSeconds) {
    return KeyOf(key).WasPressedRepeatingSince(openSeconds);
}
bool Input::IsMouseButtonHeld(int button) { return ButtonOf(button).isHeld; }
bool Input::WasMouseButtonPressed(int button) { return ButtonOf(button).wasPressed; }
bool Input::WasMouseButtonReleased(int button) { return ButtonOf(button).wasReleased; }
Vector2 Input::MousePosition() { return s_state.mouse; }
Vector2 Input::MouseMovement() { return s_state.mouseMovement; }
float Input::MouseWheel() { return s_state.wheel; }

bool Input::IsAnythingHeld() {
    return AnyButton([](const Button& button) { return button.isHeld; });
}
// With some keys players reach the system: another program, the whole screen, a picture of it.
bool Input::WasAnythingPressed() {
    using enum KeyCode;
    // One of these, held or just pressed, hides all other presses: Alt and Tab together give
    // false.
    for (const KeyCode key : {LeftAlt, RightAlt, LeftCommand, RightCommand, Print})
        if (IsKeyHeld(key) || WasKeyPressed(key)) return false;
    return AnyButton([](const Button& button) { return button.wasPressed; });
}

const std::string& Input::TypedText() { return s_state.text; }
const std::string& Input::ComposedText() { return s_state.composed; }
std::vector<std::string> Input::PadNames() {
    std::vector<std::string> names;
    for (const Ref<InputDevice>& device : InputManager::Devices())
        if (device->Kind() != InputDeviceKind::TouchScreen) names.push_back(device->Name());
    return names;
}

const std::vector<Touch>& Input::Touches() { return s_state.touches; }
bool Input::IsMouseFromTouches() { return s_isMouseFromTouches; }
void Input::SetMouseFromTouches(bool isOn) { s_isMouseFromTouches = isOn; }

void InputFeed::Key(KeyCode key, bool isDown) {
    auto index = static_cast<size_t>(key);
    if (key == KeyCode::None || index >= s_state.keys.size()) return;
    // Set ignores a second down, but the text below doesn't: each repeat of Backspace that the
    // system sends writes another \b.
    s_state.keys[index].Set(isDown);
    // The two keys that write but give no text of their own.
    if (isDown && key == KeyCode::Backspace) Text("\b");
    if (isDown && key == KeyCode::Return) Text("\n");
}

void InputFeed::Text(std::string_view text) {
    s_state.nextText += text;
    s_state.nextComposed.clear();
}
void InputFeed::Compose(std::string_view text) { s_state.nextComposed = text; }
void InputFeed::MoveMouse(Vector2 position) { s_state.nextMouse = position; }

void InputFeed::MouseButton(int button, bool isDown) {
    if (button >= 0 && button < kButtonCount) s_state.buttons[button].Set(isDown);
}

void InputFeed::MouseWheel(float steps) { s_state.nextWheel += steps; }

void InputFeed::TouchDown(int finger, Vector2 position, float pressure) {
    // Keeps one live finger for each id when a down comes without an up before it. If no such
    // finger is down, this does nothing.
    TouchUp(finger);
    Touch touch{.fingerId = finger, .position = position, .tapCount = CountTap(position)};
    s_state.fingers.push_back({.touch = touch, .nextPosition = position, .nextPressure = pressure});
}

void InputFeed::TouchMove(int finger, Vector2 position, float pressure) {
    Finger* found = FindFinger(finger);
    if (!found) return;
    found->nextPosition = position;
    found->nextPressure = pressure;
}

void InputFeed::TouchUp(int finger, bool isCanceled) {
    Finger* found = FindFinger(finger);
    if (!found) return;
    found->isEnding = true;
    found->isCanceled = isCanceled;
}

void InputFeed::ReleaseAll() {
    for (Button& key : s_state.keys) key.Set(false);
    for (Button& button : s_state.buttons) button.Set(false);
    // Canceled rather than ended, so that it can be told from a finger that was lifted. TouchUp
    // only marks the finger, so the list doesn't change under the loop, and one that is ending
    // already keeps its own phase.
    for (Finger& finger : s_state.fingers) TouchUp(finger.touch.fingerId, true);
}

void InputFeed::BeginFrame() {
    // Both touch steps feed nextMouse and button 0, so they come before the buttons and the mouse
    // advance. Otherwise a touch would press the mouse button one frame late.
    AdvanceTouches();
    MoveMouseByTouches();
    for (Button& key : s_state.keys) key.BeginFrame();
    for (Button& button : s_state.buttons) button.BeginFrame();
    // Needs the old position, so it comes before the mouse is overwritten.
    s_state.mouseMovement = s_state.nextMouse - s_state.mouse;
    s_state.mouse = s_state.nextMouse;
    s_state.wheel = std::exchange(s_state.nextWheel, 0);
    s_state.text = std::exchange(s_state.nextText, {});
    // Copied, not emptied as the text is: a composition stays until Compose or Text changes it.
    s_state.composed = s_state.nextComposed;
}

void InputFeed::Reset() {
    // Held keys are forgotten without a release, and their next down counts as a new press.
    s_state = {};
    s_isMouseFromTouches = true;
}
