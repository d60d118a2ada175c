/*
 * Translates between SDL's scancodes, which are places on the keyboard, and key codes, and asks
 * the layout what is written at those places. One table serves KeyAt directly and PlaceOf as a
 * search backwards. LabelOf goes from key to place to sign, KeyThatWrites from sign to place to
 * key. Without a window the first gives no label and the second returns what it was given.
 */
#include "engine/platform/Keyboard.h"

#include <SDL2/SDL.h>

#include <array>

#include "engine/gfx/Display.h"
#include "engine/text/Utf8.h"

namespace {
// The keys that don't come in runs. Two places may share a key, as with Backslash, and 0 stands
// here because SDL numbers its place after that of 9.
constexpr struct {
    SDL_Scancode place;
    KeyCode key;
} kKeys[] = {
    {SDL_SCANCODE_BACKSPACE, KeyCode::Backspace},
    {SDL_SCANCODE_TAB, KeyCode::Tab},
    {SDL_SCANCODE_RETURN, KeyCode::Return},
    {SDL_SCANCODE_ESCAPE, KeyCode::Escape},
    {SDL_SCANCODE_SPACE, KeyCode::Space},
    {SDL_SCANCODE_APOSTROPHE, KeyCode::Quote},
    {SDL_SCANCODE_COMMA, KeyCode::Comma},
    {SDL_SCANCODE_MINUS, KeyCode::Minus},
    {SDL_SCANCODE_PERIOD, KeyCode::Period},
    {SDL_SCANCODE_SLASH, KeyCode::Slash},
    {SDL_SCANCODE_SEMICOLON, KeyCode::Semicolon},
    {SDL_SCANCODE_EQUALS, KeyCode::Equals},
    {SDL_SCANCODE_LEFTBRACKET, KeyCode::LeftBracket},
    {SDL_SCANCODE_BACKSLASH, KeyCode::Backslash},
    {SDL_SCANCODE_NONUSHASH, KeyCode::Backslash},
    {SDL_SCANCODE_RIGHTBRACKET, KeyCode::RightBracket},
    {SDL_SCANCODE_GRAVE, KeyCode::Backquote},
    {SDL_SCANCODE_DELETE, KeyCode::Delete},
    {SDL_SCANCODE_UP, KeyCode::UpArrow},
    {SDL_SCANCODE_DOWN, KeyCode::DownArrow},
    {SDL_SCANCODE_LEFT, KeyCode::LeftArrow},
    {SDL_SCANCODE_RIGHT, KeyCode::RightArrow},
    {SDL_SCANCODE_INSERT, KeyCode::Insert},
    {SDL_SCANCODE_HOME, KeyCode::Home},
    {SDL_SCANCODE_END, KeyCode::End},
    {SDL_SCANCODE_PAGEUP, KeyCode::PageUp},
    {SDL_SCANCODE_PAGEDOWN, KeyCode::PageDown},
    {SDL_SCANCODE_KP_0, KeyCode::Pad0},
    {SDL_SCANCODE_KP_PERIOD, KeyCode::PadPeriod},
    {SDL_SCANCODE_KP_DIVIDE, KeyCode::PadDivide},
    {SDL_SCANCODE_KP_MULTIPLY, KeyCode::PadMultiply},
    {SDL_SCANCODE_KP_MINUS, KeyCode::PadMinus},
    {SDL_SCANCODE_KP_PLUS, KeyCode::PadPlus},
    {SDL_SCANCODE_KP_ENTER, KeyCode::PadEnter},
    {SDL_SCANCODE_KP_EQUALS, KeyCode::PadEquals},
    {SDL_SCANCODE_NUMLOCKCLEAR, KeyCode::Numlock},
    {SDL_SCANCODE_CAPSLOCK, KeyCode::CapsLock},
    {SDL_SCANCODE_SCROLLLOCK, KeyCode::ScrollLock},
    {SDL_SCANCODE_LSHIFT, KeyCode::LeftShift},
    {SDL_SCANCODE_RSHIFT, KeyCode::RightShift},
    {SDL_SCANCODE_LCTRL, KeyCode::LeftControl},
    {SDL_SCANCODE_RCTRL, KeyCode::RightControl},
    {SDL_SCANCODE_LALT, KeyCode::LeftAlt},
    {SDL_SCANCODE_RALT, KeyCode::RightAlt},
    {SDL_SCANCODE_LGUI, KeyCode::LeftCommand},
    {SDL_SCANCODE_RGUI, KeyCode::RightCommand},
    {SDL_SCANCODE_PRINTSCREEN, KeyCode::Print},
    {SDL_SCANCODE_APPLICATION, KeyCode::Menu},
    {SDL_SCANCODE_PAUSE, KeyCode::Pause},
    {SDL_SCANCODE_CLEAR, KeyCode::Clear},
    {SDL_SCANCODE_0, KeyCode::Key0},
};

std::array<KeyCode, SDL_NUM_SCANCODES> KeysByPlace() {
    std::array<KeyCode, SDL_NUM_SCANCODES> keys{};
    // Works only where scancodes and key codes both go up without a gap: SDL_SCANCODE_C is two
    // after A and gets KeyCode::A plus 2.
    auto fill = [&](SDL_Scancode from, SDL_Scancode to, KeyCode first) {
        for (int i = 0; i <= to - from; ++i) keys[from + i] = static_cast<KeyCode>(static_cast<int>(first) + i);
    };
    for (const auto& [place, key] : kKeys) keys[place] = key;
    fill(SDL_SCANCODE_A, SDL_SCANCODE_Z, KeyCode::A);
    fill(SDL_SCANCODE_1, SDL_SCANCODE_9, KeyCode::Key1);
    fill(SDL_SCANCODE_KP_1, SDL_SCANCODE_KP_9, KeyCode::Pad1);
    fill(SDL_SCANCODE_F1, SDL_SCANCODE_F12, KeyCode::F1);
    // A run of its own, since SDL's scancodes jump between F12 and F13.
    fill(SDL_SCANCODE_F13, SDL_SCANCODE_F15, KeyCode::F13);
    return keys;
}

// Letters and signs; digits lie in the same places everywhere, and bear their names.
bool DependsOnLayout(KeyCode key) {
    const int sign = static_cast<int>(key);
    // These key codes are numbered like their ASCII signs, of which 33 to 126 can be seen in
    // print.
    return sign > ' ' && sign < 127 && !(key >= KeyCode::Key0 && key <= KeyCode::Key9);
}

SDL_Scancode PlaceOf(KeyCode key) {
    // The lowest place wins when several have the key: Backslash leads to SDL_SCANCODE_BACKSLASH,
    // not to the place numbered after it.
    for (int place = 0; place < SDL_NUM_SCANCODES; ++place)
        if (Keyboard::KeyAt(place) == key) return static_cast<SDL_Scancode>(place);
    return SDL_SCANCODE_UNKNOWN;
}

// Without a window there is no layout.
bool HasLayout() { return Display::Window() != nullptr; }
}  // namespace

