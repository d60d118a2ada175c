#pragma once
#include "app/SingletonBase.h"

// The rooms in which players meet online: creates, finds, joins and leaves them. The current room is always the
// relay's.
class RoomService : public SingletonBase<RoomService> {
public:
    // 0 without a room.
    int GetCurrentRoomPlayerCount() const;

    // An event tells how it ended; onComplete is called in any case. A player who comes back needs no password.
    void JoinRoom(const std::string& roomId, const std::string& password, std::function<void()> onComplete,
                  bool isReconnection = false);
    void SelfLeaveRoom();
    void RoomExits(const std::string& roomId, std::function<void(bool)> callback);
    void QueryRoomInBattle(const std::string& roomId, std::function<void(bool)> callback);

    // The local player's character and its template.
    void UpdateSelfSelectRole(const std::string& role, const std::string& prefab);
    void UpdateBattleState(bool isInBattle);
    // Tells the lobby whether the room waits for a second player, when that has changed.
    void TryChangeRoomStatus();
};
