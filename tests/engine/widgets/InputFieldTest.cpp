/*
 * Types, taps, pastes and composes into text fields and compares what they store with what their
 * labels show. The fixture holds one field with a hint and a clipped view, and collects the text
 * of each ended edit in one string, so that the number and order of the endings are checked too.
 * Helpers feed input and then run frames, since a field takes it up while a frame runs. The last
 * test has a canvas of its own, with two fields and a button that lead on to each other.
 */
#include "engine/widgets/InputField.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/Clipboard.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

namespace {
std::string s_ended;
void NoteEnd(const std::string& text) { s_ended += "[" + text + "]"; }

class InputFieldTest : public testing::Test {
protected:
    // The members below are initialised before this body runs, so field is already found here. The
    // string outlives a single test and has to be emptied for each.
    InputFieldTest() {
        s_ended.clear();
        field->OnEndEdit.Add<&NoteEnd>();
        RunFrames();
    }

    // The modifier goes down a frame before the key, so that it is already held when the key
    // arrives. Without one, KeyCode::None is fed in its place.
    static void Press(KeyCode key, KeyCode with = KeyCode::None) {
        InputFeed::Key(with, true);
        RunFrames();
        InputFeed::Key(key, true);
        RunFrames();
        InputFeed::Key(key, false);
        InputFeed::Key(with, false);
        RunFrames();
    }
    static void Tap(Vector2 point) {
        InputFeed::TouchDown(0, point);
        RunFrames();
        InputFeed::TouchUp(0);
        RunFrames(2);
    }
    static void Write(std::string_view text) {
        InputFeed::Text(text);
        RunFrames();
    }
    const std::string& Shown() const { return field->label->text; }

    TestCanvas test{R"(
name: Window
components: [LayoutRect]
children:
  - name: Field
    components: [Image: {size: [320, 60]}, InputField: {label: ./View/Text, placeholder: ./Hint}]
    children:
      - {name: Hint, components: [Label: {text: Your name}]}
      - name: View
        components: [LayoutRect: {size: [300, 60]}, ClipArea]
        children:
          - {name: Text, components: [Label: {anchorMin: [0, 0], anchorMax: [1, 1], size: [0, 0], wraps: false, alignment: MiddleLeft, fontSize: 20}]}
)"};
    InputField* field = test.Find<InputField>("Field");
    GameObject* hint = test.root->Find("Field/Hint")->gameObject();
    const Vector2 inside{640, 360}, outside{640, 100};
};
}  // namespace

TEST_F(InputFieldTest, TakesWhatIsWrittenWhileItIsEdited) {
    Write("lost");
    Tap(inside);
    EXPECT_TRUE(ScreenKeyboard::IsVisible());
    Write("<b>小铁匠");
    EXPECT_FALSE(hint->IsActive());
    // The backspace takes the whole last character, though it has three bytes in UTF-8. The line
    // break ends the edit, and what follows it in the same input is dropped.
    Write("\b!\n and more");
    EXPECT_EQ(s_ended, "[<b>小铁!]");
    EXPECT_EQ(Shown(), "<b>小铁!");
    EXPECT_FALSE(field->label->hasTags);
    EXPECT_FALSE(field->IsEdited() || ScreenKeyboard::IsVisible());

    Tap(inside);
    Write("?");
    Tap(outside);
    Tap(inside);
    Write("never mind");
    // Escape brings back the text from before the edit, but still reports an end, hence the same
    // entry twice.
    Press(KeyCode::Escape);
    EXPECT_EQ(s_ended, "[<b>小铁!][<b>小铁!?][<b>小铁!?]");
    EXPECT_EQ(Shown(), "<b>小铁!?");

    // With the pad, the same button begins and ends it.
    Selection::Select(field);
    Ref<InputDevice> pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    for (bool isEdited : {true, false, true}) {
        pad->SetControl(InputControlType::Action1, 1);
        RunFrames();
        pad->SetControl(InputControlType::Action1, 0);
        RunFrames();
        EXPECT_EQ(field->IsEdited(), isEdited);
    }
    // The plus sign is taken in the first frame that Press runs, before Return goes down and ends
    // the edit.
    InputFeed::Text("+");
    Press(KeyCode::Return);
    EXPECT_EQ(Shown(), "<b>小铁!?+");
    EXPECT_FALSE(field->IsEdited());

    field->BeginEdit();
    field->gameObject()->SetActive(false);
    EXPECT_FALSE(ScreenKeyboard::IsVisible());
}

