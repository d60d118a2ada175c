#pragma once
#include "online/SDKRecords.h"

// What the online service is asked beside the functions of CloudRecords.h, and what it answers: each function takes one
// record and answers with one. A code of 100 is success; else the message is the key of a text that says why not.

// --- Accounts: "Register", "Login", "GuestLogin", "Resume", "Logout", "DeleteAccount",
//     "ChangeNickName" ---

struct AccountRequest {
    std::string name;
    std::string password;
    std::string nickname;  // of a new account; empty for its name
};
struct GuestRequest {
    std::string key;  // made by this device, and known to nobody else
};
struct SessionResponse {
    int code = 0;
    std::string msg;
    std::string token;  // goes with all later requests
    SDKUser user;
    bool isVisitor = false;
};
struct NickNameRequest {
    std::string nickname;
};
struct UserResponse {
    int code = 0;
    std::string msg;
    SDKUser user;
};

// --- Friends: "SearchByNickName", "SearchByObjectId", "AddFriend", "DeleteFriend", "Friends", "FriendRequests",
//     "AnswerFriendRequest", "SetRichPresence" ---

struct SearchRequest {
    std::string text;  // a nickname, or an object id
};
struct FriendsResponse {
    int code = 0;
    std::string msg;
    std::vector<SDKFriendInfo> list;
};
struct FriendRequestsResponse {
    int code = 0;
    std::string msg;
    std::vector<SDKFriendRequest> list;
};
struct FriendAnswerRequest {
    std::string ObjectId;  // of the request
    bool isAccepted = false;
};
struct RichPresenceRequest {
    std::string key;
    std::string value;
};

// --- What others tell this player: "SendMessage" and "Listen" ---

struct MessageRequest {
    std::string to;
    std::string text;
};
// Is answered when there are news, or after a while without. Names the last ones that have arrived.
struct ListenRequest {
    int64_t after = 0;
};
ENUM(ServiceNewsKind, Message, FriendRequest, RequestAccepted, RequestDeclined);
struct ServiceNews {
    int64_t number = 0;
    ServiceNewsKind kind = ServiceNewsKind::Message;
    SDKUser from;
    std::string text;  // the message, or the id of the request
};
struct ListenResponse {
    int code = 0;
    std::string msg;
    std::vector<ServiceNews> news;
};

// --- Cloud saves: "CreateSave", "Saves", "DeleteSave" ---

struct CreateSaveRequest {
    std::string name;
    std::string summary;
    std::string content;
};
struct SavesResponse {
    int code = 0;
    std::string msg;
    std::vector<SDKGameSave> list;  // their addresses are paths of the service
};
struct DeleteSaveRequest {
    std::string FileAddress;
};

// --- Leaderboards: "UpdateScore", "Ranking", "SelfRanking" ---

struct ScoreRequest {
    std::string key;
    double value = 0;
};
struct RankingRequest {
    std::string key;
    int count = 0;
    std::vector<std::string> includeStatistics;
};
struct RankingResponse {
    int code = 0;
    std::string msg;
    std::vector<SDKRankingEntry> list;
};

// --- For everybody: "Announcements", "CheckText", "GetOneChallenge" ---

struct AnnouncementsResponse {
    int code = 0;
    std::string msg;
    std::vector<std::string> list;  // the latest first
};
struct TextCheckRequest {
    std::string text;
};
struct TextCheckAnswer {
    int code = 0;
    std::string msg;
    std::string filtered_text;
};
struct GetOneChallengeData {
    std::string date;  // a day, as the milliseconds of its beginning in Unix time
};
struct GetOneChallengeResponse {
    std::string id;
    std::string eventdata;  // the ids of the week's words, as a list in JSON
    std::string from_date;
    std::string to_date;
    int code = 0;
    std::string msg;
};
