/*
 * Checks the windows of the weekly challenge: the reward boxes, the choice of a minimum level for
 * a room, and the rows of the room list. The fixture signs in a player and runs the download of
 * the server config before the rewards are set up. The tests then set levels in the player service
 * or the data center and read from the widgets what follows from them.
 */
#include "online/UIWeekChallengeWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollList.h"
#include "net/PlayerService.h"
#include "online/ShopData.h"
#include "online/ShopService.h"
#include "online/UIWeekChallengePanelReward.h"
#include "online/UIWeekChallengeRoomListPanel.h"
#include "online/UIWeekRoomInfoLevelSelectPanel.h"
#include "online/UIWeekRoomInfoWindow.h"
#include "online/WeekRewards.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

namespace {
struct UIWeekChallengeWindowTest : testing::Test {
    UIWeekChallengeWindowTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("HUD/GameUIRoot"));  // has the texts
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        GameStatsManager::Load(1);
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
        // The download is a routine that goes on over the next frames, so the rewards are
        // initialised after those 5 frames.
        GameEntry::ServerConfig()->StartRoutine(GameEntry::ServerConfig(),
                                                GameEntry::ServerConfig()->DownloadServerConfig());
        RunFrames(5);
        WeekRewards::Instnace()->Init();
    }
    ~UIWeekChallengeWindowTest() override { PlayerService::m_SelfDetailData = nullptr; }

    // Of looks that they unlock.
    static int Fragments() {
        // Counts the skins that are still waiting for fragments. One that became unlocked between
        // two calls would drop out of the sum.
        int count = 0;
        for (const auto& [character, role] : ShopService::Instnace()->GetShopData().roleData)
            for (const RoleSkinData* skin : role.roleSkinData)
                if (skin->playerSkinState == PlayerSkinState::碎片解锁) count += skin->currentDebris;
        return count;
    }
    template <class Window>
    static Window* Find(UIWindowId id) {
        return As<Window>(GameEntry::UI()->GetUIWindow(id));
    }
};
}  // namespace

TEST_F(UIWeekChallengeWindowTest, ABoxGivesItsRewardsOnce) {
    using enum UIWeekChallengeBoxState;
    // With level 5 passed, the first two of the five boxes can be opened and the bar is half full.
    PlayerService::Instnace()->SetWeekChallengePassMaxLevel(5);
    auto* window = Find<UIWeekChallengeWindow>(UIWindowId::WeekChallenge);
    window->gameObject()->SetActive(true);
    UIWeekChallengePanelReward* panel = window->m_RewardPanel;
    panel->Show();
    panel->OnOpen();
    RunFrames(2);
    const std::vector<UIWeekChallengeBoxState> states = {CanOpen, CanOpen, Close, Close, Close};
    for (size_t i = 0; i < states.size(); ++i) EXPECT_EQ(panel->uiWeekChallengeBoxItems[i]->State(), states[i]) << i;
    EXPECT_FLOAT_EQ(panel->barImage->Width(), panel->barbg->Width() / 2);

    // Clicks a box and returns the diamonds owned afterwards, so a box that gives nothing returns
    // the same number as before.
    const auto touch = [&](size_t box) {
        panel->uiWeekChallengeBoxItems[box]->button->Click();
        RunFrames(2);
        return GameStatsManager::Instance()->Diamond();
    };
    const int before = GameStatsManager::Instance()->Diamond(), fragments = Fragments();
    EXPECT_EQ(touch(0), before + 25);
    // The second touch adds nothing: 25 diamonds and 3 fragments are all that both touches give.
    EXPECT_EQ(touch(0), before + 25);
    EXPECT_EQ(Fragments(), fragments + 3);
    EXPECT_EQ(touch(2), before + 25);
    EXPECT_TRUE(panel->awardShowNode->IsActive()) << "shows what the closed box holds";
    // Two awards are shown for box 2, and again two for box 3. The old ones must be cleared when
    // another box is touched, or there would be four.
    EXPECT_EQ(panel->awardParent->ChildCount(), 2);
    touch(3);
    EXPECT_TRUE(panel->awardShowNode->IsActive());
    EXPECT_EQ(panel->awardParent->ChildCount(), 2);
    // A second touch on the same closed box hides its awards again.
    touch(3);
    EXPECT_FALSE(panel->awardShowNode->IsActive());
}

TEST_F(UIWeekChallengeWindowTest, ARoomAsksForNoLevelAboveThePlayersOwn) {
    // The difficulty of 3 gives the list three cells, for the levels 1 to 3. Cells count from 0,
    // so the third is cell 2.
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 3;
    GameEntry::UI()->OpenWindow(UIWindowId::WeekRoomInfo);
    auto* window = Find<UIWeekRoomInfoWindow>(UIWindowId::WeekRoomInfo);
    RunFrames(2);
    // Kept as the text of an untouched room, to compare with after the choice and after the window
    // has been opened again.
    const std::string first = window->m_TextMinLv->text;
    window->m_BtnMinLvSelect->Click();
    RunFrames(2);
    UIWeekRoomInfoLevelSelectPanel* levels = window->m_LevelSelectPanel;
    ASSERT_EQ(levels->GetNumberOfCells(nullptr), 3);
    auto* third = As<UIWeekRoomInfoLevelSelectCellView>(levels->m_Scroller->FindCell(2));
    third->m_Btn->Click();
    RunFrames(2);
    EXPECT_TRUE(third->m_ActiveGo->IsActive());
    levels->m_BtnClose->Click();
    EXPECT_NE(window->m_TextMinLv->text, first);
    window->Close();
    GameEntry::UI()->OpenWindow(UIWindowId::WeekRoomInfo);
    // No frame has run since the opening, so the text has to be reset within OpenWindow itself.
    EXPECT_EQ(window->m_TextMinLv->text, first) << "each room begins anew";
}

TEST_F(UIWeekChallengeWindowTest, TheLevelIsThePlayersOwnAgainAfterAnotherPlayersRoom) {
    GameObject::Instantiate(Resources::Load<GameObject>("Session/Session"));
    // Stands for the level left over from somebody else's room. Opening the window must replace it
    // with the player's own, which is 1 for this account.
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 7;
    GameEntry::UI()->OpenWindow(UIWindowId::WeekChallenge);
    EXPECT_EQ(GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel, 1);
}

TEST_F(UIWeekChallengeWindowTest, ARoomAboveTheOwnLevelSaysSoAndCantBeJoined) {
    auto* panel = Find<UIWeekChallengeWindow>(UIWindowId::WeekChallenge)->m_RoomListPanel.Get();
    // The row gets its data directly, so neither the list nor an open window is needed.
    UIWeekChallengeRoomCellView* row = panel->m_ScrollerController->row;
    PlayerService::Instnace()->SetSelfPlayerWeekChallengeLevel(3);
    // A room at the player's own level of 3 can be joined; one level above it, the button gives
    // way to the note that the level falls short.
    for (int level : {3, 4}) {
        UIWeekChallengeRoomCellData room;
        room.RankLv = level;
        row->SetData(room);
        EXPECT_EQ(row->m_BtnJoin->gameObject()->IsActiveSelf(), level == 3);
        EXPECT_EQ(row->m_FallShortGo->IsActiveSelf(), level == 4);
    }
}
