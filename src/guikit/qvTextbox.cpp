/*
 * Edits one line of text with a cursor, a selection, the clipboard, the mouse and the keyboard of
 * the screen. The text is stored as UTF-8, but every index counts characters, so methods decode it
 * before they use one. Typing, pasting and deleting meet in Replace(), while SetText() takes whole
 * texts, such as those FollowKeyboard() fetches each frame. Both keep to maxLength and end in
 * OnTextChanged(). Entering the focus saves the text that OnCancel() brings back.
 */
#include "guikit/qvTextbox.h"

#include "engine/gfx/Display.h"
#include "engine/platform/Clipboard.h"
#include "engine/scene/Members.h"
#include "engine/text/Utf8.h"
#include "guikit/qvFontManager.h"

CLASS(qvTextbox, qvFieldBase, text, acceptsTab, displayAsPassword, passwordChar, readOnly, maxLength, selectOnFocus,
      textColor, selectionBackground, cursorColor, selectionSprite, textScale, textScaleMode, textAlign, padding,
      cursorBlinkTime, cursorWidth, useMobileKeyboard, mobileKeyboardType, mobileKeyboardTrigger);
PROPERTIES(qvTextbox, Text);
EVENTS(qvTextbox, ReadOnlyChanged, PasswordCharacterChanged, TextChanged, TextSubmitted, TextCancelled);

void qvTextbox::WhenCreated() {
    qvFieldBase::WhenCreated();
    m_startSize = size;
}

void qvTextbox::WhenEnabled() {
    qvFieldBase::WhenEnabled();
    if (size == Vector2()) SetSize({100, 20});
    m_cursorShown = false;
    m_cursorIndex = m_scrollIndex = 0;
}

// --- Text ---

int qvTextbox::Length() const { return static_cast<int>(Utf8::ToCharacters(text).size()); }

void qvTextbox::SetText(const std::string& value) {
    std::u32string characters = Utf8::ToCharacters(value);
    // Cuts by characters, not bytes, and can only shorten. With a maxLength of 3, "ab" followed by
    // a tab and "cd" becomes "ab" and a space.
    characters.resize(std::min(characters.size(), static_cast<size_t>(maxLength)));
    std::ranges::replace(characters, U'\t', U' ');
    std::string allowed = Utf8::FromCharacters(characters);
    // Compared after the limits are applied, so a text that differs only in what was cut raises no
    // event and leaves the cursor alone.
    if (allowed == text) return;
    text = allowed;
    m_scrollIndex = m_cursorIndex = 0;
    // The selection may reach beyond the new text; pulling in its end takes the start along.
    SetSelectionEnd(std::min(m_selectionEnd, Length()));
    OnTextChanged();
    Invalidate();
}

void qvTextbox::SetMaxLength(int value) {
    value = std::max(0, value);
    if (maxLength == value) return;
    maxLength = value;
    // Passing the text to itself is what cuts it to the new limit.
    if (Length() > value) SetText(text);
    Invalidate();
}

void qvTextbox::SetReadOnly(bool value) {
    if (readOnly == value) return;
    readOnly = value;
    OnReadOnlyChanged();
    Invalidate();
}

void qvTextbox::SetPasswordCharacter(const std::string& value) {
    // Keeps the first character, which may be several bytes long; an empty value stays empty.
    passwordChar = Utf8::FromCharacters(Utf8::ToCharacters(value).substr(0, 1));
    OnPasswordCharacterChanged();
    Invalidate();
}

void qvTextbox::OnReadOnlyChanged() { ReadOnlyChanged(this, readOnly); }
void qvTextbox::OnPasswordCharacterChanged() { PasswordCharacterChanged(this, passwordChar); }

void qvTextbox::OnTextChanged() {
    qvFontManager::Invalidate(Font());
    SignalHierarchy("OnTextChanged", {this, text});
    TextChanged(this, text);
}
void qvTextbox::OnSubmit() {
    SignalHierarchy("OnTextSubmitted", {this, text});
    TextSubmitted(this, text);
}
void qvTextbox::OnCancel() {
    // Written directly, so this raises TextCancelled but not TextChanged.
    text = m_undoText;
    // Not a no-op: it pulls the cursor back if the old text is shorter than its position.
    PlaceCursor(m_cursorIndex);
    Invalidate();
    SignalHierarchy("OnTextCancelled", {this, text});
    TextCancelled(this, text);
}

