#pragma once
#include <stdexcept>

#include "cloud/ServiceRecords.h"

// What the publisher's services tell, as their answers come through SDKEntry.

ENUM(SDKLoginType, Default = -1, Guest = 0, WeChat = 1, Apple = 2, Google = 3, Facebook = 4, Wirrow = 5, LINE = 6,
     Twitter = 7, Steam = 10, Phone = 11);
// What happened to the account while the game runs.
enum class SDKUserStatus : int {
    Error = -100,
    Returned = 1,  // the service, without which the player was let in
    Bound = 4097,
    Unbound = 4098,
    ProtocolAgreed = 8193,
    LoggedOut = 36865
};

struct SDKError {
    int code = 0;
    std::string errorDescription;
};

// Nothing was answered, or only that it can't be now: the same may succeed later, or after the next login.
struct ServiceSilent : std::runtime_error {
    using runtime_error::runtime_error;
};

struct SDKLoginSuccessResponse {
    SDKUser UserData;
    std::optional<SDKUser> RvnUser;  // the same one, when it has an account of the platform
    bool isVisitor = false;          // a guest
};
struct SDKLoginFailResponse {
    SDKError ErrInfo;
};
// Null where the provider knows nothing of accounts.
using SDKLoginSuccessCallback = std::function<void(const SDKLoginSuccessResponse* response)>;
using SDKLoginFailCallback = std::function<void(const SDKLoginFailResponse* response)>;
struct SDKAntiAddictionInitFailResponse {
    int code = 0;
    std::string ErrorMessage;
};

struct SDKBillboardOpenResponse {
    bool IsSuccess = false;
    SDKError Error;
};

struct SDKFriendsQueryFriendListResponse {
    std::vector<SDKFriendInfo> List;
};
struct SDKFriendQueryFriendResponse {
    std::optional<SDKFriendInfo> FriendInfo;
};
struct SDKFriendQueryRequestListResponse {
    std::vector<SDKFriendRequest> List;
};
struct SDKFriendsFriendshipRequest {
    SDKFriendRequest Request;
};
struct SDKFriendsCallbacks {
    std::function<void(const SDKFriendRequest& request)> OnNewRequestComing;
    std::function<void(const SDKFriendRequest& request)> OnRequestAccepted;
    std::function<void(const SDKFriendRequest& request)> OnRequestDeclined;
};

struct SDKGameSaveData {
    SDKGameSave GameSave;
};

struct SDKTextCheckResultInfo {
    std::string result;  // "0" when nothing was found
    std::string type;
    std::string request_id;
    std::string filtered_text;
};
struct SDKTextCheckResponse {
    bool HasResult = false;
    SDKTextCheckResultInfo ResultInfo;
};
