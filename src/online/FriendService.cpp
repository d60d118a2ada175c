/*
 * Connects the SDK's friends with the game's windows and the team, and tells the backend whether
 * this player is free. Init registers the callbacks through which requests and answers arrive. A
 * request that comes in during play becomes a question, and while that can still be answered the
 * list of requests leaves it out. The friends' presence comes from the SDK but whether they play
 * comes from the backend, so FetchMyFriendList joins the two and keeps the result for when the SDK
 * gives no answer.
 */
#include "online/FriendService.h"

#include <charconv>

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/Listen.h"
#include "engine/input/InputScript.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameCommonService.h"
#include "net/NetSetting.h"
#include "net/PlayerService.h"
#include "online/FriendRequestInfo.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/RunEvents.h"

static constexpr int kSuccess = 100;

using UIExtension::ShowTextOf;
using UIExtension::TextOf;

void FriendService::Init() {
    m_FriendUIDataList.clear();
    SDKFriendsCallbacks callbacks;
    // The callbacks hold a bare this, so the service has to live as long as they stay registered.
    callbacks.OnNewRequestComing = [this](const SDKFriendRequest& request) { OnReceiveFriendAddReq(request); };
    callbacks.OnRequestAccepted = [this](const SDKFriendRequest& request) { OnReceiveRequestAccepted(request); };
    callbacks.OnRequestDeclined = [this](const SDKFriendRequest& request) { OnReceiveRequestDeclined(request); };
    SDKEntry::FriendsRegisterDelegate(callbacks);
}

// --- Requests ---

Task<std::vector<FriendRequestInfo>> FriendService::FriendsQueryFriendRequestList() {
    const std::optional<SDKFriendQueryRequestListResponse> answer = co_await SDKEntry::FriendsQueryFriendRequestList();
    std::vector<FriendRequestInfo> requests;
    // No answer gives an empty list and not an error.
    if (!answer) co_return requests;
    for (const SDKFriendRequest& request : answer->List) {
        // Leaves out what a question is asking about, so that the same request can't be answered
        // in two places.
        if (IsAskedAbout(request)) continue;
        FriendRequestInfo info{request.ObjectId, UIExtension::GetNikeName(request.User),
                               UIExtension::GetAvaterStr(request.User), request};
        // Each request appears once. A later entry with the same id replaces the earlier one where
        // it stands, so the order is kept.
        const auto same = std::ranges::find(requests, info.ObjectId, &FriendRequestInfo::ObjectId);
        if (same == requests.end())
            requests.push_back(std::move(info));
        else
            *same = std::move(info);
    }
    co_return requests;
}

Task<bool> FriendService::SendAcceptFriendRequest(SDKFriendRequest request) {
    return SDKEntry::FriendsAcceptFriendRequest({std::move(request)});
}
Task<bool> FriendService::SendDeclineFriendRequest(SDKFriendRequest request) {
    return SDKEntry::FriendsDeclineFriendRequest({std::move(request)});
}

Task<> FriendService::SendAddFriendRequest(std::string objectId) {
    co_await SDKEntry::FriendsAddFriendByObjectId(objectId);
    // Sent once the SDK's call has come back; if that throws, the team hears nothing.
    TeamService::Instnace()->BroadcastSystemMessageToTeam(PlayerService::SelfPlayerNickName() +
                                                          TextOf("#T_BROADCASTSYSTEM_TIPS_1"));
}

bool FriendService::IsAskedAbout(const SDKFriendRequest& request) const {
    return std::ranges::any_of(m_questions, [&](const auto& question) {
        // The lock fails once nothing holds the question any more, so a question that is gone
        // hides no request.
        const auto asked = question.lock();
        return asked && asked->ObjectId == request.ObjectId;
    });
}

Task<> FriendService::OnReceiveFriendAddReq(SDKFriendRequest req) {
    // This coroutine and the two answers below share ownership, while m_questions only watches.
    // When the last of them is gone the request shows up in the list again by itself, with no call
    // to remove it.
    const auto question = std::make_shared<const SDKFriendRequest>(req);
    std::erase_if(m_questions, [](const auto& old) { return old.expired(); });
    // Noted before the search, so that a list fetched while that runs already leaves the request
    // out.
    m_questions.push_back(question);
    const std::optional<SDKFriendQueryFriendResponse> found =
        co_await SDKEntry::FriendsSearchUserByObjectId(req.User.ObjectId);
    // Without a name there is no question. The last owner goes with this coroutine, and the
    // request can be found in the list.
    if (!found || !found->FriendInfo) co_return;
    const std::string name = UIExtension::GetNikeName(found->FriendInfo->User);
    UIExtension::AskWhenCalm(
        TextOf("#T_TIPS"), Format(fmt::runtime(TextOf("#T_NEW_WINDOW_TIPS_8")), name),
        [this, question] { SendAcceptFriendRequest(*question); },
        [this, question] { SendDeclineFriendRequest(*question); }, TextOf("#T_NEW_WINDOW_TIPS_9"),
        TextOf("#T_NEW_WINDOW_TIPS_10"));
    InputScript::NoteState("friendship offered");
}

void FriendService::OnReceiveRequestAccepted(const SDKFriendRequest& req) {
    InputScript::NoteState("friendship accepted");
    ShowTextOf("#T_NEW_FLY_TIPS_4");
    GameEntry::Event()->Fire(nullptr, New<FriendAddAcceptedEvent>(req.User.ObjectId, req.ObjectId));
    GameEntry::Event()->Fire(nullptr, New<FriendListChangeEvent>());
}

