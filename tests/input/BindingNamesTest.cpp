/*
 * Compares the names of keys and mouse buttons with a table, first in English and then again after
 * the language is switched.
 */
#include "input/BindingNames.h"

#include <gtest/gtest.h>

#include "engine/input/BindingSource.h"
#include "text/StringTableManager.h"

TEST(BindingNamesTest, NamesKeysInThePlayersLanguage) {
    // The keys of a combination are named one by one and joined by spaces. The right button has an
    // article here, as inside a sentence, but none in a list.
    const struct {
        BindingSource binding;
        const char *english, *chinese;
    } cases[] = {{KeyCode::W, "W", "W"},
                 {KeyCode::Key3, "3", "3"},
                 {KeyCode::Space, "Space", "空格键"},
                 {std::vector{KeyCode::LeftShift, KeyCode::F1}, "Left Shift F1", "左 Shift F1"},
                 {MouseControl::RightButton, "the right mouse button", "鼠标右键"}};
    for (const auto& c : cases) EXPECT_EQ(NameForPlayers(c.binding), c.english);
    EXPECT_EQ(NameInList(MouseControl::RightButton), "Right mouse button");
    StringTableManager::SetCurrentLanguage(StringTableManagerTombrelSupportedLanguages::CHINESE);
    for (const auto& c : cases) EXPECT_EQ(NameForPlayers(c.binding), c.chinese);
    EXPECT_EQ(NameInList(MouseControl::RightButton), "鼠标右键");
}
