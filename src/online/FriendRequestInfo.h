#pragma once
#include "online/SDKRecords.h"

// Somebody who wants to be a friend.
struct FriendRequestInfo {
    std::string ObjectId;  // of the request
    std::string NickName;
    std::string Avatar;
    SDKFriendRequest Request;
};
