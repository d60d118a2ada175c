#include "online/SDKEntry.h"

#include "online/SDKBase.h"
#include "online/SDKInstantMessages.h"

SDKBase* SDKEntry::SDK() {
    if (!m_SDK) m_SDK = New<SDKBase>();
    return m_SDK;
}

void SDKEntry::GamePassCount_1() { TrackEvent("#GamePassCount_1", ""); }
void SDKEntry::GamePassCount_2() { TrackEvent("#GamePassCount_2", ""); }
void SDKEntry::GamePassCount_3() { TrackEvent("#GamePassCount_3", ""); }
void SDKEntry::GamePassCount_4() { TrackEvent("#GamePassCount_4", ""); }

bool SDKEntry::IsConnectedInternet() { return NotBuiltYet(); }
void SDKEntry::InitSDK(std::function<void(bool isReady, const std::string& message)> callback) { NotBuiltYet(); }
void SDKEntry::AutoLogin(std::function<void(const SDKLoginSuccessResponse&)> successCallback,
                         std::function<void(const SDKLoginFailResponse&)> failCallback) {
    NotBuiltYet();
}
void SDKEntry::Login(SDKLoginType type, std::function<void(const SDKLoginSuccessResponse&)> successCallback,
                     std::function<void(const SDKLoginFailResponse&)> failCallback) {
    NotBuiltYet();
}
void SDKEntry::Logout() { NotBuiltYet(); }
void SDKEntry::AddUserStatusChangeCallback(
    std::function<void(SDKUserStatus status, const std::string& message)> callback) {
    NotBuiltYet();
}
bool SDKEntry::IsUsedWirrowLogin() { return NotBuiltYet(); }
void SDKEntry::AntiAddictionInitAndStartup(const std::string& userId, std::function<void()> successCallback,
                                           std::function<void(const SDKAntiAddictionInitFailResponse&)> failCallback) {
    NotBuiltYet();
}
void SDKEntry::AntiAddictionEnterGame() { NotBuiltYet(); }
void SDKEntry::AntiAddictionLogout() { NotBuiltYet(); }
void SDKEntry::AchievementInit() { NotBuiltYet(); }
void SDKEntry::AchievementInitData() { NotBuiltYet(); }
void SDKEntry::AchievementReach(const std::string& displayId) { NotBuiltYet(); }
void SDKEntry::AchievementShowAchievementPage() { NotBuiltYet(); }
void SDKEntry::BillboardInit() { NotBuiltYet(); }
void SDKEntry::BillboardOpen(std::function<void(const SDKBillboardOpenResponse&)> callback) { NotBuiltYet(); }
void SDKEntry::InitSupport() { NotBuiltYet(); }
void SDKEntry::SetUser(const std::string& userID, const std::string& name) { NotBuiltYet(); }
void SDKEntry::TrackEvent(const std::string& eventName, const std::string& properties) { NotBuiltYet(); }
void SDKEntry::GameBattleTimeStatistics_Init() { NotBuiltYet(); }
void SDKEntry::GameBattleTimeStatistics(int timerSeconds) { NotBuiltYet(); }
void SDKEntry::TrackAverageDuration() { NotBuiltYet(); }
Task<> SDKEntry::CreateGameSave(std::string name, std::string summary, std::string localFilePath) {
    return NotBuiltYet();
}
Task<std::optional<SDKGameSaveData>> SDKEntry::GetGameSaveData(std::string name) { return NotBuiltYet(); }
Task<std::vector<SDKGameSaveData>> SDKEntry::GetGameSaveDataForAll() { return NotBuiltYet(); }
Task<> SDKEntry::DeleteGameSave(SDKGameSaveData gameSaveData) { return NotBuiltYet(); }
void SDKEntry::FriendsRegisterDelegate(const SDKFriendsCallbacks& callbacks) { NotBuiltYet(); }
void SDKEntry::FriendsOnline() { NotBuiltYet(); }
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKEntry::FriendsSearchUserByNickName(std::string nickName) {
    return NotBuiltYet();
}
Task<std::optional<SDKFriendQueryFriendResponse>> SDKEntry::FriendsSearchUserByObjectId(std::string objectId) {
    return NotBuiltYet();
}
Task<> SDKEntry::FriendsAddFriendByObjectId(std::string objectId) { return NotBuiltYet(); }
Task<> SDKEntry::FriendsDeleteFriend(std::string objectId) { return NotBuiltYet(); }
Task<std::optional<SDKFriendQueryRequestListResponse>> SDKEntry::FriendsQueryFriendRequestList() {
    return NotBuiltYet();
}
Task<> SDKEntry::FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request) { return NotBuiltYet(); }
Task<> SDKEntry::FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request) { return NotBuiltYet(); }
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKEntry::FriendsQueryFriendList() { return NotBuiltYet(); }
Task<bool> SDKEntry::FriendsIsFriend(std::string objectId) { return NotBuiltYet(); }
Task<> SDKEntry::FriendsSetRichPresence(std::string key, std::string value) { return NotBuiltYet(); }
Task<> SDKEntry::IMLogin(Ref<SDKImClient> imClient) { return NotBuiltYet(); }
Task<Ref<SDKImConversation>> SDKEntry::IMCreateConversation(Ref<SDKImClient> imClient, std::vector<std::string> members,
                                                            std::string conversationName, bool unique) {
    return NotBuiltYet();
}
Task<SDKImMessage> SDKEntry::IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message) {
    return NotBuiltYet();
}
void SDKEntry::IMClientRegisterCallbackOnInvited(
    SDKImClient* imClient, std::function<void(SDKImConversation*, const std::string& senderId)> onInvited) {
    NotBuiltYet();
}
void SDKEntry::IMClientRegisterCallbackOnMessage(
    SDKImClient* imClient, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage) {
    NotBuiltYet();
}
Task<> SDKEntry::UpdateScore(std::string key, double value) { return NotBuiltYet(); }
Task<std::vector<SDKRankingEntry>> SDKEntry::GetSelfRanking(std::string key) { return NotBuiltYet(); }
Task<std::vector<SDKRankingEntry>> SDKEntry::GetRanking(std::string key, int count,
                                                        std::vector<std::string> includeStatistics) {
    return NotBuiltYet();
}
Task<std::optional<SDKTextCheckResponse>> SDKEntry::TextCheckInfoSceneQuery(std::string text, std::string userId) {
    return NotBuiltYet();
}
Task<std::optional<SDKTextCheckResponse>> SDKEntry::TextCheckChatSceneQuery(std::string text, std::string userId) {
    return NotBuiltYet();
}
