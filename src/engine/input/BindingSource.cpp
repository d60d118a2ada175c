/*
 * Reads how strongly a key combination, mouse control or device control is used, names it for
 * people and turns it into text and back. The type decides which of the other fields counts. Value
 * asks the global input for keys and the mouse, and the given device for the rest. ToText and
 * FromText belong together: both use the enum names, so a change to one needs the same in the
 * other.
 */
#include "engine/input/BindingSource.h"

#include <sstream>

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/MousePress.h"
#include "engine/platform/Keyboard.h"
#include "engine/platform/ScreenKeyboard.h"

namespace {
// "LeftShift" becomes "Left Shift".
std::string SplitWords(std::string_view name) {
    // A space goes in only after a small letter: "Button4" becomes "Button 4", while "F10" stays
    // whole.
    std::string text;
    for (char c : name) {
        bool isNewWord = (std::isupper(c) || std::isdigit(c)) && !text.empty() && std::islower(text.back());
        if (isNewWord) text += ' ';
        text += c;
    }
    return text;
}

// The keyboard's label goes first. For the digit keys the code itself is taken as the character,
// so that "Key0" doesn't show.
std::string NameOf(KeyCode key) {
    if (std::string label = Keyboard::LabelOf(key); !label.empty()) return label;
    if (key >= KeyCode::Key0 && key <= KeyCode::Key9) return std::string(1, static_cast<char>(key));
    return SplitWords(ToText(key));
}

// Movement is measured against 10 pixels: 4 to the right give 0.4 for Right and, cut at zero, 0
// for Left; 25 give 1.
float ValueOf(MouseControl control) {
    constexpr float pixelsForFullForce = 10;
    Vector2 movement = Input::MouseMovement() / pixelsForFullForce;
    auto force = [](float value) { return std::clamp(value, 0.0f, 1.0f); };
    // The press counts as well as the hold, so a click that starts and ends within one frame isn't
    // lost.
    auto button = [](int index) {
        return Input::IsMouseButtonHeld(index) || Input::WasMouseButtonPressed(index) ? 1.0f : 0.0f;
    };
    switch (control) {
        case MouseControl::None: return 0;
        // A press on a widget belongs to the widget and doesn't drive an action as well.
        case MouseControl::LeftButton: return MousePress::isOnWidget ? 0 : button(0);
        case MouseControl::RightButton: return button(1);
        case MouseControl::MiddleButton: return button(2);
        case MouseControl::Button4: return button(3);
        case MouseControl::Button5: return button(4);
        case MouseControl::ScrollWheelUp: return force(Input::MouseWheel());
        case MouseControl::ScrollWheelDown: return force(-Input::MouseWheel());
        case MouseControl::Left: return force(-movement.x);
        case MouseControl::Right: return force(movement.x);
        case MouseControl::Up: return force(movement.y);
        case MouseControl::Down: return force(-movement.y);
    }
    return 0;
}

// An empty list must be ruled out first, since all_of is true for it. A key that the screen
// keyboard took doesn't count, and one such key is enough to make the whole combination fail.
bool AreHeld(const std::vector<KeyCode>& keys) {
    auto isHeld = [](KeyCode key) {
        return (Input::IsKeyHeld(key) || Input::WasKeyPressed(key)) && !ScreenKeyboard::Took(key);
    };
    return !keys.empty() && std::ranges::all_of(keys, isHeld);
}
}  // namespace

// The conversion from a control marks the source as one of a known device, so the type is set
// afterwards.
BindingSource BindingSource::OfUnknownDevice(InputControlType control) {
    BindingSource source = control;
    source.type = BindingSourceType::UnknownDeviceBindingSource;
    return source;
}

std::string BindingSource::Name() const {
    // The leading colons reach the function for enums, which the member ToText would hide
    // otherwise.
    if (type == BindingSourceType::MouseBindingSource) return "Mouse " + SplitWords(::ToText(mouseControl));
    if (type != BindingSourceType::KeyBindingSource) return ::ToText(control);
    std::string text;
    for (KeyCode key : keys) text += (text.empty() ? "" : " ") + NameOf(key);
    return text;
}

// Keys and the mouse give their value without a device, and isRaw makes no difference to them.
float BindingSource::Value(const InputDevice* device, bool isRaw) const {
    switch (type) {
        case BindingSourceType::None: return 0;
        case BindingSourceType::KeyBindingSource: return AreHeld(keys) ? 1 : 0;
        case BindingSourceType::MouseBindingSource: return ValueOf(mouseControl);
        case BindingSourceType::DeviceBindingSource:
        case BindingSourceType::UnknownDeviceBindingSource: break;
    }
    // The kinds must agree: a binding for unknown devices gives 0 on a known pad, and the other
    // way round.
    bool isForUnknown = type == BindingSourceType::UnknownDeviceBindingSource;
    if (!device || isForUnknown != (device->Kind() == InputDeviceKind::UnknownPad)) return 0;
    return isRaw ? device->RawValue(control) : device->Control(control).Value();
}

std::string BindingSource::ToText() const {
    switch (type) {
        case BindingSourceType::None: return {};
        case BindingSourceType::DeviceBindingSource: return "device " + ::ToText(control);
        case BindingSourceType::UnknownDeviceBindingSource: return "unknown " + ::ToText(control);
        case BindingSourceType::MouseBindingSource: return "mouse " + ::ToText(mouseControl);
        case BindingSourceType::KeyBindingSource: break;
    }
    // Writes enum names and not the labels that Name shows, because FromText can read just the
    // former.
    std::string text = "key";
    for (KeyCode key : keys) text += ' ' + ::ToText(key);
    return text;
}

// The first word gives the kind and the others the names. Whatever can't be read ends as a source
// of type None, without an exception; so does the empty text that ToText writes for None.
BindingSource BindingSource::FromText(std::string_view text) {
    std::istringstream words{std::string(text)};
    std::string kind, name;
    words >> kind;
    std::vector<std::string> names(std::istream_iterator<std::string>(words), {});
    if (names.empty()) return {};
    if (kind == "key") {
        std::vector<KeyCode> keys;
        // A name that isn't known becomes None, and a single None discards the whole combination.
        // Dropping the word alone would turn "key LeftControl" and an unknown name into a binding
        // to LeftControl.
        for (const std::string& key : names) keys.push_back(ParseEnum<KeyCode>(key).value_or(KeyCode::None));
        return std::ranges::count(keys, KeyCode::None) == 0 ? BindingSource(std::move(keys)) : BindingSource();
    }
    if (kind == "mouse") {
        auto control = ParseEnum<MouseControl>(names[0]);
        return control ? BindingSource(*control) : BindingSource();
    }
    // Mouse and device sources have one name; further words are ignored.
    auto control = ParseEnum<InputControlType>(names[0]);
    if (!control) return {};
    if (kind == "device") return *control;
    return kind == "unknown" ? OfUnknownDevice(*control) : BindingSource();
}
