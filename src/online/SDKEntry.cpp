/*
 * Passes the game's calls for accounts, friends, cloud saves, rankings, messages and analytics on
 * to one shared provider, held in the static m_SDK. SDK() picks that provider on first need, and
 * answers travel back unchanged, through the caller's own callbacks or the provider's tasks.
 * Questions about friends take a detour through FriendsProvider, which looks at the network first.
 * Three listeners turn events of the game into calls here: a reached achievement, a good ending
 * and a lost focus.
 */
#include "online/SDKEntry.h"

#include "app/UIExtension.h"
#include "core/Listen.h"
#include "engine/platform/SystemInfo.h"
#include "net/NetSetting.h"
#include "online/SDKEditor.h"
#include "online/SDKService.h"
#include "run/GameManager.h"
#include "run/PlatformInterface.h"
#include "run/RunEvents.h"

// Chooses once and keeps the choice: SDKService when NetSetting has a backend, otherwise
// SDKEditor. A backend that appears later changes nothing until SetSDK(nullptr) empties m_SDK and
// the next call chooses again. The reference stays with m_SDK, so a caller should use the plain
// pointer at once and not keep it across a SetSDK.
SDKBase* SDKEntry::SDK() {
    if (!m_SDK && HasService()) m_SDK = New<SDKService>();
    if (!m_SDK) m_SDK = New<SDKEditor>();
    return m_SDK;
}

// Asks only whether a backend is set, not whether it can be reached; for the network there is
// IsConnectedInternet.
bool SDKEntry::HasService() { return NetSetting::HasBackend(); }
std::string SDKEntry::NoServiceText() { return UIExtension::TextOf("#T_NO_SERVICE"); }

// Callbacks registered with the former provider are not carried over to the new one.
void SDKEntry::SetSDK(SDKBase* sdk) { m_SDK = sdk; }

bool SDKEntry::IsConnectedInternet() { return SystemInfo::IsNetworkReachable(); }

// --- The account ---

void SDKEntry::InitSDK(std::function<void(bool isReady, const std::string& message)> callback) {
    // The callback is moved on, so the provider alone decides when it runs; SDKService calls it
    // before Init returns.
    SDK()->Init(std::move(callback));
}

void SDKEntry::AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {
    SDK()->AutoLogin(std::move(successCallback), std::move(failCallback));
}

void SDKEntry::Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {
    SDK()->Login(type, std::move(successCallback), std::move(failCallback));
}

void SDKEntry::Logout() { SDK()->Logout(); }

void SDKEntry::AddUserStatusChangeCallback(
    std::function<void(SDKUserStatus status, const std::string& message)> callback) {
    SDK()->AddUserStatusChangeCallback(std::move(callback));
}

void SDKEntry::OpenURL(const std::string& url) { SDK()->OpenURL(url); }
void SDKEntry::UserCenter() { SDK()->UserCenter(); }
void SDKEntry::OpenUnregister() { SDK()->OpenUnregister(); }
bool SDKEntry::IsUsedWirrowLogin() { return SDK()->IsUsedWirrowLogin(); }
Task<std::optional<SDKUser>> SDKEntry::ChangeNickName(std::string nickName) {
    // This is no coroutine: it hands out the provider's own task, so whatever that task throws
    // reaches the caller who awaits it. The other functions here that return a Task work alike.
    return SDK()->ChangeNickName(std::move(nickName));
}

// --- The limit of play time ---

void SDKEntry::AntiAddictionInitAndStartup(const std::string& userId, std::function<void()> successCallback,
                                           std::function<void(const SDKAntiAddictionInitFailResponse*)> failCallback) {
    // The startup follows at once and doesn't wait for either callback. With SDKService the
    // success callback has already run by then, because its AntiAddictionInit calls it directly.
    SDK()->AntiAddictionInit(std::move(successCallback), std::move(failCallback));
    SDK()->AntiAddictionStartup(userId);
    Log::Message("测试防沉迷:{0}", userId);
}

void SDKEntry::AntiAddictionEnterGame() { SDK()->AntiAddictionEnterGame(); }
void SDKEntry::AntiAddictionLogout() { SDK()->AntiAddictionLogout(); }

// --- Achievements, announcements and support ---

