#pragma once
#include "core/SingletonBase.h"
#include "engine/core/Object.h"
#include "engine/scene/Task.h"
#include "net/BOPlayerDetailData.h"

struct FriendRequestInfo;
struct SDKFriendInfo;
struct SDKFriendRequest;

// A friend as lists show it.
struct UIMyFriendCellData {
    std::string ObjectId;
    std::string Name;
    std::string IconAvatar;  // its address
    bool IsOnline = false;
    int State = 0;                       // 0 is offline, 1 free, 2 plays
    Ref<BOPlayerDetailData> DetailData;  // not in the list of friends
};

// The player's friends, who wants to be one, and what they see of this player.
class FriendService : public SingletonBase<FriendService> {
public:
    static constexpr const char* ChangeNameKey = "changeNickName";

    // Listens to what the others answer and ask.
    void Init();

    // --- Requests ---

    // Those that wait for an answer, without those about which a question asks.
    Task<std::vector<FriendRequestInfo>> FriendsQueryFriendRequestList();
    Task<bool> SendAcceptFriendRequest(SDKFriendRequest request);
    Task<bool> SendDeclineFriendRequest(SDKFriendRequest request);
    Task<> SendAddFriendRequest(std::string objectId);
    Task<> OnReceiveFriendAddReq(SDKFriendRequest req);
    void OnReceiveRequestAccepted(const SDKFriendRequest& req);
    void OnReceiveRequestDeclined(const SDKFriendRequest& req);

    // --- Friends ---

    // Without an answer, the friends as they were last.
    Task<std::vector<UIMyFriendCellData>> FetchMyFriendList();
    Task<std::optional<SDKFriendInfo>> GetFriendInfo(std::string objectId);
    Task<bool> IsMyFriend(std::string objectId);
    Task<> SendDeleteFriend(std::string objectId);
    // 1 is free, 2 plays. Fails for nobody.
    static Task<int> GetFriendState(std::optional<SDKFriendInfo> friendInfo);

    // --- This player ---

    // What friends see: 1 is free, 2 plays.
    static inline int recordSelfState = 1;
    Task<> UpdateMyDisplayState(int displayState);

    // A name can be changed once.
    Task<> SetSelfHaveChangeName(bool flag);
    Task<bool> GetSelfHaveChangeName();

private:
    bool IsAskedAbout(const SDKFriendRequest& request) const;

    std::vector<UIMyFriendCellData> m_FriendUIDataList;
    std::vector<std::weak_ptr<const SDKFriendRequest>> m_questions;  // as long as they can be answered
};
