#pragma once
#include <string>

#include "net/ReqSaveData.h"

// What the backend's functions for players are asked and answer; a code of 100 is a success.

// A player as the backend knows it. NickName and IconUrl are encoded.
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

// "GetInitData2"
struct InitWirDataRequestInfo {
    std::string uuid;
    std::string deviceCode;
    int clientVersion = 0;
};
struct InitWirDataResponse {
    WirNetUserData userData;
    int code = 0;
    std::string msg;
};

// "GetUserData2"
struct GetUserDataRequsetInfo {
    std::string uuid;
};
struct GetUserDataResponse {
    WirNetUserData userData;
    int code = 0;
    std::string msg;
};

// "GetOneUser2"
struct PlayerDataRequestInfo {
    std::string uuid;
};
struct PlayerDataResponse {
    std::string objectid;
    std::string username;
    std::string nickname;  // encoded, as the avatar is
    std::string avatar;
    int code = 0;
    std::string msg;

    std::string GetEncodeNickName() const;
    std::string GetEncodeAvatar() const;
};

// "CheckDevice2"
struct CheckLoginStateRequestInfo {
    std::string uuid;
    std::string deviceCode;
    int clientVersion = 0;
};

// "Operation2"
struct RoleDataRequestInfo {
    std::string uuid;
    ReqSaveData reqSaveData;
};
struct RoleDataResponse {
    int code = 0;
    std::string msg;
};

// "GetUserstate2"
struct GetUserstate {
    std::string uuid;
};
struct GetUserstateRequestInfo {
    std::string Userstate;
    int code = 0;
    std::string msg;
};

// "UpdateUserstate2"
struct UpdateUserstate {
    std::string uuid;
    std::string userState;
};

// "GetConfig"
struct GetConfigRequestInfo {
    int code = 0;
    std::string linkageExpire;  // Unix time in seconds
    std::string msg;
    int testCode = 0;
};

// "GetNetVersion2"
struct GetNetVersionRequestInfo {
    int code = 0;
    int version = 0;
    std::string msg;
};
