/*
 * Checks the clock, the memory figures, the screen keyboard and the clipboard; typed input is fed
 * by hand and takes effect in the frames run after it.
 */
#include "engine/platform/SystemInfo.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/input/Input.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/DateTime.h"
#include "engine/platform/ScreenKeyboard.h"

TEST(SystemInfoTest, DatesFollowTheFrames) {
    EXPECT_EQ(DateTime::Now().ToText("%Y%m%d %H:%M:%S"), "20240101 00:00:00");
    // 61 frames have to pass one full second but not two.
    RunFrames(61);
    EXPECT_EQ(DateTime::Now().second, 1);
    // One millisecond before 1970 began: the split into seconds has to round down, to 59 and 999,
    // not towards zero.
    DateTime before1970 = DateTime::FromUnix(-1, false);
    EXPECT_EQ(before1970.ToText("%Y %H:%M:%S"), "1969 23:59:59");
    EXPECT_EQ(before1970.millisecond, 999);
}

TEST(SystemInfoTest, KnowsItsMemory) {
    Time::UseFixedSteps(false);
    EXPECT_GT(SystemInfo::UsedMemory(), 0);
    EXPECT_LT(SystemInfo::UsedMemory(), SystemInfo::SystemMemory());
}

TEST(SystemInfoTest, TheScreenKeyboardTakesWhatIsTyped) {
    Ref<ScreenKeyboard> first = ScreenKeyboard::Open("", {});
    Ref<ScreenKeyboard> keyboard = ScreenKeyboard::Open("你好", {});
    EXPECT_EQ(first->Status(), ScreenKeyboardStatus::LostFocus);
    // The backspace takes 好 as a whole character, the line break finishes the entry, and the
    // question mark behind it is dropped.
    InputFeed::Text("\bé!\n?");
    RunFrames();
    EXPECT_EQ(keyboard->Text(), "你é!");
    EXPECT_EQ(keyboard->Status(), ScreenKeyboardStatus::Done);
    EXPECT_FALSE(ScreenKeyboard::IsVisible());

    keyboard = ScreenKeyboard::Open("1", {}, ScreenKeyboardLayout::NumberPad);
    // The number pad drops the letter; Escape cancels but keeps what was typed.
    InputFeed::Text("a2");
    InputFeed::Key(KeyCode::Escape, true);
    RunFrames();
    EXPECT_EQ(keyboard->Text(), "12");
    EXPECT_EQ(keyboard->Status(), ScreenKeyboardStatus::Canceled);

    keyboard = ScreenKeyboard::Open("你", {});
    // Text still being composed is shown, but isn't part of Text yet.
    InputFeed::Compose("hao");
    RunFrames();
    EXPECT_EQ(keyboard->ShownText(), "你hao_");
    EXPECT_EQ(keyboard->Text(), "你");
    keyboard = ScreenKeyboard::Open("", {});
    RunFrames();
    EXPECT_EQ(keyboard->ShownText(), "_");
}

TEST(SystemInfoTest, TheClipboardHoldsText) {
    Clipboard::SetText("copied");
    EXPECT_EQ(Clipboard::Text(), "copied");
}
