/*
 * Edits a line or more of text shown by a label. m_edit holds the characters, the caret and the
 * selection; after a change, TakeOver copies them to text, shows them and tells listeners. Editing
 * runs from BeginEdit, which opens a keyboard, to EndEdit, which lets go of it, and in between
 * EachFrame takes in typed characters, keys, the clipboard and the pointer. What an input method
 * composes is shown at the selection, but stays out of m_edit. ShowMarks must follow each move of
 * the caret, as it also scrolls the label.
 */
#include "engine/widgets/InputField.h"

#include "engine/input/Input.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Keyboard.h"
#include "engine/text/Utf8.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

CLASS(InputField, Control, text, label, placeholder, characterLimit, keyboard, isMultiline, isSecret, next, confirms,
      caretColor, selectionColor);

// The caret, the selection and a line under what an input method composes, over the label.
class InputMarks : public Widget {
public:
    // The areas are relative to the label's pivot, where BeginEdit anchors the marks.
    void Show(const Rect& caret, std::vector<Rect> selection, std::vector<Rect> composed) {
        m_caret = caret;
        m_selection = std::move(selection);
        m_composed = std::move(composed);
        MarkChanged();
    }
    void SetCaretShown(bool isShown) { Change(m_isCaretShown, isShown); }
    void SetSelectionColor(const Color& value) { Change(m_selectionColor, value); }

protected:
    void Draw(WidgetMesh& mesh) override {
        // Drawn first, so that the lines and the caret lie over it.
        for (const Rect& area : m_selection) mesh.AddRectangle(area, {0, 0, 1, 1}, m_selectionColor);
        for (const Rect& area : m_composed)
            mesh.AddRectangle({area.x, area.y, area.width, kLineHeight}, {0, 0, 1, 1}, color);
        if (m_isCaretShown) mesh.AddRectangle(m_caret, {0, 0, 1, 1}, color);
    }

private:
    static constexpr float kLineHeight = 3;

    Rect m_caret;
    std::vector<Rect> m_selection, m_composed;
    Color m_selectionColor;
    bool m_isCaretShown = true;
};
CLASS(InputMarks, Widget);

namespace {
constexpr float kCaretWidth = 4;
constexpr float kBlinkSeconds = 0.5f;

bool IsHeld(KeyCode left, KeyCode right) { return Input::IsKeyHeld(left) || Input::IsKeyHeld(right); }
bool IsShiftHeld() { return IsHeld(KeyCode::LeftShift, KeyCode::RightShift); }
}  // namespace

void InputField::WhenCreated() {
    if (!label) return;
    // What players type must not be read as tags.
    label->hasTags = false;
    // Taken before ShowText, which by way of KeepCaretInView already places the label relative to
    // it.
    m_labelHome = label->AnchoredPosition();
    m_edit.SetText(Utf8::ToCharacters(text));
    ShowText();
}

void InputField::SetText(const std::string& value) {
    m_edit.SetText(Utf8::ToCharacters(value));
    TakeOver();
}

void InputField::Suggest(const std::string& value) {
    m_suggestion = value;
    SetText(value);
}

void InputField::BeginEdit() {
    if (IsEdited() || !label || !IsInteractable()) return;
    m_textBefore = text;
    // A suggestion is selected whole, so that typing replaces it. MoveCaretTo leaves it so when
    // the click that began the edit gets there.
    if (IsSuggested()) m_edit.SelectAll();
    m_beginFrame = Time::FrameCount();
    m_keyboard = ScreenKeyboard::Open(text, GetComponent<LayoutRect>()->ScreenArea(), keyboard, isMultiline);
    // Made at the first edit and used again later. As a child of the label, the marks move with
    // it.
    if (!m_marks) {
        m_marks = GameObject::Create("Marks", label->transform())->AddComponent<InputMarks>();
        m_marks->SetTakesPointers(false);
        m_marks->SetAnchors(label->pivot, label->pivot);
    }
    m_marks->gameObject()->SetActive(true);
    m_marks->SetColor(caretColor);
    m_marks->SetSelectionColor(selectionColor);
    ShowMarks();
}