// --- The cursor ---

void qvTextbox::PlaceCursor(int index) {
    index = std::clamp(index, 0, Length());
    // Callers that need the cursor shown, or a redraw, even when it doesn't move have to see to
    // that themselves.
    if (index == m_cursorIndex) return;
    m_cursorIndex = index;
    m_cursorShown = HasFocus();
    // Scrolls back when the cursor goes left of the first visible character. The selection is left
    // alone, unlike in MoveCursor().
    m_scrollIndex = std::min(m_scrollIndex, index);
    Invalidate();
}

void qvTextbox::SetCursorIndex(int index) { PlaceCursor(index); }

void qvTextbox::MoveCursor(int index) {
    ClearSelection();
    PlaceCursor(index);
}

static bool IsAmong(char32_t character, std::initializer_list<std::pair<char32_t, char32_t>> ranges) {
    // Both ends of a range belong to it.
    return std::ranges::any_of(
        ranges, [&](const auto& range) { return character >= range.first && character <= range.second; });
}
// Spaces and punctuation.
static bool IsSeparator(char32_t character) {
    if (character < 0x80)
        return std::u32string_view(U" \t\n!\"#%&'()*,-./:;?@[\\]_{}").find(character) != std::u32string_view::npos;
    return IsAmong(character, {{0xa0, 0xa1},
                               {0xab, 0xab},
                               {0xbb, 0xbb},
                               {0xbf, 0xbf},
                               {0x2000, 0x206f},
                               {0x3000, 0x3003},
                               {0x3008, 0x3011},
                               {0xff01, 0xff0f},
                               {0xff1a, 0xff1f}});
}
// Not the opposite of IsSeparator(): a plus sign is neither. It is part of a word for the word
// jumps, but a double click selects it alone.
static bool IsLetterOrDigit(char32_t character) {
    // Only values below 0x80 get here, which keeps them in the range std::isalnum accepts.
    if (character < 0x80) return std::isalnum(static_cast<int>(character));
    return !IsSeparator(character) && !IsAmong(character, {{0x80, 0xbf}, {0x2070, 0x2bff}});
}

// Skips the separators before the position, then the word before them: in "one two" with two
// spaces behind it, 9 leads to 7 and then to 4. The position must not be beyond the text.
int qvTextbox::FindPreviousWord(int from) const {
    std::u32string characters = Utf8::ToCharacters(text);
    while (from > 0 && IsSeparator(characters[from - 1])) --from;
    while (from > 0 && !IsSeparator(characters[from - 1])) --from;
    return from;
}

int qvTextbox::FindNextWord(int from) const {
    std::u32string characters = Utf8::ToCharacters(text);
    int end = static_cast<int>(characters.size()), at = from;
    while (at < end && !IsSeparator(characters[at])) ++at;
    // Returning the start unchanged means that no separator follows. In "one two", 0 gives 4, but
    // 4 gives 4 again; DeleteNextWord() depends on this.
    if (at == end) return from;  // it is the last one
    while (at < end && IsSeparator(characters[at])) ++at;
    return at;
}

// --- The selection ---

void qvTextbox::SetSelectionStart(int index) {
    if (index == m_selectionStart) return;
    m_selectionStart = std::clamp(index, 0, Length());
    // Start and end push each other along, here and in SetSelectionEnd(), so the start is never
    // behind the end.
    m_selectionEnd = std::max(m_selectionEnd, m_selectionStart);
    Invalidate();
}
void qvTextbox::SetSelectionEnd(int index) {
    if (index == m_selectionEnd) return;
    m_selectionEnd = std::clamp(index, 0, Length());
    m_selectionStart = std::min(m_selectionStart, m_selectionEnd);
    Invalidate();
}

std::string qvTextbox::SelectedText() const {
    std::u32string characters = Utf8::ToCharacters(text);
    // The selection can outlast the text it was made in, since OnCancel() replaces the text
    // without changing it.
    int end = std::min(m_selectionEnd, static_cast<int>(characters.size()));
    return m_selectionStart < end
               ? Utf8::FromCharacters(std::u32string_view(characters).substr(m_selectionStart, end - m_selectionStart))
               : "";
}

