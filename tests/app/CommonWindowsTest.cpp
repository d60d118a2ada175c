/*
 * Runs the common windows of the shell, such as the confirm box, the waiting sign and the fly
 * text, as the player would meet them. The fixture creates the game manager and the GameEntry
 * prefab; the tests then open windows through UIExtension or the UI component, let frames or
 * seconds pass, and press buttons or keys. What they check is mostly who may close a window, which
 * answer runs, and what happens when several requests meet.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/DataRecords.h"
#include "app/DataTableComponent.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "app/UIAtlasComponent.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "app/UIExtension.h"
#include "app/UIFocusManager.h"
#include "app/UIWaitingWindow.h"
#include "core/WaitingSign.h"
#include "engine/audio/AudioRecord.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Sprite.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/KeyCode.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "run/GameManager.h"
#include "run/GamePause.h"

namespace {
// The shell as the game's first scene has it.
class CommonWindowsTest : public testing::Test {
protected:
    CommonWindowsTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
    }

    static UIComponent* UI() { return GameEntry::UI(); }
    static bool IsOpen(UIWindowId id) { return UI()->IsUIWindowOpened(id); }
    template <class T>
    static T* Find(UIWindowId window, std::string_view path) {
        // Nothing is checked on the way, so the path must exist in the window. It may be closed,
        // though: the buttons below are looked up before the box is first opened.
        return UI()->GetUIWindow(window)->transform()->Find(path)->gameObject()->GetComponent<T>();
    }
};
}  // namespace

TEST_F(CommonWindowsTest, ConfirmBoxAnswersOnceAndMayOpenAgain) {
    std::string answers;
    auto ask = [&](const UIExtension::Action& confirm, const UIExtension::Action& cancel, bool isTimed, int tag) {
        UIExtension::OpenCommonConfirmWindow(UI(), "?", "", confirm, cancel, "Yes", "No", isTimed, tag);
    };
    auto* confirm = Find<Button>(UIWindowId::CommonConfirm, "Panel/Buttons/Confirm");
    auto* cancel = Find<Button>(UIWindowId::CommonConfirm, "Panel/Buttons/Cancel");
    auto* label = Find<Label>(UIWindowId::CommonConfirm, "Panel/Buttons/Confirm/Text");

    // The action opens the next question while the click on the first is still being handled.
    // Closing the first afterwards mustn't take the second along.
    ask([&] { answers += "yes ", ask({}, {}, false, 2); }, {}, false, 2);
    RunFrames();
    EXPECT_TRUE(confirm->IsActive() && !cancel->IsActive());
    EXPECT_TRUE(UI()->HasPopWindowOpened());
    confirm->Click();
    EXPECT_EQ(answers, "yes ");
    // The action has asked again, without answers: there is a way out all the same.
    EXPECT_TRUE(!confirm->IsActive() && cancel->IsActive());
    cancel->Click();
    EXPECT_FALSE(IsOpen(UIWindowId::CommonConfirm) || UI()->HasPopWindowOpened());

    ask([&] { answers += "timed "; }, [&] { answers += "wrong "; }, true, 1);
    RunFrames();
    // The countdown starts from ten seconds and has just dropped below it.
    EXPECT_EQ(label->text, "Yes(9)");
    RunSeconds(9.9f);
    EXPECT_EQ(answers, "yes ");
    // Together 10.1 seconds have passed, so the box has confirmed by itself; the cancel action
    // doesn't run.
    RunSeconds(0.2f);
    EXPECT_EQ(answers, "yes timed ");
    EXPECT_FALSE(IsOpen(UIWindowId::CommonConfirm));

    const auto subject = std::make_shared<int>();
    ask([subject] {}, {}, false, 2);
    UI()->CloseWindow(UIWindowId::CommonConfirm);
    // Only the local pointer is left: on closing, the box must let go of its actions and all that
    // they hold.
    EXPECT_EQ(subject.use_count(), 1) << "nobody can answer any more";
}

TEST_F(CommonWindowsTest, QuestionsWaitForEachOther) {
    std::string answers;
    const auto content = [] { return Find<Label>(UIWindowId::CommonConfirm, "Panel/Content")->text; };
    const auto answer = [](const char* button) {
        Find<Button>(UIWindowId::CommonConfirm, std::string("Panel/Buttons/") + button)->Click();
        RunFrames();
    };
    // The text is captured by value, since the returned action outlives this call.
    const auto note = [&](const char* text) { return [&answers, text] { answers += text; }; };
    UIExtension::OpenCommonConfirmWindow(UI(), "?", "own", note("own "), note("not own "));
    // Opened second, it waits in the background until the player's own question is gone.
    UIExtension::AskWhenCalm("?", "news", note("news "), note("no news "));
    RunFrames();
    EXPECT_EQ(content(), "own");
    GameManager::Instance()->LeaveMenus();  // a fight begins: his own question is declined
    EXPECT_EQ(answers, "not own ");
    // With pausing forbidden the news has to wait on, even though no other question is open.
    GamePause::Forbid(GameManager::Instance());
    RunFrames(2);
    EXPECT_FALSE(IsOpen(UIWindowId::CommonConfirm));
    // Now pausing is allowed again, and the sign alone holds the news back.
    std::optional<WaitingSign> waiting = WaitingSign();
    GamePause::Allow(GameManager::Instance());
    RunFrames(2);
    EXPECT_FALSE(IsOpen(UIWindowId::CommonConfirm)) << "it would lie beneath the sign";
    waiting.reset();
    RunSeconds(1);
    EXPECT_EQ(content(), "news");

    // The last word takes the place of an open question, which isn't answered by that and returns
    // later.
    UIExtension::TellLastWord("?", "out", note("out "));
    RunFrames();
    EXPECT_EQ(content(), "out");
    GameManager::Instance()->LeaveMenus();
    EXPECT_EQ(content(), "out") << "it can't be avoided";
    answer("Confirm");
    EXPECT_EQ(content(), "news") << "which had made way";
    answer("Cancel");
    EXPECT_EQ(answers, "not own out no news ");
    EXPECT_FALSE(IsOpen(UIWindowId::CommonConfirm));
}

TEST_F(CommonWindowsTest, WaitingLastsUntilEveryTagIsClosed) {
    // Tags are counted: "a" has to be closed twice and "b" once before the window goes.
    for (const char* tag : {"a", "a", "b"}) UIExtension::OpenWaitingWindow(UI(), tag);
    const Label* reason = FindFirst<UIWaitingWindow>()->reason;
    // The reason appears between 1.5 and 2.5 seconds, so short waits show none.
    RunSeconds(1.5f);
    EXPECT_EQ(reason->text, "");
    RunSeconds(1);
    EXPECT_NE(reason->text, "") << "who waits long wants to know for what";
    for (const char* tag : {"a", "b"}) {
        UIExtension::CloseWaitingWindow(UI(), tag);
        EXPECT_TRUE(IsOpen(UIWindowId::Waiting));
    }
    UIExtension::CloseWaitingWindow(UI(), "a");
    EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
    UIExtension::OpenWaitingWindow(UI(), "a");
    // One call is enough here, whatever tags are open.
    UIExtension::ForceCloseWaitingWindow(UI());
    EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
}

TEST_F(CommonWindowsTest, WaitingEndsWithWhoeverWasToAnswer) {
    // The sign lives inside the function, so dropping the function ends the waiting even if it was
    // never called.
    std::function<void()> answer = [waiting = WaitingSign()] {};
    std::function<void()> another = [waiting = WaitingSign()] {};
    EXPECT_TRUE(IsOpen(UIWindowId::Waiting));
    {
        // While the break lives the window is hidden, but the signs still count. One of them ends
        // meanwhile; the other brings the window back afterwards.
        const WaitingBreak question;
        EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
        answer = {};
    }
    EXPECT_TRUE(IsOpen(UIWindowId::Waiting));
    another = {};
    EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
}

TEST_F(CommonWindowsTest, WhoWaitsForWhatHeCanDoWithoutMayGoBack) {
    const auto waiting = WaitingSign::Leavable();
    std::optional<WaitingSign> needed = WaitingSign();
    const auto* back = FindFirst<UIWaitingWindow>()->back.Get();
    RunSeconds(1);
    // One sign that can't be left is enough to hide the button.
    EXPECT_FALSE(back->IsActive()) << "something else must be awaited";
    needed.reset();
    RunFrames(2);
    ASSERT_TRUE(back->IsActive());
    back->OnClick();
    EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
    EXPECT_TRUE(waiting.WasLeft());
    // The sign that was left still exists, yet the window opens for the new one and offers no way
    // back from it.
    needed = WaitingSign();
    RunSeconds(1);
    EXPECT_FALSE(back->IsActive());
}

TEST_F(CommonWindowsTest, FlyTextGoesByItself) {
    int ended = 0;
    auto say = [&](const char* text, float seconds) {
        UIExtension::OpenFlyTextWindow(UI(), text, [&] { ++ended; }, seconds);
    };
    // Without a duration nothing opens, and the end isn't reported either, as the count of 0 below
    // shows.
    say("at once", 0);
    EXPECT_FALSE(IsOpen(UIWindowId::CommonFlyText));
    say("first", 0.3f);
    // Dropped, not queued: the first text stays, and after it the window is closed and only one
    // end has been counted.
    say("second", 0.3f);
    RunSeconds(1.4f);
    EXPECT_EQ(Find<Label>(UIWindowId::CommonFlyText, "Panel/Content")->text, "first");
    EXPECT_FALSE(UI()->HasPopWindowOpened());
    EXPECT_EQ(ended, 0);
    RunSeconds(0.2f);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(IsOpen(UIWindowId::CommonFlyText));

    say("closed early", 0.3f);
    RunSeconds(1);
    UI()->CloseWindow(UIWindowId::CommonFlyText);
    // The closed text would have ended about 1.5 seconds after its start, which is half a second
    // into this one. Its old timer mustn't close the new text.
    say("after it", 0.3f);
    RunSeconds(1);
    EXPECT_TRUE(IsOpen(UIWindowId::CommonFlyText));
}

TEST_F(CommonWindowsTest, PadBeginsAtTheButtonsOfTheBox) {
    InputManager::Attach(New<InputDevice>("Pad"));
    UIExtension::OpenCommonConfirmWindow(UI(), "?", "", {}, {});
    RunFrames();
    // Without any action only the cancel button is there to be selected.
    EXPECT_EQ(Selection::Current(), Find<Button>(UIWindowId::CommonConfirm, "Panel/Buttons/Cancel"));
}

TEST_F(CommonWindowsTest, AnswersAloud) {
    GameManager::AttemptSoundEngineInitialization();
    InputManager::Attach(New<InputDevice>("Pad"));
    const auto heardOf = [](KeyCode key) {
        std::vector<std::string> heard;
        // The key is down for one frame and up for two. Sounds are gathered after each, as the
        // record keeps just the last frame.
        for (const bool isHeld : {true, false, false}) {
            InputFeed::Key(key, isHeld);
            RunFrames();
            for (const PostedSound& post : AudioRecord::LastFrame()) heard.push_back(post.event);
        }
        return heard;
    };
    const struct {
        // The order matters: the arrow leaves the box open with another button selected, which
        // Return then presses. The third case gets a new box, where the same key presses the
        // button selected at first.
        KeyCode key;
        const char* event;
    } cases[] = {{KeyCode::LeftArrow, "Play_UI_menu_select_01"},
                 {KeyCode::Return, "Play_UI_menu_back_01"},
                 {KeyCode::Return, "Play_UI_menu_confirm_01"}};
    for (const auto& [key, event] : cases) {
        if (!IsOpen(UIWindowId::CommonConfirm))
            UIExtension::OpenCommonConfirmWindow(UI(), "?", "", [] {}, [] {}, "Yes", "No");
        RunSeconds(0.5f);
        // Comparing the whole list also rules out a second sound.
        EXPECT_EQ(heardOf(key), std::vector<std::string>{event});
    }
}

TEST_F(CommonWindowsTest, ShellReadsItsContent) {
    const auto* roles = GameEntry::DataTable()->LoadDataTable<DR_ShopRoleData>("DR_ShopRoleData");
    const auto* skins = GameEntry::DataTable()->LoadDataTable<DR_RoleSkinData>("DR_RoleSkinData");
    ASSERT_TRUE(roles && skins);
    for (const DR_ShopRoleData& role : roles->GetAllDataRows())
        for (int skin : role.RoleSkinList) {
            // The two tables must agree in both directions: each skin a role lists exists and
            // names that role as its own.
            ASSERT_TRUE(skins->GetDataRow(skin));
            EXPECT_EQ(skins->GetDataRow(skin)->ForRole, role.RoleType);
        }
    // The local configuration makes the test independent of a server.
    GameEntry::ServerConfig()->UseLocalConfig();
    EXPECT_EQ(GameEntry::ServerConfig()->WordChallengeServerConfig()->GetUnlockWordGroup(5).size(), 2u);
    EXPECT_TRUE(GameEntry::UIAtlas()->GetSpriteByConfigId(3, "Icon"));
    EXPECT_FALSE(GameEntry::UIAtlas()->GetSpriteByConfigId(3, "Item"));
}

TEST_F(CommonWindowsTest, WindowsLeaveNotchesFreeButDarkenAllOfTheScreen) {
    const auto width = static_cast<float>(Display::Width()), height = static_cast<float>(Display::Height());
    Display::SetSafeArea({100, 0, width - 100, height});
    UI()->OpenWindow(UIWindowId::CommonConfirm);
    RunFrames(2);
    auto* window = UI()->GetUIWindow(UIWindowId::CommonConfirm)->GetComponent<LayoutRect>();
    EXPECT_NEAR(window->ScreenArea()->x, 100, 1);
    EXPECT_NEAR(window->ScreenArea()->width, width - 100, 1);
    // The shade belongs to the window but reaches beyond it, to the edges of the screen.
    const Rect shade = *Find<LayoutRect>(UIWindowId::CommonConfirm, "Shade")->ScreenArea();
    EXPECT_NEAR(shade.x, 0, 1);
    EXPECT_NEAR(shade.width, width, 1);
    // The safe area is shared by all tests of the process, so it is put back.
    Display::SetSafeArea({});
}

// Those that can be opened without a service.
TEST_F(CommonWindowsTest, EscapeClosesEachWindow) {
    for (UIWindowId id : {UIWindowId::LanguageSetting, UIWindowId::GameInputModeSelect, UIWindowId::Setting,
                          UIWindowId::PrivacyPanel, UIWindowId::Wardrobe}) {
        // Names the window in a failure, as the loop repeats the same checks.
        SCOPED_TRACE(ToText(id));
        UI()->OpenWindow(id);
        RunSeconds(1);
        ASSERT_TRUE(IsOpen(id));
        InputFeed::Key(KeyCode::Escape, true);
        RunFrames();
        InputFeed::Key(KeyCode::Escape, false);
        RunSeconds(1);
        EXPECT_FALSE(IsOpen(id));
        // A window that ignored the key would lie in the way of the next one.
        if (IsOpen(id)) UI()->CloseWindow(id);
    }
}