void InputField::EndEdit() {
    if (!IsEdited()) return;
    // Let go of before the rest, so that ShowMarks puts the label back to its beginning, and a
    // listener of OnEndEdit that disables the field doesn't end the edit twice.
    std::exchange(m_keyboard, nullptr)->Close(ScreenKeyboardStatus::Done);
    Compose("");
    ShowMarks();
    if (m_marks) m_marks->gameObject()->SetActive(false);
    OnEndEdit(text);
}

void InputField::Submit() {
    // In other states the edit is left to EachFrame, which still takes in what was typed and
    // confirms on Return before it is over.
    if (!IsEdited())
        BeginEdit();
    else if (m_keyboard->Status() == ScreenKeyboardStatus::Visible)
        EndEdit();
}

void InputField::WhenDisabled() {
    Control::WhenDisabled();
    EndEdit();
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    // While editing, the press itself moves the caret, and with Shift extends the selection; a
    // drag goes on from there in FollowPointer.
    if (IsEdited()) MoveCaretTo(event.position, IsShiftHeld());
}

void InputField::OnPointerClick(const PointerEvent& event) {
    if (IsEdited()) return;
    BeginEdit();
    MoveCaretTo(event.position, false);
}

void InputField::EachFrame() {
    if (!IsEdited() || m_beginFrame == Time::FrameCount()) return;  // the key that has led here writes nothing
    ScreenKeyboardStatus status = m_keyboard->Status();
    if (status == ScreenKeyboardStatus::Canceled) {
        // Restored before EndEdit, so that OnEndEdit gets the old text.
        SetText(m_textBefore);
        return EndEdit();
    }
    if (status != ScreenKeyboardStatus::LostFocus) Type();
    // Done without a line break ends the edit but confirms nothing.
    const bool isReturned = status == ScreenKeyboardStatus::Done && Input::TypedText().find('\n') != std::string::npos;
    // The edit ends before Confirm, so OnEndEdit comes ahead of the button's click or the next
    // field's edit.
    if (status != ScreenKeyboardStatus::Visible) EndEdit();
    if (isReturned) Confirm();
    // Besides the line above, a listener called by Type may have ended the edit by disabling the
    // field.
    if (!IsEdited()) return;
    if (next && Input::WasKeyPressed(KeyCode::Tab)) return GoOn();
    Compose(Input::ComposedText());
    // While something is composed, arrows and shortcuts are left to the input method.
    if (!IsComposing()) {
        FollowKeys();
        UseClipboard();
    }
    FollowPointer();
    if (!m_marks) return;
    m_blinkTime += Time::UnscaledDeltaTime();
    // Shown for the first half of each second. ShowMarks sets the time back to 0, so the caret
    // stays visible while it moves.
    m_marks->SetCaretShown(std::fmod(m_blinkTime, 2 * kBlinkSeconds) < kBlinkSeconds);
}

void InputField::GoOn() {
    EndEdit();
    // The selection moves along only if there is one, that is, where pad or keys are in use.
    if (Selection::Current()) Selection::Select(next);
    next->BeginEdit();
}

void InputField::Confirm() {
    // The button goes before the next field, which gets its turn if the button can't be pressed.
    if (confirms && confirms->IsInteractable())
        confirms->Click();
    else if (next)
        GoOn();
}

void InputField::Type() {
    const std::string& typed = Input::TypedText();
    for (size_t at = 0; at < typed.size();) {
        char32_t character = Utf8::Next(typed, at);
        // A line break ends what is taken in: of "ab\ncd" just "ab" is written, unless Shift is
        // held in a field of several lines.
        if (character == '\n' && !(isMultiline && IsShiftHeld())) break;
        if (character == '\b') {
            m_edit.EraseBefore();
            TakeOver();
        } else {
            Insert({&character, 1});
        }
    }
}

void InputField::Compose(const std::string& composed) {
    std::u32string before = std::exchange(m_composed, Utf8::ToCharacters(composed));
    // EachFrame calls this all the time; showing unchanged text again would keep the caret from
    // blinking.
    if (m_composed != before) ShowText();
}

