/*
 * Checks what the friend service makes of the platform's answers and how the request window works
 * through its list. A fake SDK answers at once with fixed friends and requests, so results can be
 * read without waiting. The service is one shared instance that remembers what it heard, so the
 * order of steps in the long test matters: its last check relies on the friends fetched at the
 * start.
 */
#include "online/FriendService.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollList.h"
#include "net/PlayerService.h"
#include "online/FriendRequestInfo.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "online/UIFriendRequestsWindow.h"
#include "run/GameManager.h"

namespace {
// Knows two friends, and requests of which two are one.
class FriendlySDK : public SDKBase {
public:
    std::string changedName;

    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList() override {
        co_return SDKFriendsQueryFriendListResponse{
            {{{"1234567890", "", ""}, false, {}}, {{"b", "Bert", "icon"}, true, {}}}};
    }
    Task<std::optional<SDKFriendQueryRequestListResponse>> FriendsQueryFriendRequestList() override {
        co_return SDKFriendQueryRequestListResponse{
            {{"1", {"a", "Ann", ""}}, {"2", {"b", "Bert", ""}}, {"1", {"c", "Carl", ""}}}};
    }
    Task<std::optional<SDKFriendQueryFriendResponse>> FriendsSearchUserByObjectId(std::string objectId) override {
        SDKFriendInfo info{{objectId, "Me", ""}, true, {}};
        // With "none" the key is missing altogether, which is another case than a key with an
        // empty text.
        if (changedName != "none") info.RichPresence[FriendService::ChangeNameKey] = changedName;
        co_return SDKFriendQueryFriendResponse{info};
    }
};

class FriendServiceTest : public testing::Test {
protected:
    FriendServiceTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
    }
    // The caller names the class that belongs to the id. Two frames let the window be set up
    // before it is used.
    template <class Window>
    static Window* Open(UIWindowId id, const UIWindowData& data = {}) {
        GameEntry::UI()->OpenWindow(id, data);
        RunFrames(2);
        return As<Window>(GameEntry::UI()->GetUIWindow(id));
    }
};
}  // namespace

TEST_F(FriendServiceTest, RequestsGoWhenTheyAreAnswered) {
    Ref<FriendRequestList> list = New<FriendRequestList>();
    for (const char* id : {"a", "b"}) list->Requests.push_back({id, id, "", {id, {id, id, ""}}});
    // The window gets a plain pointer; the Ref above keeps the list alive for the whole test.
    auto* window = Open<UIFriendRequestsWindow>(UIWindowId::FriendRequestsWindow, {list.Get()});
    ASSERT_EQ(window->GetNumberOfCells(nullptr), 2);
    // Looks for the first cell anew at each press, because an answered request leaves the list and
    // its cell may be gone. The pointer to member lets the caller choose the button.
    const auto press = [&](Ref<Button> UIFriendRequestCellView::* button) {
        (window->m_Scroller->gameObject()->GetComponentInChildren<UIFriendRequestCellView>()->*button)->Click();
        RunFrames(2);
    };
    press(&UIFriendRequestCellView::m_BtnAccept);
    EXPECT_EQ(window->GetNumberOfCells(nullptr), 1);
    EXPECT_TRUE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::FriendRequestsWindow));
    press(&UIFriendRequestCellView::m_BtnDecline);
    // With the last request answered, the window closes by itself.
    EXPECT_FALSE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::FriendRequestsWindow));
}

TEST_F(FriendServiceTest, TellsWhatThePlatformKnows) {
    SystemInfo::isPaced = true;  // may reach the network
    if (!SDKEntry::IsConnectedInternet()) GTEST_SKIP() << "Nobody is asked without a network.";
    Ref<FriendlySDK> sdk = New<FriendlySDK>();
    SDKEntry::SetSDK(sdk);
    FriendService* service = FriendService::Instnace();

    const std::vector<UIMyFriendCellData> friends = service->FetchMyFriendList().Result();
    ASSERT_EQ(friends.size(), 2u);
    // A friend without a name is called Guest with the first six characters of his id: 1234567890
    // gives 123456.
    EXPECT_EQ(friends[0].Name, "Guest123456");
    // The friend listed with false gets state 0, the one with true gets 1.
    EXPECT_EQ(friends[0].State, 0);
    EXPECT_EQ(friends[1].State, 1);

    const std::vector<FriendRequestInfo> requests = service->FriendsQueryFriendRequestList().Result();
    ASSERT_EQ(requests.size(), 2u);
    // Ann's and Carl's requests both have the id "1"; the later one replaces the earlier, so two
    // of the three remain.
    EXPECT_EQ(requests[0].NickName, "Carl");
    // Request "2" now arrives by itself as well. From then on the list leaves it out, and 2 - 1 =
    // 1 remains.
    service->OnReceiveFriendAddReq({"2", {"b", "Bert", ""}});
    EXPECT_EQ(service->FriendsQueryFriendRequestList().Result().size(), 1u) << "a question asks about the other";

    // The question below is about the player himself, so there has to be one.
    PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
    // The flag counts when the whole text is a number other than zero: "3" does, while "1x" fails
    // for the letter behind its digit.
    for (const auto& [flag, isChanged] : std::map<std::string, bool>{
             {"none", false}, {"", false}, {"0", false}, {"1", true}, {"3", true}, {"yes", false}, {"1x", false}}) {
        sdk->changedName = flag;
        EXPECT_EQ(service->GetSelfHaveChangeName().Result(), isChanged) << flag;
    }

    SDKEntry::SetSDK(nullptr);
    EXPECT_EQ(service->FetchMyFriendList().Result().size(), 2u) << "without an answer, the last ones";
    SystemInfo::isPaced = false;
}

TEST_F(FriendServiceTest, NobodyHasNoState) {
    // The call itself doesn't throw: the task is complete at once and carries the error, which
    // comes out when the result is read.
    const Task<int> state = FriendService::GetFriendState(std::nullopt);
    ASSERT_TRUE(state.IsCompleted());
    EXPECT_THROW(state.Result(), std::runtime_error);
    EXPECT_EQ(FriendService::GetFriendState(SDKFriendInfo{}).Result(), 1);
}
