/*
 * Runs the friend list, the player card and the player search against a platform kept in memory.
 * The windows reach it through SDKEntry, and whatever it returns decides what they show. Its list
 * of friends is shared by query and removal, so a friend removed on the card must be missing when
 * the list is read again. A search stays open until the test supplies its result, which has to
 * happen after the button was pressed.
 */
#include "online/UIMyFriendWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "net/PlayerService.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "online/UIPlayerInfoShow.h"
#include "online/UISearchPlayerWindow.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

namespace {
// Has two friends until they are removed, and finds whoever is asked for, when it answers.
class Platform : public SDKBase {
public:
    std::vector<SDKFriendInfo> friends = {{{"ann", "Ann", ""}, true, {}}, {{"bert", "Bert", ""}, false, {}}};
    std::vector<std::string> requests;
    // The open end of the running search: the test completes it to play the network's answer.
    TaskSource<std::optional<SDKFriendsQueryFriendListResponse>> search;

    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList() override {
        co_return SDKFriendsQueryFriendListResponse{friends};
    }
    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsSearchUserByNickName(std::string) override {
        // Each search gets a new source, as one that was completed can't be completed again. A
        // result set before the press would go to the previous search.
        search = {};
        return search.GetTask();
    }
    Task<bool> FriendsIsFriend(std::string objectId) override {
        co_return std::ranges::any_of(friends,
                                      [&](const SDKFriendInfo& each) { return each.User.ObjectId == objectId; });
    }
    Task<> FriendsDeleteFriend(std::string objectId) override {
        std::erase_if(friends, [&](const SDKFriendInfo& each) { return each.User.ObjectId == objectId; });
        co_return;
    }
    Task<> FriendsAddFriendByObjectId(std::string objectId) override {
        // The request is only noted. The player doesn't become a friend by it, just as one who is
        // asked still has to agree.
        requests.push_back(objectId);
        co_return;
    }
};

class UIMyFriendWindowTest : public testing::Test {
protected:
    void SetUp() override {
        SystemInfo::isPaced = true;  // may reach the network
        // The fixture is left before anything is built. TearDown runs after a skip too, so the
        // pacing is still switched off.
        if (!SDKEntry::IsConnectedInternet()) GTEST_SKIP() << "Nobody is asked without a network.";
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        SDKEntry::SetSDK(platform);
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    }
    void TearDown() override {
        // The platform goes with the fixture, so the entry must not keep it for the next test.
        SDKEntry::SetSDK(nullptr);
        SystemInfo::isPaced = false;
    }
    template <class Window>
    static Window* Open(UIWindowId id) {
        GameEntry::UI()->OpenWindow(id);
        RunFrames(2);
        return As<Window>(GameEntry::UI()->GetUIWindow(id));
    }
    static UIPlayerInfoShow* Card() {
        return As<UIPlayerInfoShow>(GameEntry::UI()->GetUIWindow(UIWindowId::PlayerInfoShow));
    }
    static bool IsOpen(UIWindowId id) { return GameEntry::UI()->IsUIWindowOpened(id); }
    // The answers come as tasks, so two frames are run after the click before anything is checked.
    static void Press(Button* button) {
        button->Click();
        RunFrames(2);
    }

    Ref<Platform> platform = New<Platform>();
};
}  // namespace

TEST_F(UIMyFriendWindowTest, AFriendWhoIsRemovedLeavesTheList) {
    auto* window = Open<UIMyFriendWindow>(UIWindowId::MyFriend);
    // Both friends are listed in the platform's order, offline ones included: Ann is cell 0, Bert
    // cell 1.
    ASSERT_EQ(window->GetNumberOfCells(nullptr), 2);
    auto* bert = As<UIMyFriendCellView>(window->m_Scroller->FindCell(1));
    EXPECT_FLOAT_EQ(bert->canvasGroup->alpha, 0.8f);
    EXPECT_TRUE(bert->m_OfflineGo->IsActive());
    EXPECT_FALSE(bert->m_OnlineGo->IsActive());

    Press(bert->GetComponent<Button>());
    ASSERT_TRUE(IsOpen(UIWindowId::PlayerInfoShow));
    EXPECT_FALSE(Card()->inviteBtn->gameObject()->IsActive()) << "is offline";
    Press(Card()->goBackBtn);
    // Ann is online, so only the missing room can hide the button. An invitation needs both.
    Press(window->m_Scroller->FindCell(0)->GetComponent<Button>());
    EXPECT_FALSE(Card()->inviteBtn->gameObject()->IsActive()) << "there is no room yet";
    Press(Card()->removeBtn);
    EXPECT_FALSE(IsOpen(UIWindowId::PlayerInfoShow));
    ASSERT_EQ(window->GetNumberOfCells(nullptr), 1);
    // The cell is looked up again, not taken from before: Bert moved from index 1 to 0 when Ann
    // went.
    EXPECT_EQ(As<UIMyFriendCellView>(window->m_Scroller->FindCell(0))->m_TextName->text, "Bert");
    // The waiting window must not outlast the removal, or it would stay over the list.
    EXPECT_FALSE(IsOpen(UIWindowId::Waiting));
}

TEST_F(UIMyFriendWindowTest, TheSearchFindsOthersAndIsReadyAgain) {
    auto* window = Open<UISearchPlayerWindow>(UIWindowId::SearchPlayer);
    // Pressing starts the search and leaves it open, then the answer completes it, and two frames
    // let the window show it. Three searches in a row also prove that the button works again after
    // each, even after one without an answer.
    const auto search = [&](std::optional<SDKFriendsQueryFriendListResponse> answer) {
        window->inputField->SetText("e");
        Press(window->searchBtn);
        platform->search.SetResult(std::move(answer));
        RunFrames(2);
        return window->FoundCount();
    };
    // The id "me" is the one the fixture gave to the player himself, so the window must leave this
    // entry out: of self and eve together it shows one.
    const SDKFriendInfo self{{"me", "Me", ""}, true, {}}, eve{{"eve", "Eve", ""}, true, {}};
    EXPECT_EQ(search(std::nullopt), 0);
    EXPECT_EQ(search({{{self}}}), 0);
    EXPECT_EQ(search({{{self, eve}}}), 1);

    Press(window->parent->gameObject()->GetComponentInChildren<UISearchItemPlayer>()->btn);
    ASSERT_TRUE(IsOpen(UIWindowId::PlayerInfoShow));
    Press(Card()->addFriend4Btn);
    // Comparing the whole list shows that one click sends one request, and to the player on the
    // card.
    EXPECT_EQ(platform->requests, std::vector<std::string>{"eve"});
    EXPECT_FALSE(IsOpen(UIWindowId::PlayerInfoShow));
}
