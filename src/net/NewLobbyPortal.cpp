#include "net/NewLobbyPortal.h"

#include "net/LobbyRoom.h"

CLASS(NewLobbyPortal, Component);

void NewLobbyPortal::CreateStoryRoomRequest(const CreateStroyRoomReqData& request, CreatedCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::CreateWeekRoomRequest(const CreateWeekChallengeRoomReqData& request, CreatedCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::QueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::QueryWeekChallengeRoomList(const std::string& queryName, int start, int count,
                                                RoomsCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::QuickQueryStoryRoomList(const std::string& queryName, int start, int count,
                                             RoomsCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::QueryRoom(const std::string& roomId, RoomCallback callback) { NotBuiltYet(); }
void NewLobbyPortal::ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback) {
    NotBuiltYet();
}
void NewLobbyPortal::UpdateRoomInfo(const std::string& roomId, LobbyRoomVisibility visibility,
                                    const std::string& joinCode, RoomCallback callback) {
    NotBuiltYet();
}
