#include "online/UIStoryRoomListWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/widgets/Button.h"
#include "run/GameManager.h"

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
    std::string canJoin;
    for (const auto* row : window->gameObject()->GetComponentsInChildren<UIStoryRoomListCellView>())
        canJoin += row->m_BtnJoin->gameObject()->IsActiveSelf() ? 'j' : '-';
    EXPECT_EQ(canJoin, "j-");
}