void SDKEntry::AchievementInit() { SDK()->AchievementInit(); }
void SDKEntry::AchievementInitData() { SDK()->AchievementInitData(); }
void SDKEntry::AchievementReach(const std::string& displayId) { SDK()->AchievementReach(displayId); }
void SDKEntry::AchievementShowAchievementPage() { SDK()->AchievementShowAchievementPage(); }
void SDKEntry::BillboardInit() { SDK()->BillboardInit(); }
void SDKEntry::BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) {
    // The response is a pointer that SDKService takes from a local variable, so the callback has
    // to copy what it wants to keep.
    SDK()->BillboardOpen(std::move(callback));
}
void SDKEntry::InitSupport() { SDK()->InitSupport(); }

// The enumerator's number, written in decimal, is the id that the provider gets: value 12 becomes
// "12". Renumbering Achievement would therefore report other achievements.
LISTEN(PlatformInterface::OnReached,
       [](Achievement achievement) { SDKEntry::AchievementReach(std::to_string(static_cast<int>(achievement))); });

// --- Analytics ---

void SDKEntry::SetUser(const std::string& userID, const std::string& name) { SDK()->SetUser(userID, name); }
void SDKEntry::TrackEvent(const std::string& eventName, const std::string& properties) {
    SDK()->TrackEvent(eventName, properties);
}
// The four counters differ only in the name of the event, and carry no properties. The listener
// below decides which ending counts for which.
void SDKEntry::GamePassCount_1() { TrackEvent("#GamePassCount_1", ""); }
void SDKEntry::GamePassCount_2() { TrackEvent("#GamePassCount_2", ""); }
void SDKEntry::GamePassCount_3() { TrackEvent("#GamePassCount_3", ""); }
void SDKEntry::GamePassCount_4() { TrackEvent("#GamePassCount_4", ""); }

// Each ending has one counter, for example LastWon gives GamePassCount_3. There is no default
// case, so a new GoodEnding is not counted until it gets a case here.
LISTEN(RunEvents::EndedWell, [](GoodEnding ending) {
    switch (ending) {
        case GoodEnding::PastShot: return SDKEntry::GamePassCount_1();
        case GoodEnding::PastWon: return SDKEntry::GamePassCount_2();
        case GoodEnding::LastWon: return SDKEntry::GamePassCount_3();
        case GoodEnding::InBook: return SDKEntry::GamePassCount_4();
    }
});
LISTEN(RunEvents::FocusChanged, [](bool isFocused) {
    // Only losing the focus reports; getting it back does nothing. A player who switches away
    // several times causes a report each time.
    if (!isFocused) SDKEntry::TrackAverageDuration();
});

// --- Files of the account in the cloud ---

Task<> SDKEntry::CreateGameSave(std::string name, std::string summary, std::string localFilePath) {
    // The texts are taken by value and moved on, so the task doesn't depend on strings of the
    // caller that may be gone before it ends.
    return SDK()->CreateGameSave(std::move(name), std::move(summary), std::move(localFilePath));
}
Task<std::optional<SDKGameSaveData>> SDKEntry::GetGameSaveData(std::string name) {
    return SDK()->GetGameSaveData(std::move(name));
}
Task<std::vector<SDKGameSaveData>> SDKEntry::GetGameSaveDataForAll() { return SDK()->GetGameSaveDataForAll(); }
Task<> SDKEntry::DeleteGameSave(SDKGameSaveData gameSaveData) { return SDK()->DeleteGameSave(std::move(gameSaveData)); }

// --- Friends ---

// Without a network, nobody is asked.
static SDKBase* FriendsProvider() {
    // A plain SDKBase stands in for the provider and is kept for the whole run, so the pointer
    // stays valid after the return. The network is tested anew with each call: the same question
    // can go to nobody now and to the real provider a moment later.
    static Ref<SDKBase> s_nobody = New<SDKBase>();
    return SDKEntry::IsConnectedInternet() ? SDKEntry::SDK() : s_nobody.Get();
}

