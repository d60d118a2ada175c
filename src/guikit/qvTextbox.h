/*
 * Keeps the state of a one-line text field: its public settings, its cursor and selection, and
 * what the last drawing measured. Moves of the cursor end in MoveCursor and extensions of the
 * selection to the start or end in SelectTo, so the small public calls merely work out a target
 * place. Drawing runs the other way: RenderContent measures the characters into m_charWidths,
 * ScrollToCursor derives m_scrollIndex and m_leftOffset from them, and the marks for selection and
 * cursor are placed with all three.
 */
#pragma once
#include "engine/platform/ScreenKeyboard.h"
#include "guikit/qvFieldBase.h"
#include "guikit/qvRectOffset.h"

// When the field opens the keyboard of the screen by itself.
ENUM(qvMobileKeyboardTrigger, Manual = 0, ShowOnFocus = 1, ShowOnClick = 2);

// A line of text that players write with the keyboard of the screen; where there is none, the real one takes its place.
// Places in the text are counted in characters.
class qvTextbox : public qvFieldBase {
public:
    Event<PropertyChangedEventHandler<bool>> ReadOnlyChanged;
    Event<PropertyChangedEventHandler<const std::string&>> PasswordCharacterChanged, TextChanged, TextSubmitted,
        TextCancelled;

    // Held as UTF-8, so its size() counts bytes. A place such as m_cursorIndex can't be used on it
    // directly: "é" is one place but two bytes.
    std::string text;
    bool acceptsTab = false;  // else the Tab key goes on to the next control
    bool displayAsPassword = false;
    // ShownText repeats the first character of this string and ignores the rest.
    std::string passwordChar = "*";
    bool readOnly = false;
    int maxLength = 1024;
    bool selectOnFocus = false;
    Color32 textColor{255, 255, 255, 255};
    Color32 selectionBackground{0, 105, 210, 255};
    Color32 cursorColor{255, 255, 255, 255};
    // When no sprite is found under this name, neither the selection nor the cursor is drawn.
    std::string selectionSprite;  // of the cursor too
    float textScale = 1;
    qvTextScaleMode textScaleMode = qvTextScaleMode::None;
    TextAlignment textAlign = TextAlignment::Left;
    qvRectOffset padding;
    float cursorBlinkTime = 0.45f;
    // In pixels; renderCursor converts it to world units.
    int cursorWidth = 1;
    bool useMobileKeyboard = false;
    ScreenKeyboardLayout mobileKeyboardType = ScreenKeyboardLayout::Default;
    qvMobileKeyboardTrigger mobileKeyboardTrigger = qvMobileKeyboardTrigger::Manual;

    // --- Text ---

    const std::string& Text() const { return text; }
    // At most as long as it may be; tabs become spaces.
    void SetText(const std::string& value);
    int MaxLength() const { return maxLength; }
    void SetMaxLength(int value);
    bool ReadOnly() const { return readOnly; }
    void SetReadOnly(bool value);
    bool IsPasswordField() const { return displayAsPassword; }
    void SetIsPasswordField(bool value) { Change(displayAsPassword, value); }
    const std::string& PasswordCharacter() const { return passwordChar; }
    void SetPasswordCharacter(const std::string& value);

    // --- Cursor and selection ---

    int CursorIndex() const { return m_cursorIndex; }
    void SetCursorIndex(int index);
    int SelectionStart() const { return m_selectionStart; }
    void SetSelectionStart(int index);
    int SelectionEnd() const { return m_selectionEnd; }
    void SetSelectionEnd(int index);
    // Counts on the start not lying behind the end. Start 2 and end 5 give 3; RenderContent draws
    // the selection only for a result above 0, else the cursor may show.
    int SelectionLength() const { return m_selectionEnd - m_selectionStart; }
    std::string SelectedText() const;
    // Collapses the selection to place 0, not to the cursor, which stays where it is. Nothing here
    // asks for a redraw, so a caller that needs one must see to it.
    void ClearSelection() { m_selectionStart = m_selectionEnd = m_mouseSelectionAnchor = 0; }
    void SelectAll();
    void SelectToStart() { SelectTo(0); }
    // Length() is the place behind the last character, so for "abc" the target is 3, not 2.
    void SelectToEnd() { SelectTo(Length()); }
    void SelectWordAtIndex(int index);
    void MoveCursorToStart() { MoveCursor(0); }
    void MoveCursorToEnd() { MoveCursor(Length()); }
    // The target isn't checked here. At the end of "abc" this passes 4, and
    // MoveCursorToPreviousChar passes -1 at place 0, so MoveCursor has to cope with places just
    // outside the text.
    void MoveCursorToNextChar() { MoveCursor(m_cursorIndex + 1); }
    void MoveCursorToPreviousChar() { MoveCursor(m_cursorIndex - 1); }
    // The search is const and only returns a place; the cursor changes in the single MoveCursor
    // call, as with the other moves.
    void MoveCursorToNextWord() { MoveCursor(FindNextWord(m_cursorIndex)); }
    void MoveCursorToPreviousWord() { MoveCursor(FindPreviousWord(m_cursorIndex)); }

    // --- Editing ---

    void DeleteSelection();
    void DeletePreviousChar();
    void DeleteNextChar();
    void DeletePreviousWord();
    void DeleteNextWord();
    void CopySelectionToClipboard() const;
    void CutSelectionToClipboard();
    void PasteAtCursor(const std::string& clipData);