void InputField::Insert(std::u32string_view typed) {
    // The selection will be replaced, so it doesn't count: with a limit of 10 and 3 of 10
    // characters selected, 7 are kept and 3 more fit. Longer input is cut off there. A limit of 0
    // or less means none.
    size_t kept = m_edit.Text().size() - m_edit.SelectedText().size(),
           limit = static_cast<size_t>(std::max(characterLimit, 0));
    std::u32string allowed;
    for (char32_t character : typed) {
        bool isText = character >= ' ' && character != 0x7f && ScreenKeyboard::CanType(character, keyboard);
        // Characters that aren't allowed are skipped, so pasted lines run together in a field of
        // one line.
        if (!isText && !(isMultiline && character == '\n')) continue;
        if (limit > 0 && kept + allowed.size() >= limit) break;
        allowed += character;
    }
    // Returning here keeps the selection when nothing of the input is allowed.
    if (allowed.empty()) return;
    m_edit.Insert(allowed);
    TakeOver();
}

void InputField::FollowKeys() {
    bool selects = IsShiftHeld();
    size_t caret = m_edit.Caret();
    bool hadSelection = m_edit.HasSelection();
    auto isTyped = [](KeyCode key) { return Input::WasKeyPressedRepeating(key); };
    // Without Shift, the caret leaves a selection at its edge.
    bool leaves = hadSelection && !selects;
    // Subtracts nothing at 0, where the unsigned place would wrap around.
    if (isTyped(KeyCode::LeftArrow)) m_edit.MoveCaret(leaves ? m_edit.SelectionStart() : caret - (caret > 0), selects);
    if (isTyped(KeyCode::RightArrow)) m_edit.MoveCaret(leaves ? m_edit.SelectionEnd() : caret + 1, selects);
    auto goTo = [&](float x, float lines) {
        // Asks m_edit again, since an arrow key may have moved the caret in this frame.
        Rect from = label->CaretAt(OffsetOf(m_edit.Caret()));
        // Heights grow upwards: lines of -1 aims one line above the middle of the present one. An
        // infinite x reaches the end of the line.
        m_edit.MoveCaret(PlaceAt({from.x + x, from.Center().y - lines * from.height}), selects);
    };
    if (isTyped(KeyCode::Home)) goTo(-INFINITY, 0);
    if (isTyped(KeyCode::End)) goTo(INFINITY, 0);
    if (isMultiline && isTyped(KeyCode::UpArrow)) goTo(0, -1);
    if (isMultiline && isTyped(KeyCode::DownArrow)) goTo(0, 1);
    if (isTyped(KeyCode::Delete)) {
        m_edit.EraseAfter();
        TakeOver();
    }
    // Shown again only after a change, because ShowMarks restarts the blinking.
    if (m_edit.Caret() != caret || m_edit.HasSelection() != hadSelection) ShowMarks();
}

void InputField::UseClipboard() {
    if (!IsHeld(KeyCode::LeftControl, KeyCode::RightControl) && !IsHeld(KeyCode::LeftCommand, KeyCode::RightCommand))
        return;
    auto isTyped = [](KeyCode letter) { return Input::WasKeyPressed(Keyboard::KeyThatWrites(letter)); };
    if (isTyped(KeyCode::A)) {
        m_edit.SelectAll();
        ShowMarks();
    }
    bool cuts = isTyped(KeyCode::X);
    // A secret text is neither copied nor cut, though pasting into it works.
    if ((cuts || isTyped(KeyCode::C)) && m_edit.HasSelection() && !isSecret) {
        Clipboard::SetText(Utf8::FromCharacters(m_edit.SelectedText()));
        if (cuts) {
            // Replaces the selection with nothing. The field's own Insert can't do this, as it
            // returns on empty input.
            m_edit.Insert({});
            TakeOver();
        }
    }
    // By way of Insert, so the character limit and the kind of keyboard apply to pasted text too.
    if (isTyped(KeyCode::V)) Insert(Utf8::ToCharacters(Clipboard::Text()));
}

// The first finger moves the mouse as well.
void InputField::FollowPointer() {
    // A drag selects as long as the pointer stays on the field, since State is Pressed only there.
    if (State() == ControlState::Pressed && Input::MouseMovement() != Vector2())
        MoveCaretTo(Input::MousePosition(), true);
    auto isBeside = [this](Vector2 place) { return !GetComponent<LayoutRect>()->Contains(place); };
    // Touches are looked at one by one because the mouse follows just the first finger.
    const bool isTappedBeside = std::ranges::any_of(Input::Touches(), [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && isBeside(touch.position);
    });
    if (isTappedBeside || (Input::WasMouseButtonPressed(0) && isBeside(Input::MousePosition()))) EndEdit();
}

