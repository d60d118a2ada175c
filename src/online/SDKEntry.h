#pragma once
#include "engine/Core.h"
#include "engine/scene/Task.h"
#include "online/SDKRecords.h"

class SDKBase;
struct SDKImClient;
struct SDKImConversation;
struct SDKImMessage;

// The way to the publisher's services. Answers come through callbacks and tasks; those about friends are empty at once
// without a network.
struct SDKEntry {
    static SDKBase* SDK();
    // Who provides the services from now on; without one, whoever fits this device.
    static void SetSDK(SDKBase* sdk);
    static bool IsConnectedInternet();
    // Whether there are accounts, friends, cloud saves and rankings at all; else the sentence that says why not.
    static bool HasService();
    static std::string NoServiceText();

    // --- The account ---

    static void InitSDK(std::function<void(bool isReady, const std::string& message)> callback);
    // With the account that was used last.
    static void AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback);
    static void Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback);
    static void Logout();
    static void AddUserStatusChangeCallback(
        std::function<void(SDKUserStatus status, const std::string& message)> callback);
    // With an account of the platform, not as a guest.
    static bool IsUsedWirrowLogin();
    static Task<std::optional<SDKUser>> ChangeNickName(std::string nickName);
    static void OpenURL(const std::string& url);
    static void UserCenter();
    static void OpenUnregister();

    // --- The limit of play time ---

    static void AntiAddictionInitAndStartup(const std::string& userId, std::function<void()> successCallback,
                                            std::function<void(const SDKAntiAddictionInitFailResponse*)> failCallback);
    static void AntiAddictionEnterGame();
    static void AntiAddictionLogout();

    // --- Achievements, announcements and support ---

    static void AchievementInit();
    static void AchievementInitData();
    static void AchievementReach(const std::string& displayId);
    static void AchievementShowAchievementPage();
    static void BillboardInit();
    static void BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback);
    static void InitSupport();

    // --- Analytics ---

    static void SetUser(const std::string& userID, const std::string& name);
    // The properties are a JSON object, or empty.
    static void TrackEvent(const std::string& eventName, const std::string& properties);
    // How far the story is: see their callers.
    static void GamePassCount_1();
    static void GamePassCount_2();
    static void GamePassCount_3();
    static void GamePassCount_4();
    // How long the runs of this day are.
    static void GameBattleTimeStatistics_Init();
    static void GameBattleTimeStatistics(int timerSeconds);
    static void TrackAverageDuration();

    // --- Files of the account in the cloud ---

    // Beside others of this name, if there are any.
    static Task<> CreateGameSave(std::string name, std::string summary, std::string localFilePath);
    static Task<std::optional<SDKGameSaveData>> GetGameSaveData(std::string name);
    static Task<std::vector<SDKGameSaveData>> GetGameSaveDataForAll();
    static Task<> DeleteGameSave(SDKGameSaveData gameSaveData);

    // --- Friends ---

    static void FriendsRegisterDelegate(const SDKFriendsCallbacks& callbacks);
    static void FriendsOnline();
    static Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsSearchUserByNickName(std::string nickName);
    static Task<std::optional<SDKFriendQueryFriendResponse>> FriendsSearchUserByObjectId(std::string objectId);
    static Task<> FriendsAddFriendByObjectId(std::string objectId);
    static Task<> FriendsDeleteFriend(std::string objectId);
    static Task<std::optional<SDKFriendQueryRequestListResponse>> FriendsQueryFriendRequestList();
    static Task<bool> FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request);
    static Task<bool> FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request);
    static Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList();
    static Task<bool> FriendsIsFriend(std::string objectId);
    static Task<> FriendsSetRichPresence(std::string key, std::string value);

    // --- Instant messages ---

    static Task<> IMLogin(Ref<SDKImClient> imClient);
    static Task<Ref<SDKImConversation>> IMCreateConversation(Ref<SDKImClient> imClient,
                                                             std::vector<std::string> members,
                                                             std::string conversationName, bool unique);
    static Task<SDKImMessage> IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message);
    static void IMClientRegisterCallbackOnInvited(
        SDKImClient* imClient, std::function<void(SDKImConversation*, const std::string& senderId)> onInvited);
    static void IMClientRegisterCallbackOnMessage(
        SDKImClient* imClient, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage);

    // --- Leaderboards and the check of texts ---

    static Task<> UpdateScore(std::string key, double value);
    static Task<std::vector<SDKRankingEntry>> GetSelfRanking(std::string key);
    static Task<std::vector<SDKRankingEntry>> GetRanking(std::string key, int count,
                                                         std::vector<std::string> includeStatistics);
    static Task<std::optional<SDKTextCheckResponse>> TextCheckInfoSceneQuery(std::string text, std::string userId);
    static Task<std::optional<SDKTextCheckResponse>> TextCheckChatSceneQuery(std::string text, std::string userId);

private:
    static inline Ref<SDKBase> m_SDK;
};
