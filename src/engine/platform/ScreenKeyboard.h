#pragma once
#include <optional>
#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Object.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Rect.h"

ENUM(ScreenKeyboardLayout, Default = 0, ASCIICapable = 1, NumbersAndPunctuation = 2, URL = 3, NumberPad = 4,
     PhonePad = 5, NamePhonePad = 6, EmailAddress = 7);
ENUM(ScreenKeyboardStatus, Visible = 0, Done = 1, Canceled = 2, LostFocus = 3);

// The keyboard that phones show for typing a text. Where there is none, the real one writes into it. Return is done, or
// with Shift a new line where the text may have several; Escape cancels. Only one is open at a time.
class ScreenKeyboard : public Object {
public:
    // The place is where the text is written, as for SetPlace. The layout says which characters can be typed.
    static Ref<ScreenKeyboard> Open(std::string text, const std::optional<Rect>& place,
                                    ScreenKeyboardLayout layout = ScreenKeyboardLayout::Default,
                                    bool isMultiline = false);
    static bool IsVisible();
    // Whether the keys of this frame wrote, its last one included.
    static bool TookKeys();
    // Whether the key that is down writes, or did so when it went down: until it is let go, it presses nothing.
    static bool Took(KeyCode key);
    static bool CanType(char32_t character, ScreenKeyboardLayout layout);

    const std::string& Text() const { return m_text; }
    // With what an input method puts together, and the caret behind it.
    std::string ShownText() const;
    void SetText(std::string text) { m_text = std::move(text); }
    ScreenKeyboardStatus Status() const { return m_status; }
    // Where the text is written, in pixels of the screen: what the system shows for writing keeps clear of it. Phones
    // move the picture up where their keyboard would cover it.
    static void SetPlace(const Rect& area);
    void Close(ScreenKeyboardStatus status = ScreenKeyboardStatus::Canceled);

    // The engine's: takes what was typed in this frame.
    static void BeginFrame();

private:
    void Type(char character);
    void EraseLast();

    std::string m_text;
    ScreenKeyboardLayout m_layout = ScreenKeyboardLayout::Default;
    bool m_isMultiline = false;
    bool m_wasShown = false;  // by a phone
    ScreenKeyboardStatus m_status = ScreenKeyboardStatus::Visible;
};
