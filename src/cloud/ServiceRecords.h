#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"

// What the online service is asked beside the functions of CloudRecords.h, and what it answers: each function takes one
// record and answers with one. A code of 100 is success; else the message is the key of a text that says why not.

// --- Players, and what is kept of them ---

struct SDKUser {
    std::string ObjectId;
    std::string nickname;
    std::string avatar;  // its address
};

// A user as the friends module knows it.
struct SDKFriendInfo {
    SDKUser User;
    bool IsOnline = false;
    Dictionary<std::string, std::string> RichPresence;
};
struct SDKFriendRequest {
    std::string ObjectId;  // of the request
    SDKUser User;          // who asks
};

// A file of the account in the cloud.
struct SDKGameSave {
    std::string Name;
    std::string Summary;  // its version
    std::string FileAddress;
    int64_t CreatedAt = 0;  // Unix time in milliseconds, by the service's clock
    int64_t Number = 0;     // later ones have higher ones, from whatever device they come
};

struct SDKRankingEntry {
    int Rank = -1;  // from 0; -1 without a place
    double Value = 0;
    SDKUser User;
    Dictionary<std::string, double> IncludedStatistics;
};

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

// The boards of the weekly challenge, which begin anew with each week.
struct RankBoards {
    static constexpr const char* Single = "WeekChallengeRankSingle";
    static constexpr const char* Double = "WeekChallengeRankDouble";
    // Beside the scores of two: their numbers, written one after the other, are the teammate's id.
    static constexpr const char* TeammateIdFront = "WeekChallengeRankTeammateIdFront";
    static constexpr const char* TeammateIdBack = "WeekChallengeRankTeammateIdBack";
};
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
