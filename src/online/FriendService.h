#pragma once
#include "app/SingletonBase.h"
#include "engine/scene/Task.h"

struct FriendRequestInfo;

class FriendService : public SingletonBase<FriendService> {
public:
    void Init();

    Task<std::vector<FriendRequestInfo>> FriendsQueryFriendRequestList();
    Task<bool> IsMyFriend(std::string objectId);
    Task<> SendAddFriendRequest(std::string objectId);

    // What friends see of this player: 1 is free, 2 plays.
    static inline int recordSelfState = 1;
    void UpdateMyDisplayState(int displayState);
};