    // --- Looks ---

    Color32 TextColor() const { return textColor; }
    void SetTextColor(Color32 value) { Change(textColor, value); }
    Color32 SelectionBackgroundColor() const { return selectionBackground; }
    void SetSelectionBackgroundColor(Color32 value) { Change(selectionBackground, value); }
    Color32 CursorColor() const { return cursorColor; }
    void SetCursorColor(Color32 value) { Change(cursorColor, value); }
    const std::string& SelectionSprite() const { return selectionSprite; }
    void SetSelectionSprite(const std::string& value) { Change(selectionSprite, value); }
    float TextScale() const { return textScale; }
    void SetTextScale(float value) { ChangeTextScale(textScale, value); }
    qvTextScaleMode TextScaleMode() const { return textScaleMode; }
    void SetTextScaleMode(qvTextScaleMode value) { Change(textScaleMode, value); }
    ::TextAlignment TextAlignment() const { return textAlign; }
    // The leading :: is needed because the getter TextAlignment() hides the type of the same name
    // inside the class.
    void SetTextAlignment(::TextAlignment value) { Change(textAlign, value); }
    qvRectOffset Padding() const { return padding; }
    void SetPadding(qvRectOffset value) { Change(padding, value.Constrained()); }
    float CursorBlinkTime() const { return cursorBlinkTime; }
    void SetCursorBlinkTime(float value) { cursorBlinkTime = value; }
    int CursorWidth() const { return cursorWidth; }
    // Stored without Change, so the call itself requests no redraw; renderCursor picks up the new
    // width the next time it runs.
    void SetCursorWidth(int value) { cursorWidth = value; }
    bool SelectOnFocus() const { return selectOnFocus; }
    void SetSelectOnFocus(bool value) { selectOnFocus = value; }
    bool UseMobileKeyboard() const { return useMobileKeyboard; }
    void SetUseMobileKeyboard(bool value) { useMobileKeyboard = value; }
    ScreenKeyboardLayout MobileKeyboardType() const { return mobileKeyboardType; }
    void SetMobileKeyboardType(ScreenKeyboardLayout value) { mobileKeyboardType = value; }
    qvMobileKeyboardTrigger MobileKeyboardTrigger() const { return mobileKeyboardTrigger; }
    void SetMobileKeyboardTrigger(qvMobileKeyboardTrigger value) { mobileKeyboardTrigger = value; }

    virtual void OnTextChanged();
    virtual void OnReadOnlyChanged();
    virtual void OnPasswordCharacterChanged();
    virtual void OnSubmit();
    virtual void OnCancel();
    void UpdateFontInfo() override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnClick(qvMouseEventArgs* args) override;
    void OnDoubleClick(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void OnTabKeyPressed(qvKeyEventArgs* args) override;
    void OnEnterFocus(qvFocusEventArgs* args) override;
    void OnLeaveFocus(qvFocusEventArgs* args) override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;

protected:
    void RenderContent() override;

private:
    int Length() const;
    void PlaceCursor(int index);
    void MoveCursor(int index);
    void SelectTo(int index);
    int FindNextWord(int from) const;
    int FindPreviousWord(int from) const;
    // Puts something in place of a part of the text; the cursor goes behind it.
    void Replace(int from, int to, std::u32string_view by);
    bool IsOwn(const qvMouseEventArgs* args) const;
    int GetCharacterAt(const qvMouseEventArgs* args);
    void OpenKeyboard();
    void FollowKeyboard();
    void Blink();

    // Has as many characters as the text, masked or not, so places in the one are valid in the
    // other.
    std::string ShownText() const;
    float getTextScaleMultiplier() const;
    // Reads m_charWidths, so it is meaningful only after RenderContent has measured the current
    // text.
    float WidthBetween(int from, int to) const;
    void ScrollToCursor(float room);
    void AddMark(float left, float width, float top, float bottom, const Rect& region, Color32 tint);
    void renderSelection(float room);
    void renderCursor();

    // A place between characters, from 0 to the length; the length itself means behind the last
    // one. ScrollToCursor lowers it if the measured text has become shorter.
    int m_cursorIndex = 0;
    // The end is exclusive: 1 and 3 select the characters 1 and 2. Equal values mean that nothing
    // is selected.
    int m_selectionStart = 0, m_selectionEnd = 0;
    int m_mouseSelectionAnchor = 0;
    // With left alignment it is carried from one drawing to the next, so the view shifts only when
    // the cursor would leave it. Other alignments work it out anew each time.
    int m_scrollIndex = 0;            // of the first character that shows
    // Set by ScrollToCursor on each drawing and 0 for left alignment. Text, selection and cursor
    // must all be moved by it, or they drift apart.
    float m_leftOffset = 0;           // world units, where the text doesn't begin at the left
    // Entry i is the width of character i of ShownText, so of the mask in a password field. It is
    // refilled by RenderContent and is out of date between a change of the text and the next
    // drawing.
    std::vector<float> m_charWidths;  // world units
    // Has no effect while something is selected, since the selection is drawn in place of the
    // cursor.
    bool m_cursorShown = false;
    float m_blinkTime = 0;
    float m_whenGotFocus = 0;
    float m_doubleClickTime = -1;
    std::string m_undoText;
    // Its height is what getTextScaleMultiplier hands to ScaleOf as the size to compare with.
    Vector2 m_startSize;
    Ref<ScreenKeyboard> m_keyboard;
};
