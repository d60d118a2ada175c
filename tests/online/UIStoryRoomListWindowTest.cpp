/*
 * Checks the list of story rooms and the window that asks for a room's password. The first two
 * tests feed rows and a failure event straight into the windows. The last one enters the double
 * mode with a server address on this device, so it waits in real time, and the statics it changes
 * are put back at its end.
 */
#include "online/UIStoryRoomListWindow.h"

#include <gtest/gtest.h>

#include <thread>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/ModeCommands.h"
#include "app/UIComponent.h"
#include "engine/content/Preferences.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "engine/platform/SystemInfo.h"
#include "engine/session/ServerAddress.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/UIJoinRoomWindow.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

TEST(UIStoryRoomListWindowTest, ARoomWhosePlayersFightCannotBeJoined) {
    GameObject::Create("Game manager")->AddComponent<GameManager>();
    GameObject::Instantiate(Resources::Load<GameObject>("HUD/GameUIRoot"));  // has the texts
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(2);
    auto* window = As<UIStoryRoomListWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::StoryRoomList));
    window->gameObject()->SetActive(true);
    RunFrames(2);
    UIStoryRoomListCellData free, fighting;
    free.PlayerCount = 1;
    fighting.PlayerCount = 2;
    fighting.InBattle = true;
    window->m_ListPanel->SetRoomListData({free, fighting});
    RunFrames(3);
    // One letter for each row, in the order of the children: j where the join button is shown, a
    // dash where it is hidden. The string thus checks the number and order of the rows as well.
    std::string canJoin;
    for (const auto* row : window->gameObject()->GetComponentsInChildren<UIStoryRoomListCellView>())
        canJoin += row->m_BtnJoin->gameObject()->IsActiveSelf() ? 'j' : '-';
    EXPECT_EQ(canJoin, "j-");
}

TEST(UIJoinRoomWindowTest, AWrongPasswordCanBeTypedAnewAtOnce) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));  // with somebody who has keys
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    InputFeed::Key(KeyCode::W, true);
    RunFrames(2);
    // Released before the window opens, so that no key is held down while the password field is
    // edited.
    InputFeed::Key(KeyCode::W, false);
    RunFrames(2);
    GameEntry::UI()->OpenWindow(UIWindowId::JoinRoom);
    RunFrames(2);
    InputField* field = As<UIJoinRoomWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::JoinRoom))->m_InputPassword;
    // The field is edited as soon as the window is open, without a click.
    EXPECT_TRUE(field->IsEdited());
    field->SetText("xyz");
    // Leaves the editing, so that the last check can tell that the failure event began it again.
    field->EndEdit();
    GameEntry::Event()->Fire(nullptr, New<JoinRoomFailureEvent>("wrong"));
    RunFrames(2);
    EXPECT_EQ(field->text, "");
    EXPECT_TRUE(field->IsEdited());
}

// Two can share one device all the same.
TEST(UIStoryRoomListWindowTest, OpensWhileTheServiceIsSilent) {
    GameObject::Create("Game manager")->AddComponent<GameManager>();
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    SystemInfo::isPaced = true;  // may reach the network
    ServerAddress::wanted = "127.0.0.1:1";
    GameObject::Instantiate(OrvikResources::Load("Session/Session"));
    RunFrames(2);
    Preferences::SetInt("Wir_Tut_6", 1);  // nothing to explain here
    CmdEnterDoubleMode().Execute();
    const auto isOpen = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::StoryRoomList); };
    // Frames alone pass too quickly for something that takes real time, so each round also sleeps:
    // 1000 rounds of 5 ms give it at least 5 seconds.
    for (int i = 0; i < 1000 && !isOpen(); ++i) {
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(isOpen());
    auto* window = FindFirst<UIStoryRoomListWindow>();
    const auto isAsking = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::Waiting); };
    // The second request follows as soon as the waiting window of the first has gone. Both must
    // show that window within the call itself, as no frame runs before the check.
    for (const char* press : {"the first", "at once after its answer"}) {
        window->TryJoinRoom("gone");
        EXPECT_TRUE(isAsking()) << press;
        for (int i = 0; i < 1000 && isAsking(); ++i) {
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // Both are static and would otherwise carry over into the tests that run after this one.
    ServerAddress::wanted = "";
    SystemInfo::isPaced = false;
    EXPECT_TRUE(window->m_BtnCreate->GetComponent<Image>()->sprite);  // although it opens for the first time
    EXPECT_TRUE(window->m_BtnOnThisDevice->GetComponent<Image>()->sprite);
}
