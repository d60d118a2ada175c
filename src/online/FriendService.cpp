#include "online/FriendService.h"

#include "online/FriendRequestInfo.h"

void FriendService::Init() { NotBuiltYet(); }
Task<std::vector<FriendRequestInfo>> FriendService::FriendsQueryFriendRequestList() { return NotBuiltYet(); }
Task<bool> FriendService::IsMyFriend(std::string objectId) { return NotBuiltYet(); }
Task<> FriendService::SendAddFriendRequest(std::string objectId) { return NotBuiltYet(); }
void FriendService::UpdateMyDisplayState(int displayState) { NotBuiltYet(); }
