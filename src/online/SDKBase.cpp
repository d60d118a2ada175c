/*
 * Gives the asynchronous services their neutral answers. Each one finishes without awaiting
 * anything and changes no state, so callers can await them on a platform that overrides none.
 * Lookups answer with an empty optional or list, while a few answers are fixed values that callers
 * must know.
 */
#include "online/SDKBase.h"

// What a platform lacks.
Task<std::optional<SDKUser>> SDKBase::ChangeNickName(std::string nickName) { co_return std::nullopt; }
Task<> SDKBase::CreateGameSave(std::string name, std::string summary, std::string localFilePath) { co_return; }
Task<std::optional<SDKGameSaveData>> SDKBase::GetGameSaveData(std::string name) { co_return std::nullopt; }
// An empty list here looks just like an account without saves.
Task<std::vector<SDKGameSaveData>> SDKBase::GetGameSaveDataForAll() { co_return {}; }
Task<> SDKBase::DeleteGameSave(SDKGameSaveData gameSaveData) { co_return; }
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKBase::FriendsSearchUserByNickName(std::string nickName) {
    co_return std::nullopt;
}
Task<std::optional<SDKFriendQueryFriendResponse>> SDKBase::FriendsSearchUserByObjectId(std::string objectId) {
    co_return std::nullopt;
}
Task<> SDKBase::FriendsAddFriendByObjectId(std::string objectId) { co_return; }
Task<> SDKBase::FriendsDeleteFriend(std::string objectId) { co_return; }
Task<std::optional<SDKFriendQueryRequestListResponse>> SDKBase::FriendsQueryFriendRequestList() {
    co_return std::nullopt;
}
// Both answers to a request report true although nothing is sent, so true alone doesn't prove a
// new friendship.
Task<bool> SDKBase::FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request) { co_return true; }
Task<bool> SDKBase::FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request) { co_return true; }
Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKBase::FriendsQueryFriendList() { co_return std::nullopt; }
// Nobody is a friend by default, even after an accepted request above.
Task<bool> SDKBase::FriendsIsFriend(std::string objectId) { co_return false; }
Task<> SDKBase::FriendsSetRichPresence(std::string key, std::string value) { co_return; }
Task<> SDKBase::IMLogin(Ref<SDKImClient> imClient) { co_return; }
Task<Ref<SDKImConversation>> SDKBase::IMCreateConversation(Ref<SDKImClient> imClient, std::vector<std::string> members,
                                                           std::string conversationName, bool unique) {
    // Callers must check for null before they send into the conversation.
    co_return nullptr;
}
Task<SDKImMessage> SDKBase::IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message) {
    // The message comes back unchanged, with no sign of whether it was sent.
    co_return message;
}
Task<> SDKBase::UpdateScore(std::string key, double value) { co_return; }
Task<std::vector<SDKRankingEntry>> SDKBase::GetSelfRanking(std::string key) { co_return {}; }
Task<std::vector<SDKRankingEntry>> SDKBase::GetRanking(std::string key, int count,
                                                       std::vector<std::string> includeStatistics) {
    co_return {};
}
Task<std::optional<SDKTextCheckResponse>> SDKBase::TextCheckInfoSceneQuery(std::string text, std::string userId) {
    // No response means that no check took place, which is neither approval nor refusal; the chat
    // check below does the same.
    co_return std::nullopt;
}
Task<std::optional<SDKTextCheckResponse>> SDKBase::TextCheckChatSceneQuery(std::string text, std::string userId) {
    co_return std::nullopt;
}