void qvTextbox::SelectAll() {
    m_selectionStart = m_scrollIndex = 0;
    m_selectionEnd = Length();
    // The cursor goes to the front, so a following SelectTo() keeps the far end fixed.
    PlaceCursor(0);
    Invalidate();
}

// From the end that the cursor isn't at.
void qvTextbox::SelectTo(int index) {
    if (m_cursorIndex == index) return;
    int fixedEnd = m_cursorIndex;
    // With 2 to 5 selected and the cursor at 5, the fixed end is 2: going to 3 selects 2 to 3, and
    // going to 1 selects 1 to 2. Without a selection the cursor itself is the fixed end.
    if (SelectionLength() > 0) fixedEnd = m_cursorIndex == m_selectionEnd ? m_selectionStart : m_selectionEnd;
    std::tie(m_selectionStart, m_selectionEnd) = std::minmax({fixedEnd, index});
    PlaceCursor(index);
    Invalidate();
}

void qvTextbox::SelectWordAtIndex(int index) {
    std::u32string characters = Utf8::ToCharacters(text);
    if (characters.empty()) return;
    int end = static_cast<int>(characters.size());
    // A position behind the text counts as its last character.
    index = std::clamp(index, 0, end - 1);
    if (IsLetterOrDigit(characters[index])) {
        // Grows both ways from the character: in "one, two", 6 selects 5 to 8. The comma at 3 is
        // no letter or digit, so the other branch selects just 3 to 4.
        m_selectionStart = m_selectionEnd = index;
        while (m_selectionStart > 0 && IsLetterOrDigit(characters[m_selectionStart - 1])) --m_selectionStart;
        while (m_selectionEnd < end && IsLetterOrDigit(characters[m_selectionEnd])) ++m_selectionEnd;
        PlaceCursor(m_selectionStart);
    } else {
        m_selectionStart = index;
        m_selectionEnd = index + 1;
        m_mouseSelectionAnchor = 0;
        PlaceCursor(index);
    }
    Invalidate();
}

// --- Editing ---

void qvTextbox::Replace(int from, int to, std::u32string_view by) {
    std::u32string characters = Utf8::ToCharacters(text);
    characters.replace(from, std::max(0, to - from), by);
    // What is too long is lost at the end of the text, not from the insertion: with a maxLength of
    // 5, "xy" put into "abcd" at 1 gives "axybc".
    characters.resize(std::min(characters.size(), static_cast<size_t>(maxLength)));
    text = Utf8::FromCharacters(characters);
    ClearSelection();
    // Has to come after the text is set, because the cursor is limited to its new length.
    PlaceCursor(from + static_cast<int>(by.size()));
    // Deleting forwards doesn't move the cursor, and PlaceCursor() then returns before showing it.
    m_cursorShown = HasFocus();
    OnTextChanged();
    Invalidate();
}

void qvTextbox::DeleteSelection() {
    if (SelectionLength() > 0) Replace(m_selectionStart, m_selectionEnd, {});
}
void qvTextbox::DeletePreviousChar() {
    if (SelectionLength() > 0)
        DeleteSelection();
    else if (m_cursorIndex > 0)
        Replace(m_cursorIndex - 1, m_cursorIndex, {});
}
void qvTextbox::DeleteNextChar() {
    ClearSelection();
    if (m_cursorIndex < Length()) Replace(m_cursorIndex, m_cursorIndex + 1, {});
}
void qvTextbox::DeletePreviousWord() {
    ClearSelection();
    if (m_cursorIndex > 0) Replace(FindPreviousWord(m_cursorIndex), m_cursorIndex, {});
}
void qvTextbox::DeleteNextWord() {
    ClearSelection();
    if (m_cursorIndex == Length()) return;
    int end = FindNextWord(m_cursorIndex);
    // An unchanged index means the last word, so everything up to the end goes.
    Replace(m_cursorIndex, end == m_cursorIndex ? Length() : end, {});
}

void qvTextbox::CopySelectionToClipboard() const {
    if (SelectionLength() > 0) Clipboard::SetText(SelectedText());
}
void qvTextbox::CutSelectionToClipboard() {
    CopySelectionToClipboard();
    DeleteSelection();
}

