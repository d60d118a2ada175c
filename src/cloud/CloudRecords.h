#pragma once
#include <string>

// What the cloud functions take and answer. A code of 100 is success, for all others the message says why not.

// The service has too much to do, or can't write: the same question may be answered later.
inline bool IsForLater(int code) { return code == 429 || code == 500; }
inline constexpr int kSessionEnded = 401;  // he has to log in anew

struct DefaultResponse {
    int code = 0;
    std::string msg;
};
// When no answer came.
struct FailedResponse {
    int code = 0;
    std::string msg = "连接错误/协议差错/数据处理错误...";
};

// What the cloud keeps of a player.
struct WirNetUserData {
    std::string UUID;
    std::string NickName;
    std::string IconUrl;
    int PlayTime = 0;
    int PassCount = 0;
    int RankKey = 0;
    int MaxRankLevel = 0;
    int CurrentWeekChallengePassMaxLevel = 0;
    int LoveRoleId = 0;
    int LoveWeaponId = 0;
    int LoveItemId = 0;
    int UnlockRoleNum = 0;
    int UnlockSkinNum = 0;
    int UnlockAchievementNum = 0;
    int UnlockWeaponNum = 0;
    int UnlockItemNum = 0;
    int UnlockMonsterNum = 0;
};

struct InitWirDataRequestInfo {
    std::string uuid;
    std::string deviceCode;
    int clientVersion = 0;
};
struct InitWirDataResponse {
    WirNetUserData userData;
    int code = 0;
    std::string msg;
    int64_t now = 0;  // by the service's clock, in milliseconds of Unix time
};
struct CheckLoginStateRequestInfo {
    std::string uuid;
    std::string deviceCode;
    int clientVersion = 0;
};

// A batch of reports on its way to the backend.
struct ReqSaveData {
    std::string data;  // its bytes
    int opType = 0;    // an OperationType, as a number
};
// What "Operation2" takes.
struct RoleDataRequestInfo {
    std::string uuid;
    ReqSaveData reqSaveData;
};
struct RoleDataResponse {
    int code = 0;
    std::string msg;
};

struct GetUserDataRequsetInfo {
    std::string uuid;
};
struct GetUserDataResponse {
    WirNetUserData userData;
    int code = 0;
    std::string msg;
};
struct PlayerDataRequestInfo {
    std::string uuid;
};
struct PlayerDataResponse {
    std::string objectid;
    std::string username;
    std::string nickname;  // encoded, like the avatar
    std::string avatar;
    int code = 0;
    std::string msg;

    // Both as players read them.
    std::string GetEncodeNickName() const;
    std::string GetEncodeAvatar() const;
};
struct GetUserstate {
    std::string uuid;
};
struct GetUserstateRequestInfo {
    std::string Userstate;
    int code = 0;
    std::string msg;
};
struct UpdateUserstate {
    std::string uuid;
    std::string userState;
};
struct GetNetVersionRequestInfo {
    int code = 0;
    int version = 0;
    std::string msg;
};
struct GetConfigRequestInfo {
    int code = 0;
    std::string linkageExpire;
    std::string msg;
    int testCode = 0;
};
