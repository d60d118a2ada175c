#pragma once
#include "engine/core/Object.h"
#include "online/SDKRecords.h"

// Somebody who wants to be a friend.
struct FriendRequestInfo {
    std::string ObjectId;  // of the request
    std::string NickName;
    std::string Avatar;
    SDKFriendRequest Request;
};

// What the window of requests shows.
struct FriendRequestList : Object {
    std::vector<FriendRequestInfo> Requests;
};