void qvTextbox::PasteAtCursor(const std::string& clipData) {
    // This is an edit of its own, so pasting over a selection raises TextChanged twice.
    DeleteSelection();
    std::u32string allowed = Utf8::ToCharacters(clipData);
    // Drops control characters, including tabs and line breaks, so the text stays on one line.
    std::erase_if(allowed, [](char32_t character) { return character < 32; });
    Replace(m_cursorIndex, m_cursorIndex, allowed);
}

// --- Keys ---

void qvTextbox::OnKeyDown(qvKeyEventArgs* args) {
    // A read-only field doesn't pass the key on to its base class either.
    if (!readOnly) qvFieldBase::OnKeyDown(args);
}

void qvTextbox::OnTabKeyPressed(qvKeyEventArgs* args) {
    if (!acceptsTab) {
        qvFieldBase::OnTabKeyPressed(args);
        return;
    }
    qvFieldBase::OnKeyPress(args);
    // The key press is offered to the base class first; if it was used there, no tab is written.
    if (args->Used) return;
    args->Character = '\t';
    DeleteSelection();
    // Checked after the selection is gone, which may have made room in a full field. Replace()
    // keeps the tab, whereas SetText() would turn it into a space.
    if (Length() < maxLength) Replace(m_cursorIndex, m_cursorIndex, U"\t");
    args->Use();
}

// --- The focus, and the keyboard of the screen ---

void qvTextbox::OnEnterFocus(qvFocusEventArgs* args) {
    qvFieldBase::OnEnterFocus(args);
    // Taken for read-only fields too, and before anything can be typed.
    m_undoText = text;
    if (!readOnly) {
        // OnMouseDown() and OnDoubleClick() use this to tell the click that brought the focus from
        // later ones.
        m_whenGotFocus = Time::UnscaledTime();
        m_cursorShown = true;
        m_blinkTime = 0;
        m_selectionStart = 0;
        m_selectionEnd = selectOnFocus ? Length() : 0;
        if (useMobileKeyboard && !m_keyboard && mobileKeyboardTrigger == qvMobileKeyboardTrigger::ShowOnFocus)
            OpenKeyboard();
    }
    Invalidate();
}

void qvTextbox::OnLeaveFocus(qvFocusEventArgs* args) {
    qvFieldBase::OnLeaveFocus(args);
    // The member is already null while Close() runs. Leaving this way neither submits nor cancels;
    // the text stays as written.
    if (m_keyboard) std::exchange(m_keyboard, nullptr)->Close();
    m_cursorShown = false;
    m_whenGotFocus = 0;
    ClearSelection();
    Invalidate();
}

void qvTextbox::OpenKeyboard() {
    ClearSelection();
    SelectToEnd();
    Rect place = GetScreenRect();
    // Measures from the opposite edge of the display: on a height of 1000, a field at 100 that is
    // 50 high gets 850.
    place.y = static_cast<float>(Display::Height()) - place.YMax();
    m_keyboard = ScreenKeyboard::Open(text, place, mobileKeyboardType);
}

// The field shows what is being written; the keyboard has no line of its own for it.
void qvTextbox::FollowKeyboard() {
    if (!m_keyboard || !HasFocus()) return;
    ScreenKeyboardStatus status = m_keyboard->Status();
    if (status == ScreenKeyboardStatus::Canceled) {
        // Let go of first, so listeners of the cancellation find no keyboard open.
        m_keyboard = nullptr;
        OnCancel();
        return;
    }
    if (m_keyboard->Text() != text) {
        ClearSelection();
        // The extra reference keeps the keyboard alive through the events of SetText() and shows
        // afterwards whether it is still the current one.
        const Ref<ScreenKeyboard> keyboard = m_keyboard;
        SetText(keyboard->Text());
        if (m_keyboard != keyboard) return;  // who heard of it has taken the focus away
        // SetText() may have shortened or changed the text, so the keyboard gets the accepted one
        // back. With a maxLength of 3, "abcd" becomes "abc" in both; otherwise they would differ
        // again in every frame.
        keyboard->SetText(text);
        MoveCursorToEnd();
    }
    // Comes after the text was fetched, so the last input isn't lost when the keyboard closes.
    // Only Done submits; other endings just let go of it.
    if (status == ScreenKeyboardStatus::Visible) return;
    m_keyboard = nullptr;
    ClearSelection();
    if (status == ScreenKeyboardStatus::Done) OnSubmit();
}

