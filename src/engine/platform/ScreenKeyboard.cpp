/*
 * Keeps the one text that is being written and decides which keys belong to it instead of the
 * game. Open puts a new keyboard into s_open and turns on SDL's text input; BeginFrame then gives
 * it the characters of each frame, until Return, Escape, a phone's player or another Open closes
 * it. Closing only empties s_open: whoever holds the object can still read its text and status.
 * BeginFrame has to run once a frame, after the input is in, since the answers of TookKeys and
 * Took are set there.
 */
#include "engine/platform/ScreenKeyboard.h"

#include <SDL2/SDL.h>

#include <bitset>

#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/scene/FrameLoop.h"

CLASS(ScreenKeyboard, Object);

namespace {
Ref<ScreenKeyboard> s_open;
bool s_tookKeys = false;
std::bitset<kKeyCount> s_taken;

// Otherwise an input method, as for Chinese, would take the keys with which people play.
void SetWriting(bool isOn) {
    InputFeed::Compose("");  // that belonged to the last text
    if (Display::Window()) isOn ? SDL_StartTextInput() : SDL_StopTextInput();
}

// Runs when the frame loop resets. The keyboard is dropped without a new status, and text input is
// stopped only if one was open.
void Forget() {
    s_taken.reset();
    if (std::exchange(s_open, nullptr)) SetWriting(false);
}

// A key is taken if it is down while a keyboard is open, and stays so until it is let go. When
// Return closes the keyboard and is still held in the next frame, s_tookKeys is false but its old
// bit keeps it taken; once released, the bit falls and its next press is the game's.
void TakeKeys() {
    for (int code = 0; code < kKeyCount; ++code) {
        const auto key = static_cast<KeyCode>(code);
        s_taken[code] = (s_tookKeys || s_taken[code]) && (Input::IsKeyHeld(key) || Input::WasKeyPressed(key));
    }
}

bool IsPhone() { return Display::Window() && SDL_HasScreenKeyboardSupport(); }
}  // namespace

Ref<ScreenKeyboard> ScreenKeyboard::Open(std::string text, const std::optional<Rect>& place,
                                         ScreenKeyboardLayout layout, bool isMultiline) {
    // A static is set up only once, so Forget is added a single time however often this is called.
    [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<&Forget>(), true);
    if (s_open) s_open->Close(ScreenKeyboardStatus::LostFocus);
    s_open = New<ScreenKeyboard>();
    s_open->m_text = std::move(text);
    s_open->m_layout = layout;
    s_open->m_isMultiline = isMultiline;
    if (place) SetPlace(*place);  // phones ask for it only now
    SetWriting(true);
    return s_open;
}

bool ScreenKeyboard::IsVisible() { return s_open != nullptr; }
bool ScreenKeyboard::TookKeys() { return s_tookKeys; }
// Codes beyond the set are never taken; the check also keeps the index within it.
bool ScreenKeyboard::Took(KeyCode key) { return static_cast<int>(key) < kKeyCount && s_taken[static_cast<int>(key)]; }

std::string ScreenKeyboard::ShownText() const { return m_text + Input::ComposedText() + "_"; }

// Only the open keyboard can be closed, so a second call doesn't overwrite the first status.
void ScreenKeyboard::Close(ScreenKeyboardStatus status) {
    if (s_open != this) return;
    m_status = status;
    SetWriting(false);
    s_open = nullptr;
}

// Turns pixels from the lower left corner into SDL's points from the upper left one. With a window
// of 640x360 points and a picture of 1280x720, an area whose upper edge is at pixel 100 begins at
// 360 - 50 = 310.
void ScreenKeyboard::SetPlace(const Rect& area) {
    if (!Display::Window()) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(Display::Window(), &width, &height);
    float pointsPerPixel = static_cast<float>(width) / static_cast<float>(std::max(Display::Width(), 1));
    auto toPoints = [pointsPerPixel](float pixels) { return static_cast<int>(pixels * pointsPerPixel); };
    SDL_Rect place{toPoints(area.x), height - toPoints(area.YMax()), toPoints(area.width), toPoints(area.height)};
    SDL_SetTextInputRect(&place);
}

void ScreenKeyboard::BeginFrame() {
    // A copy, because Type may close the keyboard and empty s_open while the loop still goes on
    // with it.
    Ref<ScreenKeyboard> keyboard = s_open;
    // Noted before anything is typed, so the frame whose Return closes the keyboard still counts
    // as writing.
    s_tookKeys = keyboard != nullptr;
    TakeKeys();
    if (!keyboard) return;
    for (char character : Input::TypedText()) keyboard->Type(character);
    if (Input::WasKeyPressed(KeyCode::Escape)) keyboard->Close(ScreenKeyboardStatus::Canceled);
    if (!IsPhone()) return;
    // It takes some frames to come, and players can put it away.
    const bool isShown = SDL_IsScreenKeyboardShown(Display::Window());
    // Closes only on the change from shown to hidden; while the phone's keyboard is still on its
    // way, both are false.
    if (std::exchange(keyboard->m_wasShown, isShown) && !isShown) keyboard->Close(ScreenKeyboardStatus::Done);
}

// What follows a closing Return in the same frame is dropped: "ab", Return, "c" leaves "ab". Text
// comes byte by byte, so a character beyond ASCII passes CanType in parts, each of them 0x80 or
// more.
void ScreenKeyboard::Type(char character) {
    if (m_status != ScreenKeyboardStatus::Visible) return;
    bool isShiftHeld = Input::IsKeyHeld(KeyCode::LeftShift) || Input::IsKeyHeld(KeyCode::RightShift);
    if (character == '\b')
        EraseLast();
    else if (character == '\n' && !(m_isMultiline && isShiftHeld))
        Close(ScreenKeyboardStatus::Done);
    else if (CanType(static_cast<unsigned char>(character), m_layout))
        m_text += character;
}

// Removes a whole UTF-8 character: for "é", the bytes C3 A9, the loop takes A9 as a continuation,
// and the last line takes C3.
void ScreenKeyboard::EraseLast() {
    auto isWithinCharacter = [](char byte) { return (byte & 0xc0) == 0x80; };
    while (!m_text.empty() && isWithinCharacter(m_text.back())) m_text.pop_back();
    if (!m_text.empty()) m_text.pop_back();
}

// Layouts without a case of their own, such as NumbersAndPunctuation, let everything through.
bool ScreenKeyboard::CanType(char32_t character, ScreenKeyboardLayout layout) {
    auto isAmong = [character](std::u32string_view allowed) {
        return allowed.find(character) != std::u32string_view::npos;
    };
    switch (layout) {
        case ScreenKeyboardLayout::NumberPad: return isAmong(U"0123456789");
        case ScreenKeyboardLayout::PhonePad: return isAmong(U"0123456789+*#,; ");
        case ScreenKeyboardLayout::ASCIICapable:
        case ScreenKeyboardLayout::URL:
        case ScreenKeyboardLayout::EmailAddress: return character < 0x80;
        default: return true;
    }
}