std::u32string InputField::ShownText() const {
    constexpr char32_t kHidden = U'•';
    std::u32string shown = m_edit.Text();
    // In the copy alone: with "bc" selected in "abcd" and "x" composed, "axd" is shown while
    // m_edit still holds "abcd".
    if (IsComposing()) shown.replace(m_edit.SelectionStart(), m_edit.SelectedText().size(), m_composed);
    // One dot for each character, so that places in the shown text and in the real one agree.
    return isSecret ? std::u32string(shown.size(), kHidden) : shown;
}

// Of a place in the text, within that of the label.
size_t InputField::OffsetOf(size_t place) const { return Utf8::FromCharacters(ShownText().substr(0, place)).size(); }

// The place in the text that is the nearest to a point, relative to the label's pivot.
size_t InputField::PlaceAt(Vector2 labelPoint) const {
    // The reverse of OffsetOf: the label counts bytes, m_edit characters. A dot takes three bytes,
    // so offset 6 in a secret text is place 2.
    return Utf8::ToCharacters(std::string_view(label->text).substr(0, label->OffsetAt(labelPoint))).size();
}

void InputField::MoveCaretTo(Vector2 screenPoint, bool selects) {
    std::optional<Vector2> point = label ? label->ScreenToLocal(screenPoint) : std::nullopt;
    // A suggestion stays selected whole, and places in the label don't match those in m_edit while
    // something is composed.
    if (!point || IsComposing() || IsSuggested()) return;
    m_edit.MoveCaret(PlaceAt(*point), selects);
    ShowMarks();
}

// The text has changed.
void InputField::TakeOver() {
    std::string before = std::exchange(text, Utf8::FromCharacters(m_edit.Text()));
    ShowText();
    // Called last, when text and label are up to date, and not for edits that leave the text as it
    // was.
    if (text != before) OnValueChanged(text);
}

void InputField::ShowText() {
    // Composed characters aren't in text yet, but would overlap the placeholder.
    if (placeholder) placeholder->SetActive(text.empty() && !IsComposing());
    if (!label) return;
    label->SetText(Utf8::FromCharacters(ShownText()));
    ShowMarks();
}

void InputField::ShowMarks() {
    size_t start = m_edit.SelectionStart(), composedEnd = start + m_composed.size();
    Rect caret = label->CaretAt(OffsetOf(IsComposing() ? composedEnd : m_edit.Caret()));
    // Runs without an edit as well, which is how the label returns to its beginning; the marks
    // below exist only once an edit has begun.
    KeepCaretInView(caret);
    if (!IsEdited()) return;
    caret.width = kCaretWidth;
    auto areasTo = [&](size_t end) { return label->AreasOf(OffsetOf(start), OffsetOf(end)); };
    // While composing, the selection is an empty range and the line runs under the composed
    // characters. Otherwise m_composed is empty, and so is the range of the line.
    m_marks->Show(caret, areasTo(IsComposing() ? start : m_edit.SelectionEnd()), areasTo(composedEnd));
    m_blinkTime = 0;
    if (std::optional<Rect> onScreen = label->ScreenAreaOf(caret)) ScreenKeyboard::SetPlace(*onScreen);
}

// Moves the label where its text is too long for it; at rest the beginning is shown.
void InputField::KeepCaretInView(const Rect& caret) {
    Rect room = label->LocalRect();
    auto follow = [&](float& shift, float from, float to, float roomLength, float textLength) {
        float hidden = std::max(textLength - roomLength, 0.0f);
        if (IsEdited())
            shift = std::max(std::min(shift, from), to - roomLength);
        else
            shift = 0;
        // Also pulls the text back when it gets shorter, so that no gap stays at its end.
        shift = std::clamp(shift, 0.0f, hidden);
    };
    float left = caret.x - room.x, top = room.YMax() - caret.YMax();
    // The caret's width is added to the text's, so that there is room for it after the last
    // character.
    follow(m_labelShift.x, left, left + kCaretWidth, room.width, label->PreferredWidth() + kCaretWidth);
    if (isMultiline) {
        // Several lines scroll up and down only.
        m_labelShift.x = 0;
        follow(m_labelShift.y, top, top + caret.height, room.height, label->PreferredHeight());
    }
    // A growing shift moves the label left and up, as heights grow upwards.
    label->SetAnchoredPosition(m_labelHome + Vector2(-m_labelShift.x, m_labelShift.y));
}