void qvTextbox::Blink() {
    // The time stands still without the focus or when read-only, and OnEnterFocus() starts it
    // anew.
    if (!ContainsFocus() || readOnly) return;
    m_blinkTime += Time::DeltaTime();
    if (m_blinkTime < cursorBlinkTime) return;
    m_blinkTime = 0;
    m_cursorShown = !m_cursorShown;
    Invalidate();
}

void qvTextbox::EachFrame() {
    qvFieldBase::EachFrame();
    FollowKeyboard();
    Blink();
}

// --- Mouse and fingers ---

static constexpr float kClickTime = 0.25f;

bool qvTextbox::IsOwn(const qvMouseEventArgs* args) const {
    return args->Source == this && !readOnly && HasFlag(args->Buttons, qvMouseButtons::Left);
}

// Adds up widths from the first visible character until the edge reaches the pointer. With no left
// offset, widths of 10 and a pointer at 25, the edges 10 and 20 are passed and 30 is not, so the
// result is 2. Behind the last character it is the number of widths.
int qvTextbox::GetCharacterAt(const qvMouseEventArgs* args) {
    float x = (GetHitPosition(args).x - static_cast<float>(padding.left)) * PixelsToUnits(), edge = m_leftOffset;
    int index = m_scrollIndex;
    while (index < static_cast<int>(m_charWidths.size()) && (edge += m_charWidths[index]) < x) ++index;
    return index;
}

void qvTextbox::OnMouseDown(qvMouseEventArgs* args) {
    float now = Time::UnscaledTime();
    // The press that brings the focus, or selects all, leaves the cursor where it is.
    bool isFocusing = (HasFocus() || selectOnFocus) && now - m_whenGotFocus <= kClickTime;
    if (IsOwn(args) && !isFocusing) {
        int index = GetCharacterAt(args);
        if (index != m_cursorIndex) {
            PlaceCursor(index);
            m_cursorShown = true;
            args->Use();
        }
        // Gathers everything at the cursor, so that a drag in OnMouseMove() selects from here.
        m_mouseSelectionAnchor = m_selectionStart = m_selectionEnd = m_cursorIndex;
        // A press this soon after a double click is the third one and selects everything. Setting
        // the time to -1 keeps a fourth from doing so again.
        if (m_doubleClickTime >= 0 && now - m_doubleClickTime < kClickTime) {
            SelectAll();
            m_doubleClickTime = -1;
        }
        Invalidate();
    }
    qvFieldBase::OnMouseDown(args);
}

void qvTextbox::OnMouseMove(qvMouseEventArgs* args) {
    int index = IsOwn(args) && HasFocus() ? GetCharacterAt(args) : m_cursorIndex;
    // When the cursor wouldn't move, the base class gets the event; otherwise it is used up here.
    if (index == m_cursorIndex) {
        qvFieldBase::OnMouseMove(args);
        return;
    }
    PlaceCursor(index);
    // The anchor may lie on either side: with the anchor at 4 and the pointer at 2, the selection
    // is 2 to 4.
    std::tie(m_selectionStart, m_selectionEnd) = std::minmax({m_mouseSelectionAnchor, index});
    args->Use();
}

void qvTextbox::OnClick(qvMouseEventArgs* args) {
    qvFieldBase::OnClick(args);
    // The focus comes before the keyboard, because FollowKeyboard() does nothing without it.
    Focus();
    if (useMobileKeyboard && mobileKeyboardTrigger == qvMobileKeyboardTrigger::ShowOnClick) OpenKeyboard();
}

void qvTextbox::OnDoubleClick(qvMouseEventArgs* args) {
    // Noted in every case, so that OnMouseDown() can recognize a third press.
    m_doubleClickTime = Time::UnscaledTime();
    // The focus must be more than half a second old, so the double click that brought it doesn't
    // select a word.
    if (IsOwn(args) && HasFocus() && m_doubleClickTime - m_whenGotFocus > 2 * kClickTime)
        SelectWordAtIndex(GetCharacterAt(args));
    qvFieldBase::OnDoubleClick(args);
}