TEST_F(InputFieldTest, CaretAndClipboardChangeAnyPartOfTheText) {
    field->BeginEdit();
    Write("one two");
    struct Case {
        KeyCode key, with;
        const char *typed, *text;
    };
    // Each row goes on from the text, caret and selection that the row before it left, so their
    // order matters. Shift with End selects "ne tweo", for example, which the typed x then
    // replaces. Shift with LeftArrow selects that x, C copies it, and RightArrow drops the
    // selection, so that y is added behind it.
    const Case cases[] = {
        {KeyCode::LeftArrow, KeyCode::None, "e", "one tweo"}, {KeyCode::Home, KeyCode::None, "> ", "> one tweo"},
        {KeyCode::Delete, KeyCode::None, "", "> ne tweo"},    {KeyCode::End, KeyCode::LeftShift, "x", "> x"},
        {KeyCode::LeftArrow, KeyCode::LeftShift, "", "> x"},  {KeyCode::C, KeyCode::LeftControl, "", "> x"},
        {KeyCode::RightArrow, KeyCode::None, "y", "> xy"},    {KeyCode::V, KeyCode::RightControl, "", "> xyx"},
        {KeyCode::A, KeyCode::LeftCommand, "", "> xyx"},      {KeyCode::X, KeyCode::LeftControl, "", ""},
    };
    for (const Case& one : cases) {
        Press(one.key, one.with);
        Write(one.typed);
        EXPECT_EQ(field->text, one.text);
    }
    EXPECT_EQ(Clipboard::Text(), "> xyx");
}

TEST_F(InputFieldTest, WhatIsOnlySuggestedIsReplacedAsAWhole) {
    field->Suggest("All are welcome");
    for (int taps = 1; taps <= 2; ++taps) Tap(inside);  // also who taps into it once more
    // The suggestion is still selected as a whole after the second tap, so the first word replaces
    // it. The next one is merely added.
    Write("friends");
    Write(" only");
    EXPECT_EQ(field->text, "friends only");
}

TEST_F(InputFieldTest, ShowsWhatIsComposedWithoutTakingIt) {
    field->SetText("在?");
    field->BeginEdit();
    // The caret now stands between the two characters, where the composed text has to appear.
    Press(KeyCode::LeftArrow);
    InputFeed::Compose("ni hao");
    RunFrames();
    EXPECT_EQ(Shown(), "在ni hao?");
    // The keys belong to the input method now, and no finger moves the caret away from it.
    Press(KeyCode::LeftArrow);
    Tap(inside + Vector2(-140, 0));
    EXPECT_EQ(field->text, "在?");
    Write("你好");
    EXPECT_EQ(Shown(), "在你好?");
    EXPECT_EQ(field->text, Shown());

    Press(KeyCode::A, KeyCode::LeftControl);
    // With everything selected, the composition is shown in place of the whole text. Ending the
    // edit drops it, and the stored text is shown again.
    InputFeed::Compose("zai");
    RunFrames();
    EXPECT_EQ(Shown(), "zai");
    field->EndEdit();
    EXPECT_EQ(Shown(), "在你好?");
}

