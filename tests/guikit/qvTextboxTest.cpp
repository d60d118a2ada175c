/*
 * Types, pastes and clicks into a text box and compares its text, cursor and selection. Keys and
 * mouse go through the input feed and need frames to arrive, while the editing methods are called
 * directly and act at once. Indices count characters, not bytes.
 */
#include "guikit/qvTextbox.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/input/Input.h"
#include "engine/platform/Clipboard.h"

namespace {
std::string s_told;
template <char letter>
void Note(qvControl* control, const std::string& text) {
    s_told += letter + text + ' ';
}

// The feed counts y from the bottom of a screen 720 high, the box from the top: (50, 10) becomes
// (50, 710).
Vector2 OnScreen(float x, float y) { return {x, 720 - y}; }
void Click(float x, float y) {
    InputFeed::MoveMouse(OnScreen(x, y));
    RunFrames();
    InputFeed::MouseButton(0, true);
    RunFrames();
    InputFeed::MouseButton(0, false);
    RunFrames();
}
}  // namespace

TEST(qvTextboxTest, IsWrittenWithTheKeyboard) {
    TestGui gui;
    s_told.clear();
    auto* box = gui.Add<qvTextbox>("Box", {0, 0}, {100, 20});
    box->SetMaxLength(6);
    box->useMobileKeyboard = true;
    box->mobileKeyboardTrigger = qvMobileKeyboardTrigger::ShowOnClick;
    box->TextSubmitted.Add<&Note<'s'>>();
    box->TextCancelled.Add<&Note<'c'>>();
    RunFrames(2);
    Click(50, 10);
    InputFeed::Text("ab");
    RunFrames();
    EXPECT_EQ(box->Text(), "ab");
    EXPECT_EQ(box->CursorIndex(), 2);
    // Four letters fill the box up to 6, g and h are dropped, and the line break submits what is
    // there.
    InputFeed::Text("cdefgh\n");
    RunFrames();
    EXPECT_EQ(box->Text(), "abcdef");
    Click(600, 600);
    Click(50, 10);
    InputFeed::Text("\b\b");
    RunFrames();
    EXPECT_EQ(box->Text(), "abcd");
    // Escape brings back the text from before the box was entered again, and the handler already
    // gets that one.
    InputFeed::Key(KeyCode::Escape, true);
    RunFrames(2);
    EXPECT_EQ(box->Text(), "abcdef");
    EXPECT_EQ(s_told, "sabcdef cabcdef ");
}

TEST(qvTextboxTest, CutsAndPastesByCharactersAndWords) {
    TestGui gui;
    auto* box = gui.Add<qvTextbox>("Box", {0, 0}, {100, 20});
    box->SetText("一二\t three, four");
    EXPECT_EQ(box->Text(), "一二  three, four");
    box->SelectWordAtIndex(6);
    EXPECT_EQ(box->SelectedText(), "three");
    box->CutSelectionToClipboard();
    EXPECT_EQ(Clipboard::Text(), "three");
    EXPECT_EQ(box->Text(), "一二  , four");
    box->MoveCursorToPreviousWord();
    EXPECT_EQ(box->CursorIndex(), 0);
    box->MoveCursorToNextWord();
    EXPECT_EQ(box->CursorIndex(), 6);
    box->DeletePreviousWord();
    EXPECT_EQ(box->Text(), "four");
    box->SelectToEnd();
    box->SetMaxLength(5);
    // This replaces the selected "four". The line break and the control character fall out, and
    // the four characters left fit into 5, though they take six bytes in UTF-8.
    box->PasteAtCursor("a\nb三d\x01");
    EXPECT_EQ(box->Text(), "ab三d");
    box->DeletePreviousChar();
    box->MoveCursorToPreviousChar();
    box->SelectToStart();
    EXPECT_EQ(box->SelectedText(), "ab");
    box->SetSelectionEnd(1);
    box->DeleteSelection();
    EXPECT_EQ(box->Text(), "b三");

    // A shorter text comes while the end of the old one is selected.
    box->SetSelectionEnd(2);
    box->SetSelectionStart(1);
    box->SetText("");
    box->DeleteSelection();
    EXPECT_EQ(box->Text(), "");
}

TEST(qvTextboxTest, TheMousePlacesTheCursor) {
    TestGui gui;
    auto* box = gui.Add<qvTextbox>("Box", {0, 0}, {100, 20});
    box->SetPadding({10, 10, 0, 0});
    box->SetText("abcdefgh");  // three pixels each
    RunFrames(2);
    Click(90, 10);
    // Keeps the next click from counting as the second half of a double click.
    RunFrames(30);
    // 17 is 7 pixels past the padding, at 3 a letter just after the second one. The drag to 26
    // below ends at 16 / 3, after the fifth.
    Click(17, 10);
    EXPECT_EQ(box->CursorIndex(), 2);
    InputFeed::MoveMouse(OnScreen(17, 10));
    InputFeed::MouseButton(0, true);
    RunFrames();
    InputFeed::MoveMouse(OnScreen(26, 10));
    RunFrames();
    EXPECT_EQ(box->SelectedText(), "cde");
    InputFeed::MouseButton(0, false);
    RunFrames(30);
    Click(17, 10);
    Click(17, 10);
    EXPECT_EQ(box->SelectedText(), "abcdefgh");
}
