#pragma once

// The properties that the players of a room share and that the lobby lists. All values are texts.
namespace RoomDataKey {

inline constexpr const char* Password = "RoomDataKey_Password";
inline constexpr const char* IsPrivate = "RoomDataKey_IsPrivate";
inline constexpr const char* Desc = "RoomDataKey_Desc";
inline constexpr const char* RankLv = "RoomDataKey_RankLv";
inline constexpr const char* HostPlayerName = "RoomDataKey_HostPlayerName";
inline constexpr const char* HostPlayerObjectId = "RoomDataKey_HostPlayerObjectId";
inline constexpr const char* HostPlayerRole = "RoomDataKey_HostPlayerRole";
inline constexpr const char* InBattle = "RoomDataKey_InBattle";
inline constexpr const char* IsRunOver = "RoomDataKey_IsRunOver";  // though they still read its last page
inline constexpr const char* MaxPlayers = "RoomDataKey_MaxPlayers";
inline constexpr const char* Ping = "RoomDataKey_Ping";
inline constexpr const char* ServerClientId = "RoomDataKey_ServerClientId";
inline constexpr const char* NextClientId = "RoomDataKey_NextClientId";
inline constexpr const char* PlayerId2PrefabDict = "RoomDataKey_PlayerId2PrefabDict";

}  // namespace RoomDataKey

// Those of a single player of the room.
namespace PlayerDataKey {

inline constexpr const char* ObjectId = "PlayerDataKey_ObjectId";
inline constexpr const char* SelectRole = "PlayerDataKey_SelectRole";
inline constexpr const char* Ping = "PlayerDataKey_Ping";

}  // namespace PlayerDataKey