TEST_F(InputFieldTest, AllowsOnlyWhatItIsFor) {
    Clipboard::SetText("12\n3four\x01\x7f 5678");
    // Starts from an empty field each time, so that a result depends on nothing but the settings
    // made before the call.
    auto paste = [&] {
        field->SetText("");
        field->BeginEdit();
        Press(KeyCode::V, KeyCode::LeftControl);
        field->EndEdit();
        return field->text;
    };
    // A single line loses the line break and both control characters, but keeps the space.
    EXPECT_EQ(paste(), "123four 5678");
    field->isMultiline = true;
    EXPECT_EQ(paste(), "12\n3four 5678");
    field->characterLimit = 6;
    EXPECT_EQ(paste(), "12\n3fo");
    field->isMultiline = false;
    field->keyboard = ScreenKeyboardLayout::NumberPad;
    // The limit counts what is left after the filter: of the digits 1235678 the first six stay.
    // Cutting to six characters first would leave just 123.
    EXPECT_EQ(paste(), "123567");

    field->isSecret = true;
    paste();
    EXPECT_EQ(Shown(), "••••••");
    field->BeginEdit();
    // The clipboard still holds the pasted text, so it is emptied to show that copying from a
    // secret field puts nothing there.
    Clipboard::SetText("");
    Press(KeyCode::A, KeyCode::LeftControl);
    Press(KeyCode::C, KeyCode::LeftControl);
    EXPECT_EQ(Clipboard::Text(), "");
}

TEST_F(InputFieldTest, KeepsTheCaretInView) {
    field->BeginEdit();
    Write("a text that is a good deal longer than the field in which it is written");
    // The caret's place in the label plus the label's own shift gives its place in the view, which
    // reaches from -150 to 150. At the end of a long text it stands close to the right edge, at
    // about 146.
    auto caretX = [&] {
        Vector2 place = field->label->transform()->LocalPosition();
        return place.x + field->label->CaretAt(field->text.size()).x;
    };
    EXPECT_NEAR(caretX(), 146, 1);
    Press(KeyCode::Home);
    EXPECT_EQ(field->label->transform()->LocalPosition().x, 0);
    // The finger finds the place that is shown.
    Press(KeyCode::End);
    // This is 5 from the right edge of the view, where the end of the shifted text is shown.
    // Reckoned without the shift, the tap would land somewhere in the middle of the text.
    Tap(inside + Vector2(145, 0));
    Write("!");
    EXPECT_EQ(field->text.substr(field->text.size() - 3), "en!");
    field->EndEdit();
    EXPECT_EQ(field->label->transform()->LocalPosition().x, 0);
}

static int s_logins = 0;
static void CountLogin() { ++s_logins; }

TEST(InputFormTest, TabLeadsOnAndReturnConfirms) {
    s_logins = 0;
    TestCanvas test{R"(
name: Window
components: [LayoutRect]
children:
  - name: Name
    components: [Image: {size: [320, 60], anchoredPosition: [0, 100]}, InputField: {label: ./Text, next: ../Password}]
    children: [{name: Text, components: [Label]}]
  - name: Password
    components: [Image: {size: [320, 60]}, InputField: {label: ./Text, next: ../Name, confirms: ../Login}]
    children: [{name: Text, components: [Label]}]
  - {name: Login, components: [Image: {anchoredPosition: [0, -100]}, Button]}
)"};
    auto *name = test.Find<InputField>("Name"), *password = test.Find<InputField>("Password");
    test.Find<Button>("Login")->OnClick.Add<&CountLogin>();
    RunFrames();
    // Key and text arrive in the same frame, so one stroke reaches the form in two ways and must
    // count once.
    auto press = [](KeyCode key, std::string_view text) {
        InputFeed::Key(key, true);
        InputFeed::Text(text);
        RunFrames();
        InputFeed::Key(key, false);
        RunFrames();
    };
    Selection::Select(name);
    // This space doesn't become part of the name, which is just "a" at the end.
    press(KeyCode::Space, " ");
    Selection::Select(nullptr);
    press(KeyCode::A, "a");
    press(KeyCode::Tab, "");
    EXPECT_TRUE(password->IsEdited() && !name->IsEdited());
    press(KeyCode::B, "b");
    press(KeyCode::Tab, "");
    EXPECT_TRUE(name->IsEdited());
    // The first field has no button to confirm, so Return leads to the next one. The line break
    // fed along with it must not confirm the password at once.
    press(KeyCode::Return, "\n");
    EXPECT_TRUE(password->IsEdited());  // a name alone is no answer
    EXPECT_EQ(s_logins, 0);
    press(KeyCode::Return, "\n");
    EXPECT_FALSE(password->IsEdited());
    EXPECT_EQ(s_logins, 1);
    EXPECT_EQ(name->text + "/" + password->text, "a/b");
}