void SDKEntry::FriendsRegisterDelegate(const SDKFriendsCallbacks& callbacks) {
    SDK()->FriendsRegisterDelegate(callbacks);
}
void SDKEntry::FriendsOnline() { SDK()->FriendsOnline(); }
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKEntry::FriendsSearchUserByNickName(std::string nickName) {
    // The provider is chosen when the function is called, not when the task is awaited; a network
    // lost in between is the provider's matter.
    return FriendsProvider()->FriendsSearchUserByNickName(std::move(nickName));
}
Task<std::optional<SDKFriendQueryFriendResponse>> SDKEntry::FriendsSearchUserByObjectId(std::string objectId) {
    return FriendsProvider()->FriendsSearchUserByObjectId(std::move(objectId));
}
Task<> SDKEntry::FriendsAddFriendByObjectId(std::string objectId) {
    return FriendsProvider()->FriendsAddFriendByObjectId(std::move(objectId));
}
Task<> SDKEntry::FriendsDeleteFriend(std::string objectId) {
    return FriendsProvider()->FriendsDeleteFriend(std::move(objectId));
}
Task<std::optional<SDKFriendQueryRequestListResponse>> SDKEntry::FriendsQueryFriendRequestList() {
    return FriendsProvider()->FriendsQueryFriendRequestList();
}
Task<bool> SDKEntry::FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request) {
    return FriendsProvider()->FriendsAcceptFriendRequest(std::move(request));
}
Task<bool> SDKEntry::FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request) {
    return FriendsProvider()->FriendsDeclineFriendRequest(std::move(request));
}
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKEntry::FriendsQueryFriendList() {
    return FriendsProvider()->FriendsQueryFriendList();
}
Task<bool> SDKEntry::FriendsIsFriend(std::string objectId) {
    return FriendsProvider()->FriendsIsFriend(std::move(objectId));
}
Task<> SDKEntry::FriendsSetRichPresence(std::string key, std::string value) {
    return FriendsProvider()->FriendsSetRichPresence(std::move(key), std::move(value));
}

// --- Instant messages ---

Task<> SDKEntry::IMLogin(Ref<SDKImClient> imClient) { return SDK()->IMLogin(std::move(imClient)); }
Task<Ref<SDKImConversation>> SDKEntry::IMCreateConversation(Ref<SDKImClient> imClient, std::vector<std::string> members,
                                                            std::string conversationName, bool unique) {
    return SDK()->IMCreateConversation(std::move(imClient), std::move(members), std::move(conversationName), unique);
}
Task<SDKImMessage> SDKEntry::IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message) {
    return SDK()->IMSendMessage(std::move(conversation), std::move(message));
}
void SDKEntry::IMClientRegisterCallbackOnInvited(
    SDKImClient* imClient, std::function<void(SDKImConversation*, const std::string& senderId)> onInvited) {
    // The client comes as a plain pointer here, so no reference to it is taken on the way; IMLogin
    // and IMCreateConversation pass a Ref instead.
    SDK()->IMClientRegisterCallbackOnInvited(imClient, std::move(onInvited));
}
void SDKEntry::IMClientRegisterCallbackOnMessage(
    SDKImClient* imClient, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage) {
    SDK()->IMClientRegisterCallbackOnMessage(imClient, std::move(onReceiveMessage));
}

// --- Leaderboards and the check of texts ---

Task<> SDKEntry::UpdateScore(std::string key, double value) { return SDK()->UpdateScore(std::move(key), value); }
Task<std::vector<SDKRankingEntry>> SDKEntry::GetSelfRanking(std::string key) {
    return SDK()->GetSelfRanking(std::move(key));
}
Task<std::vector<SDKRankingEntry>> SDKEntry::GetRanking(std::string key, int count,
                                                        std::vector<std::string> includeStatistics) {
    // The count and the list of statistics go on unchecked, so their limits are up to the
    // provider.
    return SDK()->GetRanking(std::move(key), count, std::move(includeStatistics));
}
Task<std::optional<SDKTextCheckResponse>> SDKEntry::TextCheckInfoSceneQuery(std::string text, std::string userId) {
    return SDK()->TextCheckInfoSceneQuery(std::move(text), std::move(userId));
}
Task<std::optional<SDKTextCheckResponse>> SDKEntry::TextCheckChatSceneQuery(std::string text, std::string userId) {
    return SDK()->TextCheckChatSceneQuery(std::move(text), std::move(userId));
}