void FriendService::OnReceiveRequestDeclined(const SDKFriendRequest&) { ShowTextOf("#T_NEW_FLY_TIPS_5"); }

// --- Friends ---

Task<std::vector<UIMyFriendCellData>> FriendService::FetchMyFriendList() {
    const std::optional<SDKFriendsQueryFriendListResponse> answer = co_await SDKEntry::FriendsQueryFriendList();
    // The last fetched friends stand in when there is no answer; before the first fetch that is an
    // empty list.
    if (!answer) co_return m_FriendUIDataList;
    Log::Message("FriendsQueryFriendList => 查询的好友列表数量：{0}", answer->List.size());
    std::vector<UIMyFriendCellData> friends;  // whole before it replaces the last one: two may be fetched at a time
    for (const SDKFriendInfo& info : answer->List) {
        UIMyFriendCellData cell;
        cell.ObjectId = info.User.ObjectId;
        cell.Name = UIExtension::GetNikeName(info.User);
        cell.IconAvatar = UIExtension::GetAvaterStr(info.User);
        cell.IsOnline = info.IsOnline;
        // Friends are asked about one after another, so the time grows with the number online.
        // Those offline keep state 0 and cost no call.
        if (info.IsOnline) cell.State = co_await GetFriendState(info);
        friends.push_back(std::move(cell));
    }
    m_FriendUIDataList = friends;
    co_return friends;
}

Task<std::optional<SDKFriendInfo>> FriendService::GetFriendInfo(std::string objectId) {
    const std::optional<SDKFriendQueryFriendResponse> answer =
        co_await SDKEntry::SDK()->FriendsSearchUserByObjectId(objectId);
    co_return answer ? answer->FriendInfo : std::nullopt;
}

Task<bool> FriendService::IsMyFriend(std::string objectId) { return SDKEntry::FriendsIsFriend(std::move(objectId)); }
Task<> FriendService::SendDeleteFriend(std::string objectId) {
    return SDKEntry::FriendsDeleteFriend(std::move(objectId));
}

Task<int> FriendService::GetFriendState(std::optional<SDKFriendInfo> friendInfo) {
    if (!friendInfo) throw std::runtime_error("好友信息为空！！");
    // Shared with the callback, which fills it only on success. It stays empty without a backend
    // or after a failure.
    auto state = std::make_shared<std::string>();
    if (NetSetting::HasBackend())
        co_await GameCommonService::CallFun<GetUserstateRequestInfo>(
            "GetUserstate2", GetUserstate{friendInfo->User.ObjectId},
            [state](const GetUserstateRequestInfo& answer) {
                if (answer.code != kSuccess) return Log::Error("获取好友状态失败");
                *state = answer.Userstate;
                Log::Message("获取好友状态成功~");
            },
            [](const FailedResponse&) { Log::Error("获取好友状态失败"); });
    // Only "2" means that the friend plays. "1", an empty text and anything else give 1, so a
    // failed query shows the friend as free.
    co_return *state == "2" ? 2 : 1;
}

// --- This player ---

// Who is in the hub alone can be invited.
LISTEN(RunEvents::LevelBegun, [](bool isHub) {
    const DataCenterComponent* center = GameEntry::DataCenter();
    // A missing data center counts as playing alone. In the hub with any other mode than
    // SingleStory, or in a level, the state is 2.
    const bool isFree = isHub && (!center || center->NetGameMode() == NetGameModeEnum::SingleStory);
    FriendService::Instnace()->UpdateMyDisplayState(isFree ? 1 : 2);
});

Task<> FriendService::UpdateMyDisplayState(int displayState) {
    // Recorded before the test for a session, so the state is known here even when it can't be
    // sent.
    recordSelfState = displayState;
    if (GameCommonService::Session.empty()) co_return;
    co_await GameCommonService::CallFun<DefaultResponse>(
        "UpdateUserstate2", UpdateUserstate{PlayerService::SelfPlayerObjectId(), std::to_string(displayState)},
        [](const DefaultResponse& answer) {
            if (answer.code == kSuccess)
                Log::Message("更新我的状态成功~");
            else
                Log::Warning("更新我的状态失败");
        },
        [](const FailedResponse& failure) { Log::Warning("更新我的状态失败:{0}", failure.msg); });
}

Task<> FriendService::SetSelfHaveChangeName(bool flag) {
    return SDKEntry::FriendsSetRichPresence(ChangeNameKey, flag ? "1" : "0");
}

Task<bool> FriendService::GetSelfHaveChangeName() {
    const std::string self = PlayerService::SelfPlayerObjectId();
    // Without an account the answer is true, as if the name had been changed already. A failed
    // search or a missing flag below gives false instead.
    if (self.empty()) co_return true;
    const std::optional<SDKFriendQueryFriendResponse> answer = co_await SDKEntry::FriendsSearchUserByObjectId(self);
    if (!answer || !answer->FriendInfo) co_return false;
    const std::string* flag = answer->FriendInfo->RichPresence.Find(ChangeNameKey);
    if (!flag) co_return false;
    int times = 0;
    const char* end = flag->data() + flag->size();
    const auto [rest, error] = std::from_chars(flag->data(), end, times);
    // The whole text must be a number above zero: "1" is true, while "0", "1x" and an empty text
    // are false.
    co_return error == std::errc() && times > 0 && rest == end;
}
