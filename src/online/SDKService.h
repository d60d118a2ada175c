/*
 * Declares the side of the game that talks to its online service, behind the calls of SDKBase.
 * Logging in is reported through callbacks and through tasks that return a reason; friends, saves,
 * rankings and text checks are tasks whose results are awaited. What the calls share is kept here:
 * the player, the number of the login, and the functions to be told of changes of status, of
 * friends and of messages. The number of the login is handed to the waiting tasks, so that they
 * can be told apart from those of a later login.
 */
#pragma once
#include "cloud/ServiceRecords.h"
#include "online/SDKBase.h"
#include "online/ServiceLogins.h"

// The publisher's services as the game's own online service gives them. Where it doesn't answer, friends are unknown,
// what a player orders ends with a message, and all else fails with an error that says so.
class SDKService : public SDKBase {
public:
    void Init(std::function<void(bool isReady, const std::string& message)> callback) override;
    void AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) override;
    void Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) override;
    void Logout() override;
    void AddUserStatusChangeCallback(
        std::function<void(SDKUserStatus status, const std::string& message)> callback) override;
    // Reads only what is remembered here, so it asks nobody and can be called at any time; it is
    // false before the first login.
    bool IsUsedWirrowLogin() const override { return m_hasAccount; }
    void UserCenter() override;
    void OpenUnregister() override;
    // Takes its text by value, like the other tasks here. A coroutine may go on after the caller's
    // string is gone, and a reference kept in it would then dangle.
    Task<std::optional<SDKUser>> ChangeNickName(std::string nickName) override;

    // The key of a text, in the same form as the reasons which the logins below return, and not
    // words to be shown as they are.
    static constexpr const char* kSilent = "#T_SERVICE_SILENT";

    // What the account window asks for. They answer with the reason of a refusal, the key of a text, or with nothing.
    Task<std::string> Register(AccountRequest account);
    // An empty string is the success here, so a caller must test for emptiness and not take any
    // answer at all for a failure.
    Task<std::string> LoginWithPassword(AccountRequest account);
    Task<std::string> LoginAsGuest();

    void AntiAddictionInit(std::function<void()> successCallback,
                           std::function<void(const SDKAntiAddictionInitFailResponse*)> failCallback) override;
    void BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) override;

    Task<> CreateGameSave(std::string name, std::string summary, std::string localFilePath) override;
    // May hold nothing, so look before reading it.
    Task<std::optional<SDKGameSaveData>> GetGameSaveData(std::string name) override;
    Task<std::vector<SDKGameSaveData>> GetGameSaveDataForAll() override;
    Task<> DeleteGameSave(SDKGameSaveData gameSaveData) override;

    // Copies the whole set over the one before. There is a single set at a time, and registering
    // again replaces all of it, also those callbacks that are left empty in the new one.
    void FriendsRegisterDelegate(const SDKFriendsCallbacks& callbacks) override { m_friends = callbacks; }
    void FriendsOnline() override;
    // No value and an empty list differ: the first says that the friends are unknown, the second
    // that nobody was found.
    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsSearchUserByNickName(std::string nickName) override;
    Task<std::optional<SDKFriendQueryFriendResponse>> FriendsSearchUserByObjectId(std::string objectId) override;
    Task<> FriendsAddFriendByObjectId(std::string objectId) override;
    Task<> FriendsDeleteFriend(std::string objectId) override;
    Task<std::optional<SDKFriendQueryRequestListResponse>> FriendsQueryFriendRequestList() override;
    Task<bool> FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request) override;
    Task<bool> FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request) override;
    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList() override;
    Task<bool> FriendsIsFriend(std::string objectId) override;
    Task<> FriendsSetRichPresence(std::string key, std::string value) override;

    Task<> IMLogin(Ref<SDKImClient> imClient) override;
    Task<Ref<SDKImConversation>> IMCreateConversation(Ref<SDKImClient> imClient, std::vector<std::string> members,
                                                      std::string conversationName, bool unique) override;
    Task<SDKImMessage> IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message) override;
    void IMClientRegisterCallbackOnMessage(
        SDKImClient* imClient, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage) override;

    Task<> UpdateScore(std::string key, double value) override;
    Task<std::vector<SDKRankingEntry>> GetSelfRanking(std::string key) override;
    Task<std::vector<SDKRankingEntry>> GetRanking(std::string key, int count,
                                                  std::vector<std::string> includeStatistics) override;
    Task<std::optional<SDKTextCheckResponse>> TextCheckInfoSceneQuery(std::string text, std::string userId) override;
    Task<std::optional<SDKTextCheckResponse>> TextCheckChatSceneQuery(std::string text, std::string userId) override;

private:
    void AskWhoPlays(std::function<void(const std::string& reason)> finish);
    // Owns the login it is given, as the task is moved or made into its parameter. Being static it
    // touches no member; what comes of the login leaves through finish alone.
    static Task<> TellOutcome(Task<std::string> login, std::function<void(const std::string& reason)> finish);
    Task<std::string> Begin(std::string function, AccountRequest account);
    // The callbacks are copies, since they have to last until the answer is there.
    Task<> Resume(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback);
    std::string Accept(const SessionResponse& session);
    void PlayWithoutService(const ServiceLogin& login);
    // Takes the number of the login it waits for. If it was started with 1 and m_login is 2 by
    // now, its login is no longer the current one.
    Task<> AwaitService(int login);
    void Tell(SDKUserStatus status, const std::string& message) const;
    void End(const std::string& message);
    Task<> DeleteAccount();
    // Bound to one login by its number, like AwaitService.
    Task<> Listen(int login);
    // An ordinary function and no task, so a reference is enough: the news outlive the call.
    void HandleNews(const ServiceNews& news);
    Task<std::optional<SDKFriendsQueryFriendListResponse>> AskForFriends(std::string function, SearchRequest request);
    Task<> ShowAnnouncements(std::function<void(const SDKBillboardOpenResponse*)> callback);

    SDKLoginSuccessResponse m_player;
    // Set apart from m_player, because a guest is a player too but has no account.
    bool m_hasAccount = false;
    int m_login = 0;  // counts them, so that the news of the last one stay away
    bool m_isListening = false;
    bool m_wereNewsShown = false;
    SDKFriendsCallbacks m_friends;
    // A list, so several listeners can be told of the same change.
    std::vector<std::function<void(SDKUserStatus, const std::string&)>> m_onStatus;
    // Room for one function, unlike m_onStatus: setting another drops the one before.
    std::function<void(SDKImConversation*, const SDKImMessage&)> m_onMessage;
};
