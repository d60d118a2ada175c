#pragma once
#include "engine/platform/ScreenKeyboard.h"
#include "engine/text/TextEdit.h"
#include "engine/widgets/Control.h"

class Button;
class InputMarks;
class Label;

// A text that players write, with the phone's keyboard or a real one. Whatever they write is shown as it stands, never
// as tags.
//     - name: Field
//       components: [Image: {sprite: Widgets/Field, mode: Sliced}, InputField: {label: ./View/Text, placeholder:
//       ./Hint}] children:
//         - {name: Hint, components: [Label: {text: Your name}]}
//         - {name: View, components: [LayoutRect, ClipArea], children: [{name: Text, components: [Label]}]}
class InputField : public Control, public IPointerClick {
public:
    std::string text;
    Ref<Label> label;             // moves within its parent where the text is longer
    Ref<GameObject> placeholder;  // shown while there is no text
    int characterLimit = 0;       // 0: none
    ScreenKeyboardLayout keyboard = ScreenKeyboardLayout::Default;
    bool isMultiline = false;
    bool isSecret = false;  // a password
    Ref<InputField> next;   // where Tab leads, and Return where it confirms nothing
    Ref<Button> confirms;   // what Return presses
    Color caretColor = Color::White();
    Color selectionColor = {0.4f, 0.6f, 1, 0.4f};
    Event<void(const std::string& text)> OnValueChanged;  // with every character
    Event<void(const std::string& text)> OnEndEdit;       // when the player has finished

    void SetText(const std::string& value);
    // May stay as it is: whoever writes something else replaces all of it.
    void Suggest(const std::string& value);
    void BeginEdit();
    void EndEdit();
    bool IsEdited() const { return m_keyboard != nullptr; }

    // Begins and ends writing.
    void Submit() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void WhenCreated() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    void Type();
    void Compose(const std::string& composed);
    void Insert(std::u32string_view typed);
    void FollowKeys();
    void UseClipboard();
    void FollowPointer();
    void TakeOver();

    bool IsComposing() const { return !m_composed.empty(); }
    bool IsSuggested() const { return !text.empty() && text == m_suggestion; }
    std::u32string ShownText() const;
    size_t OffsetOf(size_t place) const;
    size_t PlaceAt(Vector2 labelPoint) const;
    void MoveCaretTo(Vector2 screenPoint, bool selects);
    void ShowText();
    void ShowMarks();
    void GoOn();
    void Confirm();
    void KeepCaretInView(const Rect& caret);

    TextEdit m_edit;
    std::u32string m_composed;       // by an input method, shown in place of the selection
    Ref<ScreenKeyboard> m_keyboard;  // while it is edited
    std::string m_textBefore, m_suggestion;
    Ref<InputMarks> m_marks;
    Vector2 m_labelHome, m_labelShift;
    float m_blinkTime = 0;
    int m_beginFrame = -1;
};