KeyCode Keyboard::KeyAt(int scancode) {
    // Built at the first call; C++ lets only one thread do it.
    static const std::array<KeyCode, SDL_NUM_SCANCODES> keys = KeysByPlace();
    return scancode >= 0 && scancode < SDL_NUM_SCANCODES ? keys[scancode] : KeyCode::None;
}

// Keyboards of other scripts bear the Latin letters as well, in their American places.
std::string Keyboard::LabelOf(KeyCode key) {
    // In Latin-1 a small letter comes 0x20 after its capital: 0xe9 becomes 0xc9. The division sign
    // lies among the small letters but isn't one, and 0xff has its capital outside Latin-1.
    constexpr SDL_Keycode kLastLatin = 0xff, kFirstSmallAccented = 0xe0, kDivision = 0xf7, kToCapital = 0x20;
    if (!HasLayout() || !DependsOnLayout(key)) return {};
    SDL_Keycode sign = SDL_GetKeyFromScancode(PlaceOf(key));
    // Compared before it is made a capital, as the layout gives small letters. On a German layout
    // the key Y writes z and is labelled Z; A writes a there and needs no label.
    if (sign <= ' ' || sign > kLastLatin || sign == static_cast<SDL_Keycode>(key)) return {};
    const bool isSmall = (sign >= 'a' && sign <= 'z') || (sign >= kFirstSmallAccented && sign < kLastLatin);
    if (isSmall && sign != kDivision) sign -= kToCapital;
    return Utf8::FromCharacters(std::u32string(1, static_cast<char32_t>(sign)));
}

KeyCode Keyboard::KeyThatWrites(KeyCode sign) {
    if (!HasLayout() || !DependsOnLayout(sign)) return sign;
    // On a German layout, asking for Z gives the key Y, where z is written. If the place found has
    // no key code, the sign itself comes back.
    const KeyCode key = KeyAt(SDL_GetScancodeFromKey(static_cast<SDL_Keycode>(sign)));
    return key == KeyCode::None ? sign : key;
}
