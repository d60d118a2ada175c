/*
 * Checks how the tutorial window turns its pages, stops the time and closes, and when it calls the
 * action handed over with a lesson. The fixture keeps the window from the start, and the tests
 * open it through the UI component, press its buttons and let frames run until its transitions are
 * over.
 */
#include "online/UITutorial.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Toggle.h"
#include "run/GameManager.h"

namespace {
class UITutorialTest : public testing::Test {
protected:
    UITutorialTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        m_window = As<UITutorial>(GameEntry::UI()->GetUIWindow(UIWindowId::Tutorial));
    }

    // The lessons below pass true, the number of the toggle to be on and, where needed, an action
    // for after the closing. The 30 frames let the opening finish.
    void Open(const UIWindowData& data = {}) {
        GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, data);
        RunFrames(30);
    }
    bool IsOpen() const { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::Tutorial); }
    bool HasLeft() const { return m_window->leftButton->IsActive(); }
    bool HasRight() const { return m_window->rightButton->IsActive(); }

    Ref<UITutorial> m_window;
};
}  // namespace

TEST_F(UITutorialTest, PagesAreTurned) {
    EXPECT_EQ(Time::TimeScale(), 1);
    Open();
    EXPECT_EQ(Time::TimeScale(), 0);  // nobody is hit while reading
    // The first topic has two pages, so a single click to the right reaches its end.
    EXPECT_TRUE(!HasLeft() && HasRight());
    m_window->rightButton->Click();
    RunFrames(30);
    EXPECT_TRUE(HasLeft() && !HasRight());
    m_window->toggles[4]->SetIsOn(true);
    RunFrames(30);
    // Topic 4 has one page and needs no arrows; choosing it also switches toggle 0 off.
    EXPECT_FALSE(HasLeft() || HasRight() || m_window->toggles[0]->isOn);
    m_window->closeButton->Click();
    RunFrames(30);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(UITutorialTest, LessonActsOnceAfterItHasClosed) {
    std::string calls;
    const std::function<void()> action = [&] { calls += IsOpen() ? "open " : "closed "; };
    Open({true, 6, action});
    EXPECT_TRUE(m_window->toggles[6]->isOn);
    m_window->closeButton->Click();
    // Comes while the window is still closing and must not call the action a second time.
    m_window->closeButton->Click();
    RunFrames(30);
    EXPECT_EQ(calls, "closed ");

    Open({true, 6, action});
    // Closing it from outside skips the action, so the text keeps its single entry.
    GameEntry::UI()->CloseWindow(UIWindowId::Tutorial);  // as when a level begins
    RunFrames(30);
    EXPECT_EQ(calls, "closed ");
}

// The first one comes just as the hero can walk.
TEST_F(UITutorialTest, WhoeverWalksOnClosesALessonButNotUnseen) {
    GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, 6});
    // The first W comes after 5 frames and is ignored. The second comes after 5 + 2 + 25 + 60 = 92
    // frames and closes the lesson.
    for (const bool isSeen : {false, true}) {
        RunFrames(isSeen ? 60 : 5);
        InputFeed::Key(KeyCode::W, true);
        RunFrames(2);
        InputFeed::Key(KeyCode::W, false);
        RunFrames(25);
        EXPECT_EQ(IsOpen(), !isSeen);
    }
}

TEST_F(UITutorialTest, ClosesAlsoAfterAllWindowsWereHiddenMeanwhile) {
    std::string calls;
    const std::function<void()> action = [&] { calls += "closed "; };
    Open({true, 6, action});
    m_window->closeButton->Click();
    RunFrames(3);
    // Interrupts the closing after 3 frames. The window must come back fully visible, and the next
    // click must close it with one call in all.
    GameEntry::UI()->HideUIRoot();
    RunFrames(3);
    GameEntry::UI()->ShowUIRoot();
    RunFrames(30);
    EXPECT_EQ(m_window->totalCanvas->alpha, 1);
    m_window->closeButton->Click();
    RunFrames(30);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(calls, "closed ");
}
