/*
 * Defines the services that the game may ask of a platform, each with a default, so that a
 * subclass overrides only what it has. Older-style services answer through callbacks, and their
 * defaults never call them; the ones that return a Task always finish, with an empty or fixed
 * answer. Code that waits for a callback therefore depends on the subclass, while code that awaits
 * a Task can go on anywhere. The class keeps no state of its own.
 */
#pragma once
#include "engine/Core.h"
#include "engine/scene/Task.h"
#include "online/SDKInstantMessages.h"
#include "online/SDKRecords.h"
#include "online/WebPage.h"

// Whoever provides the publisher's services. What a platform lacks does nothing, and answers with nothing.
class SDKBase : public Object {
public:
    // --- The account ---

    virtual void Init(std::function<void(bool isReady, const std::string& message)> callback) {}
    // The default calls neither callback, so a platform that offers login must override this and
    // call one of them, or the caller hears nothing.
    virtual void AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {}
    virtual void Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {}
    virtual void Logout() {}
    // Overrides have to keep the callback themselves, as nothing is stored here.
    virtual void AddUserStatusChangeCallback(
        std::function<void(SDKUserStatus status, const std::string& message)> callback) {}
    // The one default with a real effect: it opens the page without any help from the platform.
    virtual void OpenURL(const std::string& url) { WebPage::Open(url); }
    // What is known of the account, and its end.
    virtual void UserCenter() {}
    virtual void OpenUnregister() {}
    // Whether the last login was one with an account of the platform.
    virtual bool IsUsedWirrowLogin() const { return false; }
    // Answers with the player as he is then known.
    virtual Task<std::optional<SDKUser>> ChangeNickName(std::string nickName);

    // --- The limit of play time ---

    virtual void AntiAddictionInit(std::function<void()> successCallback,
                                   std::function<void(const SDKAntiAddictionInitFailResponse*)> failCallback) {}
    // The default does nothing and reports nothing, so play goes on unlimited on a platform
    // without this service.
    virtual void AntiAddictionStartup(const std::string& userId) {}
    virtual void AntiAddictionEnterGame() {}
    virtual void AntiAddictionLogout() {}

    // --- Achievements, announcements and support ---

    virtual void AchievementInit() {}
    virtual void AchievementInitData() {}
    virtual void AchievementReach(const std::string& displayId) {}
    virtual void AchievementShowAchievementPage() {}
    virtual void BillboardInit() {}
    // The response is passed by pointer and can be null: SDKEditor calls back with nullptr.
    virtual void BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) {}
    virtual void InitSupport() {}
    virtual void OpenSupportPage() {}

    // --- Analytics ---

    virtual void SetUser(const std::string& userID, const std::string& name) {}
    // The properties come as one ready-made string, so the caller does the formatting.
    virtual void TrackEvent(const std::string& eventName, const std::string& properties) {}

    // --- Files of the account in the cloud ---

    virtual Task<> CreateGameSave(std::string name, std::string summary, std::string localFilePath);
    // Parameters of the Task methods are taken by value, so that a coroutine keeps its own copies
    // while it is suspended. Overrides should keep it so.
    virtual Task<std::optional<SDKGameSaveData>> GetGameSaveData(std::string name);
    virtual Task<std::vector<SDKGameSaveData>> GetGameSaveDataForAll();
    virtual Task<> DeleteGameSave(SDKGameSaveData gameSaveData);

    // --- Friends ---

    virtual void FriendsRegisterDelegate(const SDKFriendsCallbacks& callbacks) {}
    // Friends' events are expected through the delegate above, which the default neither keeps nor
    // calls.
    virtual void FriendsOnline() {}
    virtual Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsSearchUserByNickName(std::string nickName);
    virtual Task<std::optional<SDKFriendQueryFriendResponse>> FriendsSearchUserByObjectId(std::string objectId);
    virtual Task<> FriendsAddFriendByObjectId(std::string objectId);
    virtual Task<> FriendsDeleteFriend(std::string objectId);
    virtual Task<std::optional<SDKFriendQueryRequestListResponse>> FriendsQueryFriendRequestList();
    // True by default for both answers to a request, unlike FriendsIsFriend, which is false.
    virtual Task<bool> FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request);
    virtual Task<bool> FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request);
    virtual Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList();
    virtual Task<bool> FriendsIsFriend(std::string objectId);
    virtual Task<> FriendsSetRichPresence(std::string key, std::string value);

    // --- Instant messages ---

    virtual Task<> IMLogin(Ref<SDKImClient> imClient);
    // The default gives a null conversation, so check it before passing it to IMSendMessage.
    virtual Task<Ref<SDKImConversation>> IMCreateConversation(Ref<SDKImClient> imClient,
                                                              std::vector<std::string> members,
                                                              std::string conversationName, bool unique);
    // Answers with the message, so that a platform can return it as sent; the default returns it
    // untouched.
    virtual Task<SDKImMessage> IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message);
    virtual void IMClientRegisterCallbackOnInvited(
        SDKImClient* imClient, std::function<void(SDKImConversation*, const std::string& senderId)> onInvited) {}
    virtual void IMClientRegisterCallbackOnMessage(
        SDKImClient* imClient, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage) {}

    // --- Leaderboards and the check of texts ---

    virtual Task<> UpdateScore(std::string key, double value);
    // A list even for the player's own entry; empty when there is none.
    virtual Task<std::vector<SDKRankingEntry>> GetSelfRanking(std::string key);
    virtual Task<std::vector<SDKRankingEntry>> GetRanking(std::string key, int count,
                                                          std::vector<std::string> includeStatistics);
    // An empty optional means that no check was made, and the caller must decide what then happens
    // to the text.
    virtual Task<std::optional<SDKTextCheckResponse>> TextCheckInfoSceneQuery(std::string text, std::string userId);
    virtual Task<std::optional<SDKTextCheckResponse>> TextCheckChatSceneQuery(std::string text, std::string userId);
};
