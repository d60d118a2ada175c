#include "online/RoomService.h"

#include "net/RelayService.h"

int RoomService::GetCurrentRoomPlayerCount() const {
    const RelayRoom* room = RelayService::Instnace()->GetCurrentRelayRoom();
    return room ? room->Players.Count() : 0;
}

void RoomService::JoinRoom(const std::string& roomId, const std::string& password, std::function<void()> onComplete,
                           bool isReconnection) {
    NotBuiltYet();
}
void RoomService::SelfLeaveRoom() { NotBuiltYet(); }
void RoomService::RoomExits(const std::string& roomId, std::function<void(bool)> callback) { NotBuiltYet(); }
void RoomService::QueryRoomInBattle(const std::string& roomId, std::function<void(bool)> callback) { NotBuiltYet(); }
void RoomService::UpdateSelfSelectRole(const std::string& role, const std::string& prefab) { NotBuiltYet(); }
void RoomService::UpdateBattleState(bool isInBattle) { NotBuiltYet(); }
void RoomService::TryChangeRoomStatus() { NotBuiltYet(); }
